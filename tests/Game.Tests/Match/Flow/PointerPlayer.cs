using System.Numerics;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Flow;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Pitch;
using Fieldmark.Game.Match.Prompts;

namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>
/// A player made of a pointer: he knows what the views on the stage show, takes up what can be taken, and drops it where something
/// lights up. Call <see cref="Act"/> before every frame; outside a match he does nothing.
/// </summary>
sealed class PointerPlayer(Runtime runtime, Random random)
{
    /// <summary>Frames for which he looks at a turn that offers nothing but its end: cards come to life after the button.</summary>
    const int Patience = 20;

    readonly Pointer _pointer = new(runtime);
    IEnumerator<bool>? _gesture;
    MatchLocationLoader? _match;
    int _waited, _movesThisTurn, _presses;

    /// <summary>Somewhere on the grass where nothing lies.</summary>
    static readonly Vector2 Touchline = new(1062, 700);

    /// <summary>Presses on whenever he can only watch.</summary>
    public bool IsHasty { get; set; }

    /// <summary>Told when he lets go of a move. Whether the server takes it is another matter.</summary>
    public event Action<Move>? Moved;

    /// <summary>The screen of the match that he is in.</summary>
    public MatchScreenViewModel? Screen => Match?.MatchScreen;

    /// <summary>There was nothing that he could do in this frame.</summary>
    public bool IsWatching => _gesture == null;

    /// <summary>The button that leaves the finished match, once it can be pressed.</summary>
    public Button? EndButton => Screen == null ? null : UsableButtons(Screen.EndScreen).FirstOrDefault();

    /// <summary>The cards of his hand that he could take up and play now.</summary>
    public IEnumerable<HandCardViewModel> PlayableCards => Screen!.PlayerHand.Object.FindAll<HandCardViewModel>()
        .Where(card => card.Model is { IsPlayable: true } && _pointer.Reach(card) != null);

    /// <summary>The next press may end the match for him.</summary>
    public bool IsAskedToLeave => Match!.Input.SurrenderConfirmationScreen.IsLive
        || Screen!.EndScreen.Object.FindAll<Button>().Any(button => button.IsLive);

    /// <summary>Whether the server waits for his answer to this request, and none is on its way.</summary>
    public bool CanAnswer(string? request) => Match?.Input.IsOpen(request) == true;

    MatchLocationLoader? Match
    {
        get
        {
            if (_match is not { IsDestroyed: false })
                (_match, _gesture) = (runtime.Scenes.FindAll<MatchLocationLoader>().FirstOrDefault(), null);
            return _match;
        }
    }

    public void Act()
    {
        if (Match == null || _gesture?.MoveNext() == true)
            return;
        _gesture = Decide()?.GetEnumerator();
        if (_gesture != null)
            _gesture.MoveNext();
        else if (IsHasty)
            PressOn();
    }

    /// <summary>Forgets what he was doing: somebody else has had the mouse.</summary>
    public void Interrupt()
    {
        _gesture = null;
        runtime.Input.Leave(0);
    }

    /// <summary>Some seven times a second.</summary>
    void PressOn()
    {
        if (++_presses % 8 == 0)
            _pointer.Press(UsableButtons(Screen!.PossessionFlip).Select(skip => _pointer.Reach(skip)).FirstOrDefault() ?? Touchline);
        else if (_presses % 8 == 2)
            _pointer.Release();
    }

    IEnumerable<bool>? Decide()
    {
        var (screen, input) = (Screen!, _match!.Input);
        var tooltip = _match.Object.Children.Single(part => part.Get<TooltipViewModel>() != null);
        if (UsableButtons(tooltip).FirstOrDefault() is { } ok)
            return _pointer.Click(ok);
        if (input.Detail.View.Object.Active)
            return UseDetail(input.Detail.View);
        if (input.SurrenderConfirmationScreen.Object.Active)
            return Answer(input.SurrenderConfirmationScreen, 0, null);
        if (input.PlayCardScreen.Object.Active)
            return random.Next(4) > 0 ? Answer(input.PlayCardScreen, 0, Move.Boost) : Answer(input.PlayCardScreen, 1, Move.Place);
        if (input.DiscardConfirmationScreen.Object.Active)
            return ConfirmDiscard(input.DiscardConfirmationScreen);
        if (screen.PickCardsSelection.Model is { Show: true })
            return PickFromSelection(screen.PickCardsSelection);
        if (screen.ActiveCardSelection.Model is { Show: true })
            return PickOnPitch(screen.ActiveCardSelection);
        return screen.OptionalDiscardSelection.Model is { Show: true } ? Discard(screen) : PlayTurn(screen);
    }

