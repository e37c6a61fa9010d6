using System.Reactive.Disposables;
using Fieldmark.Client.Core;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;

namespace Fieldmark.Client.Ui.Errors;

/// <summary>
/// Says above every screen, and in nobody's way, that the server can't do what it was asked for, and that the game keeps trying.
/// It stays for as long as one of the calls goes on failing.
/// </summary>
public sealed class UnableNotice : Component, IUnableNotice
{
    const string UsualTitle = "errors.internal_error.title", UsualText = "errors.internal_error.description";

    const float Place = 24, Away = -220;

    /// <summary>A slip that is over by then isn't worth a word.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);

    /// <summary>Longer than any pause between two attempts, and the longest wait for an answer after it.</summary>
    static readonly TimeSpan Stay = TimeSpan.FromSeconds(22);

    /// <summary>The calls that go on failing, and whether they may be silent when all is well.</summary>
    readonly Dictionary<object, bool> _failing = new(ReferenceEqualityComparer.Instance);
    readonly SerialDisposable _silence = new();
    readonly SceneObject _card;
    readonly Label _title = Text(UsualTitle, Letters.Dela(38)),
        _text = Text(UsualText, Letters.Condensed(36, Palette.Quiet));
    readonly Glide _place;
    ErrorCodeMapping? _words;
    bool _isElsewhere;
    long? _since;

    public UnableNotice()
    {
        _title.Wrap = false;
        // The words of some reasons take two smaller lines.
        _text.SmallestScale = 0.7f;
        _card = new SceneObject("Card",
            Disc("warning", 100, Palette.Lamp, Palette.Ink, iconSize: 60).At(28, 28, 100, 100),
            _title.At(160, 24, 824, 52),
            _text.At(160, 78, 824, 56))
            .And(new Box { Colour = Palette.Raised, Radius = 36, Shadow = new Shadow(0, 20, 60, Palette.Shadow) })
            .At(32, Away, 1016, 156).Hidden();
        _place = new Glide(this, y => _card.Corner = new Vector2(32, y), Away);
        this.Named("Server notice").Children(_card);
    }

    void Initialise(ErrorCodeMapping words, GameOptions options) => (_words, _isElsewhere) = (words, options.OwnCluster == null);

    public void Tell(object call, string? errorCode, bool mayBeSilent = false)
    {
        _failing[call] = mayBeSilent;
        _silence.Disposable = Runtime.After(Stay, Leave);
        _since ??= Runtime.TimeProvider.GetTimestamp();
        if (Runtime.TimeProvider.GetElapsedTime(_since.Value) < Patience)
            return;
        // Nobody can make room on somebody else's disk.
        var info = _isElsewhere && errorCode == ErrorCodes.NotSaved ? null
            : _words?.ErrorInfoList.FirstOrDefault(row => row.ErrorCode == errorCode);
        (_title.LocText, _text.LocText) = info == null ? (UsualTitle, UsualText) : (info.Title, info.Description);
        _card.Active = true;
        if (_place.Target != Place)
            _place.To(Place, 0.35f).RunOn();
    }

    public void Forget(object call)
    {
        if (_failing.Remove(call) && !_failing.ContainsValue(false))
            Leave();
    }

    protected override void OnDestroy()
    {
        // Calls may end later than the game that made them.
        _failing.Clear();
        _silence.Dispose();
    }

    async void Leave()
    {
        _failing.Clear();
        _silence.Disposable = null;
        _since = null;
        await _place.To(Away, 0.25f);
        _card.Active = _since != null && _card.Active;
    }

    [TestScene("server-notice")]
    static SceneObject Try()
    {
        var notice = new UnableNotice();
        notice._card.Active = true;
        notice._place.Set(Place);
        return new SceneObject("Scene", Frames.Page(), notice);
    }
}
