/*
 * Shows the developer menu while it is enabled and hands the input to a CheatPainter. OnEnable
 * tries to open each declared entry as an action; Update has the painter run RenderAll, which
 * describes the widgets and carries out what they trigger, and Draw only replays the resulting
 * picture. OnDisable disposes the actions, while the painter is kept for the next opening until
 * OnDestroy. Initialise must have run before the menu is first enabled, because OnEnable reads the
 * services it stores.
 */
using Autofac;
using ImGuiNET;

namespace Fieldmark.Client.Kit.Cheats;

/// <summary>
/// The developer menu on the screen. Switched on it covers the game and takes every pointer; an entry closes it by switching it off.
/// </summary>
public sealed class CheatMenu : Graphic, IPointerPress, IPointerRelease, IDrag, IScroll, ITextTarget
{
    /// <summary>
    /// Made anew at each opening, so groups start folded.
    /// </summary>
    sealed class Group(string name, ICheatAction[] actions)
    {
        public string Name => name;

        public ICheatAction[] Actions => actions;

        public bool IsOpen { get; set; }
    }

    /// <summary>
    /// Enabled only while the menu is open; otherwise it would take pointers from the game.
    /// </summary>
    readonly HitArea _area = new() { Margin = 10_000, Enabled = false };
    ILifetimeScope _services = null!;
    IGameLogger _logger = null!;
    CheatCollection _cheats = null!;
    CheatPainter? _painter;
    Group[] _groups = [];
    /// <summary>
    /// The filter outlives a closing, since OnDisable doesn't reset it.
    /// </summary>
    string _groupFilter = "", _lastFailure = "";

    public CheatMenu()
    {
        Enabled = false;
        this.And(_area);
    }

    void Initialise(ILifetimeScope services, IGameLogger logger, CheatCollection cheats) =>
        (_services, _logger, _cheats) = (services, logger, cheats);

    public bool WantsText => _painter?.WantsText == true;

    /// <summary>
    /// The pointer's place stands in for the caret, whose real place inside the widgets isn't read.
    /// </summary>
    public SKRect CaretOnStage => SKRect.Create(Runtime.Input.Position.X, Runtime.Input.Position.Y, 2, 40);

    public void OnPress(PointerData pointer) => _painter?.Press(pointer.Position, true);

    public void OnRelease(PointerData pointer) => _painter?.Press(pointer.Position, false);

    // The widgets follow the pointer by themselves; this keeps the press from ending while it moves.
    public void OnDrag(PointerData pointer) { }

    public void OnScroll(PointerData pointer) => _painter?.Scroll(pointer.Scroll);

    public void OnText(string text) => _painter?.Type(text);

    public void OnKey(string key) => _painter?.Key(key);

    protected override void OnEnable()
    {
        try
        {
            // Made at the first opening only. A missing native library shows itself here, before
            // the area is enabled or any entry opened, so switching off again leaves nothing to
            // undo.
            _painter ??= new CheatPainter(Path.Join(Runtime.Device.Folders.Content, "fonts", "sofia-sans-condensed-700-latin.ttf"));
        }
        catch (DllNotFoundException e)
        {
            _logger.Error($"There is no developer menu for this kind of machine: {e.Message}");
            Enabled = false;
            return;
        }
        _area.Enabled = true;
        // Open answers null for an entry that fails or has no action, and OfType drops those.
        _groups = [.. _cheats.Groups.Select(group => new Group(group.Name, [.. group.Cheats.Select(Open).OfType<ICheatAction>()]))];
    }

    /// <summary>
    /// The actions belong to this opening: they are disposed here and created again by the next
    /// OnEnable.
    /// </summary>
    protected override void OnDisable()
    {
        _area.Enabled = false;
        foreach (var action in _groups.SelectMany(group => group.Actions))
            action.Dispose();
        _groups = [];
    }

    protected override void OnDestroy() => _painter?.Dispose();

    protected override void Update() => _painter?.Paint(Object.Size, Runtime.Time.UnscaledDelta, Runtime.Input.Position, RenderAll);

    protected override void Draw(Painter painter, Vector2 size) => _painter?.Draw(painter.Canvas);

    /// <summary>
    /// Runs while the menu opens, so a function that answers its own action is called here and not
    /// in a frame.
    /// </summary>
    ICheatAction? Open(Cheat cheat)
    {
        try
        {
            return cheat.Attribute.CreateAction(cheat.Method)?.Invoke(_services);
        }
        catch (Exception e)
        {
            // One entry that can't be opened must not keep the others from it.
            _logger.Error($"The entry {cheat.Method.DeclaringType?.Name}.{cheat.Method.Name} can't be opened: {e}");
            return null;
        }
    }

    /// <summary>What fails ends this frame's picture, and is logged once however often it fails.</summary>
    void RenderAll()
    {
        try
        {
            Render();
        }
        catch (Exception e)
        {
            // The whole text, stack trace included, is compared with the last failure only.
            if ($"{e}" != _lastFailure)
                _logger.Exception(e);
            _lastFailure = $"{e}";
        }
    }

    /// <summary>
    /// Runs inside the painter's frame. Switching the menu off disposes the actions, so no entry
    /// may be rendered after that.
    /// </summary>
    void Render()
    {
        if (ImGui.Button("Close", new Vector2(-1, 0)))
        {
            Enabled = false;
            return;
        }
        ImGui.SetNextItemWidth(-1);
        ImGui.InputTextWithHint("##filter", "Filter", ref _groupFilter, 100);
        foreach (var group in _groups)
        {
            // Case matters: "data" doesn't find a group named "Data".
            if (!group.Name.Contains(_groupFilter, StringComparison.Ordinal))
                continue;
            // What follows ## isn't shown but counts towards the widget's identity, which keeps
            // the equal-looking buttons of different groups apart.
            if (ImGui.Button($"{(group.IsOpen ? '-' : '+')}##{group.Name}", new Vector2(CheatPainter.Unit * 20, 0)))
                group.IsOpen = !group.IsOpen;
            ImGui.SameLine();
            ImGui.AlignTextToFramePadding();
            ImGui.Text(group.Name);
            if (!group.IsOpen)
                continue;
            ImGui.Indent();
            ImGui.PushID(group.Name);
            try
            {
                // An entry may switch the menu off from its own Render; testing Enabled each time
                // keeps the following ones from being drawn after their disposal.
                for (var i = 0; i < group.Actions.Length && Enabled; i++)
                    Render(group.Actions[i], i);
            }
            finally
            {
                // RenderAll swallows the exception of a failing entry and the painter still ends
                // the window, so the identity and the indent must be taken back here even then.
                ImGui.PopID();
                ImGui.Unindent();
            }
        }
        // A finger on nothing in particular moves the whole list.
        if (ImGui.IsMouseDragging(ImGuiMouseButton.Left) && !ImGui.IsAnyItemActive())
            ImGui.SetScrollY(ImGui.GetScrollY() - ImGui.GetIO().MouseDelta.Y);
    }

    /// <summary>The same label may stand in several entries.</summary>
    static void Render(ICheatAction action, int id)
    {
        ImGui.PushID(id);
        try
        {
            action.Render();
        }
        finally
        {
            ImGui.PopID();
        }
    }
}