    IEnumerable<bool>? PlayTurn(MatchScreenViewModel screen)
    {
        if (screen.TurnControls.Model is not { PlayerTurn: true } turn)
        {
            _waited = 0;
            return null;
        }
        var own = PitchCards.Where(card => card.Model!.IsPlayerCard).ToList();
        List<(int Weight, IEnumerable<bool> Gesture)> choices =
        [
            .. PlayableCards.Select(card => (card.Model!.CanPlace && !card.Model.CanSkillBoost ? 6 : 30, Play(card))),
            .. own.Where(card => card.Model!.CanMove).Select(card => (1, MoveCard(card))),
            .. own.Where(MayActivate).Select(card => (20, _pointer.Click(card))),
        ];
        if (screen.Pitch.Ball.Model is { CanPass: true } && _pointer.Reach(screen.Pitch.Ball) != null)
            choices.Add((3, Pass(screen.Pitch.Ball)));

        var canEnd = _pointer.Reach(screen.TurnControls.YieldButton) != null;
        if (choices.Count == 0 && (!canEnd || ++_waited < Patience))
            return null;
        _waited = 0;
        if (canEnd)
            choices.Add((1 + 2 * _movesThisTurn++, EndTurn(screen.TurnControls.YieldButton)));
        var roll = random.Next(choices.Sum(choice => choice.Weight));
        return choices.First(choice => (roll -= choice.Weight) < 0).Gesture;
    }

    IEnumerable<PitchCardViewModel> PitchCards => Screen!.Pitch.Cards.GetCards().Where(card => _pointer.Reach(card) != null);

    IEnumerable<CardSlotViewModel> Slots => Screen!.Pitch.Object.FindAll<CardSlotViewModel>();

    IEnumerable<Button> UsableButtons(SceneObject below) => below.FindAll<Button>().Where(button => _pointer.Reach(button) != null);

    static bool MayActivate(PitchCardViewModel card) =>
        card.Object.FindAll<AbilityIconViewModel>().Any(icon => icon is { IsLive: true, Model.CanActivate: true });

    IEnumerable<bool> EndTurn(Button button)
    {
        _movesThisTurn = 0;
        foreach (var frame in Press(button, Move.EndTurn))
            yield return frame;
    }

    IEnumerable<bool> Play(HandCardViewModel card) => Drag(card, () =>
    {
        var best = Slots.Where(slot => slot.Model is { AcceptsCard: true }).MaxBy(slot => Worth(slot.Model!) + 2 * random.NextDouble());
        return best?.Model switch
        {
            null => null,
            { Goalkeeper: true } => (best, Move.PlaceGoalkeeper),
            { SkillBoostCard: null } => (best, Move.Place),
            { CanPlace: false } => (best, Move.Boost),
            // He will be asked which.
            _ => (best, null),
        };
    });

    /// <summary>Enough sense for matches of an ordinary length: boosts, the ball's column, the front row and free slots.</summary>
    double Worth(CardSlotModel slot) => (slot.SkillBoostCard != null ? 9 : slot.IsOccupied ? -3 : 0)
        + (slot.Position.Y == 0 ? 1.5 : 0) + (slot.Position.X == Screen!.Pitch.Ball.Model!.Position.X ? 1.8 : 0);

    IEnumerable<bool> MoveCard(PitchCardViewModel card) =>
        Drag(card, () => Any(Slots.Where(slot => slot.Model is { CanMove: true })) is { } slot ? (slot, Move.MoveCard) : null);

