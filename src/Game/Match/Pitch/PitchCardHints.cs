/*
 * Turns the cues in a PitchCardModel into hints and hands them to one Hints object, which shows
 * them. PitchCardViewModel calls ShowRequest whenever it shows another model, and with null when
 * the card leaves; that replaces the bubble and waits for nothing. Once the card has landed or
 * moved it awaits Explain, which holds up the transition until the player is through. ShowRequest
 * has to come first, because it also sets the side on which the explanations stand.
 */
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Client.Ui.Tooltips;
using Fieldmark.Game.Match.Cards;
using static Fieldmark.Game.Match.Pitch.PitchCardModel;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>What the lessons say about the card on whose object this lies.</summary>
sealed class PitchCardHints : Component
{
    /// <summary>
    /// ShowRequest recognises pass hints by these very texts, so a hint that spells its text out
    /// instead of using them is not counted as a pass.
    /// </summary>
    const string FirstPass = "academy.firstPass", CentrePass = "academy.centrePass", StrongerPass = "academy.passToStrongerCard";

    readonly ActiveCardViewModel _face;
    /// <summary>
    /// Target of the hints about picking, so that the bubble keeps clear of the button as well as
    /// the card.
    /// </summary>
    readonly SceneObject _withButton;
    readonly Hints _hints;
    IFtueAnalyticsDataService? _analytics;

    /// <param name="withButton">The card and the button that hangs below it while it can be picked.</param>
    public PitchCardHints(ActiveCardViewModel face, SceneObject withButton) =>
        (_face, _withButton, _hints) = (face, withButton, new Hints(this));

    /// <summary>Whether the card is outlined while the lesson speaks of it.</summary>
    public static bool Highlights(PitchCardModel model) => model.TooltipRework
        is TooltipReworkType.OpponentPlaceCard or TooltipReworkType.PreviewOpponentCard or TooltipReworkType.StrongerDefender
        or TooltipReworkType.DefenderIntro or TooltipReworkType.HighlightFirstPassRework or TooltipReworkType.FirstPass;

    /// <summary>Shows what the player is asked to do with the card, and reports what he has just done.</summary>
    public void ShowRequest(PitchCardModel? model)
    {
        // The order of defenders is also about the card that lies above this one.
        var isBelow = model is { IsPlayerCard: true } or { Tooltip: TooltipType.DefenderOrder };
        // The button decides first: a card of the player's own that can be picked gets its bubble
        // above, not below. Null ends at Auto. It has to be set before Show, which reads it when
        // it creates the tooltip.
        _hints.Side = model switch
        {
            // Below it hangs its button.
            { CanBeSelected: true } => TooltipPositioningType.Above,
            _ => isBelow ? TooltipPositioningType.Below : TooltipPositioningType.Auto,
        };
        // Null, or a model without a request, still clears the last bubble.
        _hints.Show(RequestOf(model));
        if (_hints.Service is not { } tooltips || !tooltips.ShouldSendFtueEvent())
            return;
        // RequestOf has already read FtuePassBall at this point, so the hint just shown carries
        // the name from before the count went up. Without analytics nothing is counted.
        if (((string[])[FirstPass, CentrePass, StrongerPass]).Any(text => tooltips.LastTooltipHandleEquals(text)))
            _analytics?.FtuePassBallNumber += 1;
        tooltips.SendFtueEvent();
    }

    /// <summary>Ends when the player has taken in what there is to explain.</summary>
    public async Task Explain(PitchCardModel model)
    {
        // This cue has no arm in ExplanationsOf: its hint is shown without a confirmation of its
        // own, and the wait ends when the service has no tooltip left.
        if (model.TooltipRework == TooltipReworkType.PreviewOpponentCard && _hints.Service is { } tooltips)
        {
            _hints.Show(Say("academy.previewOpponentCard"));
            await Runtime.Frames.Until(tooltips.IsEmpty, Destroyed);
        }
        // An empty array ends at once, so a card with nothing to explain delays nobody.
        await _hints.Block(ExplanationsOf(model));
    }

    /// <summary>
    /// Either may be null. Without tooltips nothing is shown and Explain doesn't wait; without
    /// analytics pass hints carry an empty event.
    /// </summary>
    void Initialise(ITooltipService? tooltips, IFtueAnalyticsDataService? analytics) =>
        (_hints.Service, _analytics) = (tooltips, analytics);

