using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Frontend.Manager;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Tutorial;
using Fieldmark.Game.Tests.Match.Flow;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Tutorial;

/// <summary>Knows nothing of the game. He reads all that it says, and in a lesson he moves only while a hint asks him to.</summary>
sealed class Newcomer
{
    static readonly SKRect WholeStage = new(-1, -1, Stage.Width + 1, Stage.Height + 1);

    readonly TestGame _game;
    TooltipModel? _hint;
    string? _followed;

    public Newcomer(Seat seat)
    {
        (_game, Seat) = (seat.Game, seat);
        _game.Inside(() => _game.Get<ITooltipService>().TooltipModel.Subscribe(hint => _hint = hint));
    }

    public Seat Seat { get; }

    /// <summary>All that he has read, in order.</summary>
    public List<string> Read { get; } = [];

    /// <summary>Called while each text stands, before he answers it.</summary>
    public Action? Reading { get; set; }

    /// <summary>He has been called away in the middle of a text, and leaves it unanswered.</summary>
    public bool IsAway { get; set; }

    /// <summary>Somebody explains something and waits for him.</summary>
    public bool IsSpokenTo => Live<ManagerViewModel>() != null;

    /// <summary>The lesson has told him all it has to, or is over.</summary>
    public bool IsOnHisOwn => Seat.IsAtEnd || Seat.IsAsked && Seat.Newest!.Ftue.Stage == null;

    public void PlayUntil(Func<bool> condition) => Seat.PlayUntil(condition, Act);

    public void Act()
    {
        if (!Seat.Player.IsWatching)
            Seat.Player.Act();
        else if (Live<ManagerViewModel>() is { } manager)
            Confirm(manager);
        else if (Live<FtuePopupViewModel>() is { } panel)
            Confirm(panel);
        else if (_hint != null)
            Follow(Live<TooltipViewModel>()!);
        else if (Seat.Newest is { Ftue.Stage: null })
            Seat.Player.Act();
    }

    T? Live<T>() where T : Component => _game.Runtime.Scenes.FindAll<T>().FirstOrDefault(view => view.IsLive);

    void Follow(TooltipViewModel view)
    {
        var hint = _hint!;
        if (!hint.Blocking && hint.Text.Key == _followed)
        {
            Obey(hint);
            return;
        }
        _game.Step(0.5);
        if (_hint?.Text != hint.Text)
            return;
        Assert.True(WholeStage.Contains(view.BubbleRect), $"{hint.Text} reaches beyond the stage.");
        if (_hint.TargetRect is { } target)
            Assert.True(WholeStage.Contains(target.MidX, target.MidY), $"{hint.Text} points off the stage.");
        _followed = hint.Text.Key;
        if (hint.Blocking)
            Confirm(view);
        else
            Look(view);
    }

    void Obey(TooltipModel hint)
    {
        if (hint is { Text.Key: "academy.previewOpponentCard", TargetRect: { } card })
        {
            _game.Tap(new SKPoint(card.MidX, card.MidY));
            return;
        }
        if (hint.Text != "academy.previewCard")
        {
            Seat.Player.Act();
            return;
        }
        if (_game.Seen<HandCardViewModel>().FirstOrDefault(card => card.Model is { ShowPreviewCardRework: true }) is not { } bright)
            return;
        _game.Hold(bright);
        _game.Release();
    }

    void Confirm(SceneObject view)
    {
        _game.Step(view.Get<TooltipViewModel>() == null ? 0.5 : 0);
        if (view.IsDestroyed || !Look(view) || IsAway)
            return;
        // Whatever happened while he read may have taken the text away.
        if (!view.IsDestroyed && view.FindAll<Button>().LastOrDefault(button => button.CanBeUsed) is { } ok)
            _game.Tap(new SKPoint(ok.Object.StageRect.MidX, ok.Object.StageRect.MidY));
    }

    bool Look(SceneObject view)
    {
        var labels = view.FindAll<Label>().Where(label => label.IsSeen()).ToList();
        if (labels.MaxBy(label => label.Text.Length) is not { } words)
            return false;
        Assert.DoesNotContain(labels, label => label.Layout.IsCut || label.Text.StartsWith("academy.") || label.Text.Contains('{'));
        Read.Add(words.Text);
        Reading?.Invoke();
        return true;
    }
}
