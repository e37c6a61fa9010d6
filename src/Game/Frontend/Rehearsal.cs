using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Frontend;

/// <summary>
/// Draws unseen what players soon open from home. Its first layout and its first picture are dear, and would make the way there stutter;
/// and its cards would come in blank. All of it waits while the player acts, or is about to.
/// </summary>
public sealed class Rehearsal(FrontendScreenViewModel home, IEnumerable<FrontendPreview> previews) : Component
{
    /// <summary>More than a slide takes.</summary>
    const float SecondsOfRest = 0.4f;

    /// <summary>What hasn't come by then may never come, and the rest is dear without it too.</summary>
    static readonly TimeSpan LongestWaitForPictures = TimeSpan.FromSeconds(15);

    readonly DrawnAhead _ahead = new();
    PopupGate _gate = null!;
    ScrollView[] _lists = [];
    double _restsSince;

    void Initialise(PopupGate gate) => _gate = gate;

    protected override void Awake()
    {
        this.And(_ahead);
        _lists = [.. home.Object.FindAll<ScrollView>()];
    }

    protected override void Start() => DrawAll().RunOn();

    protected override void Update()
    {
        var isResting = _gate.IsClear && !Array.Exists(_lists, static list => list.IsGliding)
            && Runtime.Input is { Touches: 0, WasTouched: false, WasScrolled: false, TextFocus: null };
        if (!isResting)
            _restsSince = Runtime.Time.Now;
        _ahead.Enabled = Runtime.Time.Now > _restsSince + SecondsOfRest;
    }

    async Task DrawAll()
    {
        // The market is the dearest.
        foreach (var tab in (FrontendTab[])[FrontendTab.Trading, FrontendTab.Cards, FrontendTab.Store])
        {
            await Rest();
            home.Woken = tab;
            await Draw(home.Pages[tab]);
            home.Woken = null;
        }
        foreach (var preview in previews)
        {
            await Rest();
            SceneObject shown = preview.Build().Object;
            home.Object.Add(shown.At(0, -2 * Stage.Height, Stage.Width, Stage.Height));
            await Draw(shown);
            shown.Destroy();
        }
        Object.Destroy();
    }

    FrameWait Rest() => Runtime.Frames.Until(() => _ahead.Enabled, Destroyed);

    async Task Draw(SceneObject subject)
    {
        // Pages fill themselves when they are woken, and lists make their rows once they have learnt their size.
        await Runtime.Frames.Delay(0.1, Destroyed);
        var isLate = false;
        using (Runtime.After(LongestWaitForPictures, () => isLate = true))
            await Runtime.Frames.Until(() => isLate || home.HasItsPictures(), Destroyed);
        _ahead.Subject = subject;
        await Runtime.Frames.Until(() => _ahead.IsDone, Destroyed);
    }
}