    IEnumerable<bool> Pass(BallViewModel ball) => Drag(ball, () =>
        Any(Screen!.Pitch.Cards.GetCards().Where(card => card.Model is { CanReceive: true })) is { } card ? (card, Move.Pass) : null);

    IEnumerable<bool>? Discard(MatchScreenViewModel screen)
    {
        if (_pointer.Reach(screen.OptionalDiscardSelection.SkipButton) != null && random.Next(2) == 0)
            return Press(screen.OptionalDiscardSelection.SkipButton, Move.SkipDiscard);
        return Any(PlayableCards) is { } card ? Drag(card, () => (screen.DiscardZone, null)) : null;
    }

    IEnumerable<bool> ConfirmDiscard(SceneObject question) =>
        random.Next(5) > 0 ? Answer(question, 1, Move.Discard) : Answer(question, 0, null);

    IEnumerable<bool>? PickOnPitch(ActiveCardSelectionViewModel prompt) => Pick(
        [.. PitchCards.Where(card => card.Model!.CanBeSelected).Select(card => (card.Object, card.Model!.IsSelected))],
        prompt.Model!.SelectionLimit, prompt.ConfirmButton, Move.PickOnPitch);

    IEnumerable<bool>? PickFromSelection(PickCardsSelectionViewModel prompt) => Pick(
        [.. prompt.Object.FindAll<SelectionCardViewModel>().Where(card => card.IsLive).Select(card => (card.Object, card.Model!.Selected))],
        prompt.Model!.Num, prompt.ConfirmButton, Move.PickFromSelection);

    IEnumerable<bool>? Pick(List<(SceneObject Card, bool IsPicked)> offered, int wanted, Button confirm, Move move)
    {
        var picked = offered.Count(card => card.IsPicked);
        if (_pointer.Reach(confirm) != null && (picked == wanted || random.Next(6) == 0))
            return Press(confirm, move);
        var next = Any(offered.Where(card => card.IsPicked == picked > wanted).Select(card => card.Card));
        return next != null && _pointer.Reach(next) != null ? _pointer.Click(next) : null;
    }

    IEnumerable<bool> UseDetail(DetailCardViewModel detail)
    {
        foreach (var frame in Pointer.Wait(20))
            yield return frame;
        var activate = UsableButtons(detail.Object.FindAll<AbilityKeyActivateViewModel>().Single()).FirstOrDefault();
        foreach (var frame in activate != null ? Press(activate, Move.Activate) : _pointer.Click(new Vector2(60, 900)))
            yield return frame;
    }

    /// <param name="number">Of the answers, from the left.</param>
    IEnumerable<bool> Answer(SceneObject question, int number, Move? move) =>
        // A question takes no press while it comes in.
        UsableButtons(question).ElementAtOrDefault(number) is { } button ? Press(button, move) : Pointer.Wait(1);

    IEnumerable<bool> Press(Button button, Move? move)
    {
        if (_pointer.Reach(button) is not { } place)
            yield break;
        _pointer.Press(place);
        yield return true;
        LetGo(move);
        yield return true;
    }

    /// <param name="aim">Asked once the thing is in the air, since only then do its targets light up.</param>
    IEnumerable<bool> Drag(SceneObject thing, Func<(SceneObject Target, Move? Move)?> aim)
    {
        if (_pointer.Reach(thing) is not { } start)
            yield break;
        _pointer.Press(start);
        foreach (var frame in _pointer.MoveTo(() => start - new Vector2(0, 60), 2))
            yield return frame;
        var chosen = aim();
        if (chosen is var (target, _))
        {
            // The camera steps back for the goalkeeper, and his slot with it.
            var frames = chosen.Value.Move == Move.PlaceGoalkeeper ? 24 : random.Next(1, 14);
            foreach (var frame in _pointer.MoveTo(() => target.StageMiddle, frames))
                yield return frame;
        }
        LetGo(chosen?.Move);
        yield return true;
    }

    void LetGo(Move? move)
    {
        _pointer.Release();
        if (move != null)
            Moved?.Invoke(move.Value);
    }

    T? Any<T>(IEnumerable<T> things) where T : class => things.ToList() is { Count: > 0 } all ? all[random.Next(all.Count)] : null;
}