    /// <summary>
    /// The first arm that fits wins, so Tooltip goes before TooltipRework except for MoveCard,
    /// which both share. With an FtueIndex of 5 the centre pass is reported, but the first pass is
    /// shown with an empty event.
    /// </summary>
    Hint? RequestOf(PitchCardModel? model) => model switch
    {
        { Tooltip: TooltipType.FirstPass } => Pass(FirstPass, isReported: _analytics?.FtueIndex == 1),
        { Tooltip: TooltipType.CentrePass } => Pass(CentrePass, isReported: _analytics?.FtueIndex is 1 or 5 or 6),
        { Tooltip: TooltipType.SkillBoost } => new Hint("academy.skillBoost", Object, "boost_card", model.CardName),
        { Tooltip: TooltipType.StrongerPass } => Say("academy.strongerPass", "m1_pass_ball_3"),
        { Tooltip: TooltipType.SelectCentreCard } => new Hint("academy.selectCentreCard", _withButton),
        { Tooltip: TooltipType.SelectOpposite } => new Hint("academy.selectOpposite", _withButton, "select_opponent"),
        { Tooltip: TooltipType.SelectBallCarrier } => new Hint("academy.selectBallCarrier", _withButton, "select_player"),
        { Tooltip: TooltipType.MoveCard } or { TooltipRework: TooltipReworkType.MoveCard } => Say("academy.moveCard", "move_card"),
        { TooltipRework: TooltipReworkType.FirstPass } => Pass(FirstPass),
        { TooltipRework: TooltipReworkType.PassStrongerAttackingCard } => Pass(StrongerPass),
        _ => null,
    };

    /// <summary>
    /// TooltipRework goes first; null, or a value without an arm here, leads on to Tooltip, and
    /// requests end in the empty array. Hints come in array order: ExhaustedIntro takes three
    /// confirmations.
    /// </summary>
    Hint[] ExplanationsOf(PitchCardModel model) => model.TooltipRework switch
    {
        TooltipReworkType.OpponentPlaceCard => [Say("academy.opponentPlaceCard")],
        TooltipReworkType.StrongerDefender => [Say("academy.strongerDefender")],
        TooltipReworkType.AttackWeakness => [new("academy.attackWeakness", AttackStat)],
        TooltipReworkType.DefenderIntro => [Say("academy.defenderIntro")],
        TooltipReworkType.HighlightFirstPassRework => [Say("academy.firstPassIntro")],
        TooltipReworkType.MoveCardIntro => [Say("academy.moveCardIntro")],
        TooltipReworkType.HighlightDefender => [Say("academy.highlightDefender")],
        TooltipReworkType.ExhaustedIntro =>
            [Say("academy.exhaustedIntro"), Say("academy.exhaustedNoAction"), Say("academy.exhaustedDefender")],
        TooltipReworkType.MoveBallCarrierIntro => [Say("academy.ballCarrier"), Say("academy.ballCarrierImmovable")],
        TooltipReworkType.HighlightDefenderAttackIntro =>
            [Say("academy.defenderWithBall"), new("academy.attackWeakness", AttackStat), Say("academy.defenderAttack")],
        TooltipReworkType.HighlightBallCarrier => [Say("academy.ballCarrier")],
        TooltipReworkType.PassStrongerAttackingIntroCard => [Say("academy.strongerCardIntro")],
        _ => model.Tooltip switch
        {
            TooltipType.DefenderIntro => [Say("academy.defenderIntro")],
            TooltipType.StrongerDefender => [new("academy.strongerDefender", DefenceStat)],
            TooltipType.AttackWeakness => [new("academy.attackWeakness", AttackStat)],
            TooltipType.LaneStatComparison => [new("academy.laneStatComparison", DefenceStat, "stronger_attack_info")],
            TooltipType.ReplaceCardIntro => [Say("academy.replaceCardIntro")],
            TooltipType.SkillBoostIntro => [new("academy.skillBoostIntro", Object, Name: model.CardName)],
            TooltipType.SkillBoostTransitional => [new("academy.skillBoostTarget", Object, "boost_card", model.CardName)],
            TooltipType.AttackPenalty => [Say("academy.attackPenalty")],
            TooltipType.ExhaustedPass => [Say("academy.exhaustedPass")],
            TooltipType.DefenderOrder => [Say("academy.defenderOrder")],
            TooltipType.MovedCardExhausted => [Say("academy.movedCardExhausted")],
            TooltipType.BallCarrierImmovable => [Say("academy.ballCarrierImmovable")],
            TooltipType.CardsHaveAbilities => [Say("academy.cardsHaveAbilities")],
            TooltipType.ExhaustedDefender => [Say("academy.exhaustedDefender")],
            _ => [],
        },
    };

    /// <summary>
    /// Falls back on the whole card while the face offers no place for the number.
    /// </summary>
    SceneObject AttackStat => _face.AttackTransform ?? Object;

    SceneObject DefenceStat => _face.DefenceTransform ?? Object;

    Hint Say(LocalizedString text, string report = "") => new(text, Object, report);

    /// <summary>
    /// The event name is read when the hint is made, not when the player follows it.
    /// </summary>
    Hint Pass(string text, bool isReported = true) => Say(text, isReported ? _analytics?.FtuePassBall ?? "" : "");
}
