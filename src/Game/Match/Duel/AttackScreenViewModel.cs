/*
 * Runs a duel from gathering the skills to the result ribbon. TransitionToModel plays it: Play
 * prepares both sides, opens the screen if it is closed, announces abilities, lets the opponent
 * and then the player flip, and shows the winner. The Model setter and a repeated state of the
 * same attack go through Settle instead, which puts the end result up without the flips. The
 * clips, _playerWon and _showingScreen are shared by both ways, so Prepare has to run before any
 * clip that shows the outcome.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Ui;
using Fieldmark.Engine.Sound;
using Fieldmark.Game.Match.Hud;

namespace Fieldmark.Game.Match.Duel;

/// <summary>The duel: skills are gathered on the pitch, the curtain opens on both cards, each side flips, the higher total wins.</summary>
public sealed partial class AttackScreenViewModel : Component, IAnimatedViewModel<AttackScreenModel?>
{
    const float PreviewCompleteWait = 0.1f;

    static readonly Clip<AttackScreenViewModel> PreviewAnim = new Clip<AttackScreenViewModel>("preview", 0.15f)
        .Track(static (view, share) => view.BothSides(side => side.Skills.Enter(share)), (0, 0f), (0.15f, 1f));

    /// <summary>
    /// The cards have arrived after 0.65 seconds, and the last 0.2 of the clip move nothing.
    /// </summary>
    const float CardsStand = 0.65f, ShowSeconds = 0.85f;

    static readonly Clip<AttackScreenViewModel> ShowAnim = new Clip<AttackScreenViewModel>("show", ShowSeconds)
        .Track(static (view, share) => view.BothSides(side => side.Card.Enter(share)), (0.15f, 0f), (CardsStand, 1f));

    /// <summary>
    /// The last track ends at 0.5, which leaves 0.95 seconds in which nothing moves.
    /// </summary>
    const float WinnerStands = 0.5f, WinnerSeconds = 1.45f;

    /// <summary>The ribbon wipes in, the screen shakes, and then everything stands still to be read.</summary>
    static readonly Clip<AttackScreenViewModel> WinnerAnim = new Clip<AttackScreenViewModel>("winner", WinnerSeconds)
        .Track(static (view, share) => view._winnerLayout.Slide(share), (0, -1f), (0.3f, 0f, Ease.Out))
        .Track(static (view, share) => view.ShowOutcome(share), (0.1f, 0f), (0.4f, 1f, Ease.Out))
        .Track(static (view, x) => view._duellists.Moved(x, 0), (0.3f, 0f), (0.34f, 12f), (0.39f, -10f), (0.45f, 6f), (0.5f, 0f));

    readonly DuelSide _player = new(true), _opponent = new(false);
    readonly ResultRibbon _winnerLayout = new(958, 176, 100);
    readonly AbilityBannerViewModel _abilityBanner = new(AbilityBannerType.Attack);
    readonly TransitionScreenViewModel _transitionScreen = Staging.Curtain();
    readonly SceneObject _winnerVfx = new Rays().Centred(0, 0).Turned(Client.Kit.Ribbon.Slant);
    readonly SceneObject _root, _arena, _duellists;
    readonly ClipPlayer _animation;
    AttackScreenModel? _model;
    /// <summary>
    /// Whether the duel was open after the last model. Play relies on this older value, so
    /// TransitionToModel changes it only at the end.
    /// </summary>
    bool _showingScreen;
    /// <summary>
    /// Kept apart from _model, which is still the previous one while a duel plays and so cannot
    /// tell ShowOutcome who wins.
    /// </summary>
    bool? _playerWon;

    public AttackScreenViewModel()
    {
        _duellists = new SceneObject("Duellists", _opponent, _player);
        _arena = new SceneObject("Arena", new DuelGround(), _winnerVfx, _duellists, _winnerLayout);
        _root = new SceneObject("Duel", _arena, _opponent.Skills, _player.Skills, _abilityBanner).Blocking().Hidden();
        _animation = new ClipPlayer(this, PreviewAnim, ShowAnim, WinnerAnim);
        // The curtain lies beside _root and not in it, so that it can still open after HideScreen
        // has switched the root off.
        this.And(_animation).Children(_root, _transitionScreen);
    }

    /// <summary>What the screen says each side has, as it stands.</summary>
    public (int Player, int Opponent) Totals => (_player.Card.GetAttackTotal(), _opponent.Card.GetAttackTotal());

    public AttackScreenModel? Model
    {
        get => _model;
        set
        {
            _model = value;
            if (value == null)
                return;
            _root.Active = _arena.Active = _showingScreen = value.ShowScreen;
            if (!value.ShowScreen)
                return;
            Prepare(value, value.Player, value.Opponent);
            _abilityBanner.Model = value.AbilityBannerModel;
            (_player.FlippedCards.Model, _opponent.FlippedCards.Model) = (value.Player.FlippedCards, value.Opponent.FlippedCards);
            UiUtils.SkipAnimation(_animation, PreviewAnim);
            // Before ShowAnim is skipped, because Enter writes the number from the total as it
            // stands at that moment.
            Settle(value, value.Player, value.Opponent);
            UiUtils.SkipAnimation(_animation, ShowAnim);
        }
    }

    public async Task TransitionToModel(AttackScreenModel? newModel)
    {
        if (newModel == null)
            return;
        // ShowScreen being true guarantees both teams and the banner model. A model without a duel
        // closes the screen only if one is open.
        if (newModel.ShowScreen)
            await Play(newModel, newModel.Player, newModel.Opponent);
        else if (_showingScreen)
            await HideScreen();
        (_showingScreen, _model) = (newModel.ShowScreen, newModel);
    }

    async Task Play(AttackScreenModel model, TeamAttack player, TeamAttack opponent)
    {
        // The same attack again: only a new ability is played, and then both sides go straight to
        // their final state. The flips are not repeated.
        if (_showingScreen && !model.Update)
        {
            await AnimateAbilityBanner(model, player, opponent);
            Settle(model, player, opponent);
            return;
        }
        Prepare(model, player, opponent);
        // A new attack while the screen is open skips the gathering and the curtain, and goes on
        // to the ability and the flips.
        if (!_showingScreen)
        {
            (_player.Card.Model, _opponent.Card.Model) = (player.Card, opponent.Card);
            await GatherSkillIcons(model, player, opponent);
            await ShowScreen(model);
        }
        await AnimateAbilityBanner(model, player, opponent);
        var pointsOutSkills = model.TooltipRework == AttackScreenModel.TooltipReworkType.FirstAttack;
        await _opponent.PlayFlips(opponent, pointsOutSkills);
        await _player.PlayFlips(player, pointsOutSkills);
        // An open attack stops after the flips, with the ribbon still hidden.
        if (model.AttackResolved)
            await ShowResult(model);
    }

    void Prepare(AttackScreenModel model, TeamAttack player, TeamAttack opponent)
    {
        _player.Prepare(player);
        _opponent.Prepare(opponent);
        _playerWon = model.PlayerWon;
        // Null also stands for an attack that is still open. The draw text is not seen then, since
        // the ribbon shows only for a resolved attack.
        var result = _playerWon switch { true => "duel.playerWon", false => "duel.opponentWon", null => "duel.draw" };
        _winnerLayout.Say(new(result, model.PlayerAttacking), BannerColours.Of(_playerWon));
        _winnerLayout.Object.Active = false;
        // Takes back the frame, the fading and the rays that an earlier duel may have left.
        ShowOutcome(0);
    }

    /// <summary>Shows where the duel ends without playing it: the totals must agree with the winner here as well.</summary>
    void Settle(AttackScreenModel model, TeamAttack player, TeamAttack opponent)
    {
        _player.Settle(player);
        _opponent.Settle(opponent);
        _winnerLayout.Object.Active = model.AttackResolved;
        if (model.AttackResolved)
            UiUtils.SkipAnimation(_animation, WinnerAnim);
    }

    /// <summary>
    /// Shows the root without the arena, so the skills are gathered before the duel's ground and
    /// cards appear.
    /// </summary>
    async Task GatherSkillIcons(AttackScreenModel model, TeamAttack player, TeamAttack opponent)
    {
        (_root.Active, _arena.Active) = (true, false);
        this.PostSound(AudioIds.EVENTS.UI_ATTACKSEQUENCEBEGIN);
        // Cards without a model fall under the key null and belong to neither side. A side without
        // cards gives an empty list.
        var cards = (model.PitchCards?.Invoke() ?? []).ToLookup(static card => card.Model?.IsPlayerCard);
        BothSides(static side => side.Skills.Show([]));
        await _animation.PlayThrough(PreviewAnim);
        // One looks at one side at a time.
        await _opponent.Skills.Gather(opponent.Skills, [.. cards[false]]);
        await _player.Skills.Gather(player.Skills, [.. cards[true]]);
        await ExplainGathering(model, cards[true].FirstOrDefault());
        await this.Stand(PreviewCompleteWait);
    }

    async Task ShowScreen(AttackScreenModel model)
    {
        await _transitionScreen.Cover();
        // Switched on only while the curtain covers the screen, so that the change is not seen.
        _arena.Active = true;
        this.PostSound(AudioIds.EVENTS.UI_MTCH_CONTEST_CARDWHOOSHIN);
        await Task.WhenAll(_transitionScreen.Uncover(), _animation.PlayThrough(ShowAnim, CardsStand, ShowSeconds));
        await ExplainDuel(model);
        this.PostSound(model.IsAtGoal ? AudioIds.EVENTS.CWD_ATTACKFINAL_START : AudioIds.EVENTS.CWD_CONTEST_START);
    }

    async Task HideScreen()
    {
        await _transitionScreen.Cover();
        _root.Active = false;
        await _transitionScreen.Uncover();
    }

    /// <summary>
    /// Announces the ability, and if a goalkeeper begins to help in this state, plays his entrance
    /// around the announcement.
    /// </summary>
    Task AnimateAbilityBanner(AttackScreenModel model, TeamAttack player, TeamAttack opponent)
    {
        // Handed over as a function, so that the banner starts only after the goalkeeper has
        // arrived.
        Task Announce() => this.Finish(_abilityBanner.TransitionToModel(model.AbilityBannerModel));

        if (model is not { ShotblockerCard: { } goalkeeper, PlayerShotblocking: { } isPlayers })
            return Announce();
        var (view, side) = isPlayers ? (_player, player) : (_opponent, opponent);
        // A goalkeeper who is in the duel himself gets no second card, and null makes the boost
        // arrive without one.
        var helper = goalkeeper.CardIndex == side.Card.CardModel.CardIndex ? null : goalkeeper;
        // One without a place on the pitch comes in from the edge like a flipped card.
        return view.FlippedCards.AnimateShotblocker(helper, !model.ShotblockerInPlay, side.ShotblockerBoost, Announce);
    }

    async Task ShowResult(AttackScreenModel model)
    {
        // The hints come before the sounds and the ribbon, while the totals can still be looked at
        // without them.
        await ExplainResult(model);
        var (brass, crowd) = model.PlayerWon switch
        {
            true when model.AttackIsGoal => (AudioIds.EVENTS.UI_ATTACKFINAL_GOAL, AudioIds.EVENTS.CWD_ATTACK_GOAL),
            true => (AudioIds.EVENTS.UI_ATTACKFINAL_WIN, AudioIds.EVENTS.CWD_ATTACK_WIN),
            false => (AudioIds.EVENTS.UI_ATTACKFINAL_LOSE, AudioIds.EVENTS.CWD_ATTACK_LOSE),
            null => ((SoundId)"UI_ATTACKFINAL_DRAW", (SoundId)AudioIds.EVENTS.CWD_ATTACK_DRAW),
        };
        this.PostSound(brass);
        this.PostSound(crowd);
        this.PostSound(AudioIds.EVENTS.UI_MTCH_CONTEST_RESULTWHOOSH);
        _winnerLayout.Object.Active = true;
        await _animation.PlayThrough(WinnerAnim, WinnerStands, WinnerSeconds);
    }

    void ShowOutcome(float share)
    {
        _player.Card.ShowOutcome(_playerWon, share);
        // For a draw the negation of null is null again, so both cards stay as they are. Otherwise
        // one side gets true and the other false.
        _opponent.Card.ShowOutcome(!_playerWon, share);
        // The rays grow for the player's win only, and a share of 0 switches them off.
        _winnerVfx.Scaled(share).Active = _playerWon == true && share > 0;
    }

    void BothSides(Action<DuelSide> change)
    {
        change(_player);
        change(_opponent);
    }
}
