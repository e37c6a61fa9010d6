/*
 * Listens to a configuration entry, lets a local override replace its disabled flag, and has Apply
 * carry the result to the control and to the objects listed in the properties. OnEnable starts the
 * listening and OnDisable ends it, so a change made while the component is off has no effect until
 * it is enabled again.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Core.Configuration;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Engine.Sound;
using Newtonsoft.Json;

namespace Fieldmark.Client.Ui.Configured;

/// <summary>
/// Switches, dims and highlights the control that it is put on as the configuration says, so that a server or a lesson can.
/// </summary>
public sealed class ConfigurableObject(string configPath) : Component
{
    public record struct Config([property: JsonProperty("disabled")] bool IsDisabled, [property: JsonProperty("highlight")] bool Highlight);

    static readonly SKColor Grey = new(0xff808080);

    /// <summary>
    /// Null means no override. It is the starting value, so that CombineLatest has something to
    /// pair with the first configuration.
    /// </summary>
    readonly ReactiveProperty<bool?> _interactable = new(null);
    IConfigService? _configService;
    IDisposable? _following;

    public IReadOnlyList<SceneObject> ShowOnDisabledObjects { get; init; } = [];

    public IReadOnlyList<SceneObject> ShowOnEnabledObjects { get; init; } = [];

    public IReadOnlyList<Graphic> ColorOverrideObjects { get; init; } = [];

    public IReadOnlyList<Graphic> AlphaOverrideObjects { get; init; } = [];

    /// <summary>Point at the control.</summary>
    public IReadOnlyList<SceneObject> HighlightObjects { get; init; } = [];

    public IReadOnlyList<Layer> AdditionalCanvasGroups { get; init; } = [];

    public IReadOnlyList<Button> AdditionalButtons { get; init; } = [];

    public SKColor DisabledColor { get; init; } = Grey;

    public SKColor EnabledColor { get; init; } = SKColors.White;

    public float DisabledAlpha { get; init; } = 0.5f;

    public float EnabledAlpha { get; init; } = 1;

    public SoundId? AudioEventOnDisabled { get; init; }

    public SoundId? AudioEventOnEnabled { get; init; }

    /// <summary>Its own button leads nowhere yet and stays off, whatever the configuration says.</summary>
    public bool NotImplemented { get; init; }

    /// <summary>Overrides the configuration; none follows it. Highlights always do.</summary>
    public bool? Interactable { set => _interactable.Value = value; }

    void Initialise(IConfigService? configService) => _configService = configService;

    protected override void OnEnable()
    {
        // With an empty path or no service nothing is subscribed and Apply doesn't run. Otherwise
        // an Interactable of true turns a disabled entry into an enabled one but keeps its
        // highlight flag. Equal results in a row are dropped, so the sounds don't start again; a
        // new OnEnable subscribes afresh and applies once more.
        if (configPath.Length > 0 && _configService != null)
            _following = _configService.GetConfig<Config>(configPath)
                .CombineLatest(_interactable, static (config, interactable) =>
                    interactable is { } wanted ? config with { IsDisabled = !wanted } : config)
                .DistinctUntilChanged().Subscribe(Apply);
    }

    protected override void OnDisable() => _following?.Dispose();

    void Apply(Config config)
    {
        var isEnabled = !config.IsDisabled;
        var (colour, alpha) = isEnabled ? (EnabledColor, EnabledAlpha) : (DisabledColor, DisabledAlpha);
        Activate(ShowOnDisabledObjects, !isEnabled);
        Activate(ShowOnEnabledObjects, isEnabled);
        // Disabled wins over highlight: with both flags set, nothing points at the control.
        Activate(HighlightObjects, isEnabled && config.Highlight);
        foreach (var graphic in ColorOverrideObjects)
            graphic.Colour = colour;
        foreach (var graphic in AlphaOverrideObjects)
            graphic.Alpha = alpha;
        // A layer on the control itself is dimmed and blocked along with the listed ones.
        foreach (var layer in Object.Get<Layer>() is { } own ? AdditionalCanvasGroups.Append(own) : AdditionalCanvasGroups)
            (layer.Interactable, layer.Alpha) = (isEnabled, alpha);
        foreach (var button in AdditionalButtons)
            button.Interactable = isEnabled;
        // NotImplemented holds back this button alone; colours, layers and the additional buttons
        // still follow the configuration.
        Object.Get<Button>()?.Interactable = isEnabled && !NotImplemented;

        // The sound of the opposite state is stopped before the new one starts, so that the two
        // don't overlap.
        if ((isEnabled ? AudioEventOnDisabled : AudioEventOnEnabled) is { } old)
            Runtime.Sounds.Stop(old, Object);
        this.PostSound(isEnabled ? AudioEventOnEnabled : AudioEventOnDisabled);
    }

    static void Activate(IReadOnlyList<SceneObject> objects, bool active)
    {
        foreach (var item in objects)
            item.Active = active;
    }
}
