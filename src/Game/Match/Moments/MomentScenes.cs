/*
 * Builds test scenes that take a state from the recorded match, or alter a copy of one, and hand
 * it to the moment's view. Moments with a transition go through Rehearse, which sets up a replayed
 * pitch once and lets a Rehearsal component run the transition over it in a loop. The still ones
 * only assign a Model. After supplies the altered states and pairs each with the state before it,
 * because the screen models find their moment by comparing the two.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Match.Duel;
using Fieldmark.Game.Match.Recorded;

namespace Fieldmark.Game.Match.Moments;

/// <summary>The big moments of the recorded match, each by itself over the pitch.</summary>
static class MomentScenes
{
    [TestScene("duel")]
    static SceneObject Duel()
    {
        // A throwaway AttackScreenModel is built for each game tried, so the pick follows the
        // screen's own rule for a won duel.
        var (game, duel) = (RecordedMatch.First(static game => new AttackScreenModel(game).PlayerWon == true), new AttackScreenViewModel());
        var pitch = new PitchReplay().Show(game);
        return Rehearse(pitch, duel, async () =>
        {
            await duel.TransitionToModel(new(game) { PitchCards = pitch.Pitch.Cards.GetCards });
            // Each round ends on the model of game 0, so the next round's duel starts from there
            // and not from the duel just finished.
            await duel.TransitionToModel(new(RecordedMatch.Game(0)));
        });
    }

    [TestScene("duel-result")]
    static SceneObject DuelResult() =>
        new AttackScreenViewModel { Model = new(RecordedMatch.First(static game => new AttackScreenModel(game).PlayerWon == true)) };

    [TestScene("possession-flip")]
    static SceneObject PossessionFlip() => Rehearse(
        new PossessionFlipScreenViewModel(),
        RecordedMatch.First(static game => game.State.PossessionFlip != null),
        static game => new PossessionFlipScreenModel(game));

    [TestScene("goal")]
    static SceneObject Goal() => Rehearse(
        new GoalScreenViewModel(),
        RecordedMatch.First(static game => new GoalScreenModel(game).GoalScored),
        static game => new GoalScreenModel(game));

    /// <summary>
    /// StrikeScreenModel reports a strike only when the count is above the last state's, so this
    /// needs team 1 to have fewer than two strikes before the change.
    /// </summary>
    [TestScene("strike")]
    static SceneObject Strike() => Rehearse(
        new StrikeScreenViewModel(),
        After(static state => state.Teams[1].Strikes = 2),
        static game => new StrikeScreenModel(game));

    [TestScene("conceded")]
    static SceneObject Conceded() => Rehearse(
        new ConcededScreenViewModel(),
        After(static state => state.TeamConceded = new("given-up", 1)),
        static game => new ConcededScreenModel(game));

    [TestScene("match-end")]
    static SceneObject End() => new MatchEndScreenViewModel
    {
        Model = new(After(static state =>
        {
            (state.Teams[0].Goals, state.Teams[1].Goals, state.Teams[1].Strikes) = (2, 1, 3);
            state.EndState = new() { WinningTeam = 0, Conceded = true };
        })),
    };

    [TestScene("card-detail")]
    static SceneObject CardDetail()
    {
        var game = After(static state =>
        {
            var card = state.Teams[0].Cards
                .First(static card => card.Abilities.Values.Any(static ability => ability.Type == AbilityType.Activate));
            // The ability goes in under the card's first existing key and replaces all its others,
            // so the card ends up with exactly one, ready to activate.
            var ability = new AbilityState { Type = AbilityType.Activate, Cost = 2, ActiveType = AbilityActiveType.Ready };
            (card.Abilities, card.SkillFlips) = (new() { [card.Abilities.Keys.First()] = ability }, new(2, 1));
        });
        // The change was made to the state, so the matching card model is looked up again by the
        // marks left there: a flip value of 2 and at least one ability.
        var card = game.PlayerTeam.Cards.First(static card => card.State.SkillFlips.Value == 2 && card.Abilities.Count > 0);
        var (model, detail) = (new DetailCardModel(card, 5) { CloseClicked = static () => { } }, new DetailCardViewModel());
        foreach (var key in model.AbilityKeyIconContainerModel.Models!)
            key.OnSelected = () =>
            {
                model.Select(key);
                // Select changes the same model object, and assigning it again hands the new
                // selection to the view.
                detail.Model = model;
            };
        (detail.Model, detail.Object.Active) = (model, true);
        return new PitchReplay().Show(game).Children(detail);
    }

    /// <summary>Something that the recorded match doesn't have, just before its first duel.</summary>
    static GameModel After(Action<GameState> change)
    {
        // The first game with a duel must have a game before it, or LastState is null here.
        var before = RecordedMatch.First(static game => game.State.Attack != null).LastState!;
        // Changing a copy keeps the earlier state as it was. Without it both states would be one
        // object and no model could see a difference.
        var state = before.Clone();
        change(state);
        return RecordedMatch.Game(state, before);
    }

    /// <summary>
    /// The pitch and view are made once, but the model is built anew for each round.
    /// </summary>
    static SceneObject Rehearse<TView, TModel>(TView view, GameModel game, Func<GameModel, TModel> model)
        where TView : Component, IAnimatedViewModel<TModel> =>
        Rehearse(new PitchReplay().Show(game), view, () => view.TransitionToModel(model(game)));

    static SceneObject Rehearse(PitchReplay pitch, SceneObject view, Func<Task> play) => new Rehearsal(play).Children(pitch, view);

    /// <summary>Plays a moment again and again.</summary>
    sealed class Rehearsal(Func<Task> play) : Component
    {
        protected override void Start() => Repeat().RunOn();

        async Task Repeat()
        {
            while (true)
            {
                await play();
                // A transition with nothing to show returns at once, and then this wait is what
                // keeps the loop from spinning without giving up control.
                await this.Wait(1);
            }
        }
    }
}
