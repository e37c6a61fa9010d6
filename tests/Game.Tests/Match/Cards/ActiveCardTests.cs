/*
 * Checks what cards show in a match: the exhaustion badge, ability signs, the detail view and the
 * buttons of abilities. Card changes one character in the state of a played duel and builds a new
 * model from it, which OnPitch or Open then puts on a stage where time is stepped by hand. The
 * state lives as long as the test, so a change stays until something writes over it. The tests
 * read texts, count signs and sounds, or click and count the callbacks.
 */
using Fieldmark.Backend.Match;
using Fieldmark.Backend.World;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Match.Cards;
using Fieldmark.Game.Tests.Match.Duel;
using Fieldmark.Game.Tests.Ui;
using Newtonsoft.Json;
using Xunit;

namespace Fieldmark.Game.Tests.Match.Cards;

public class ActiveCardTests
{
    readonly GameState _state = PlayedMatch.Duels().First().Game.State;

    [Fact]
    public void A_card_that_is_exhausted_again_while_its_badge_leaves_keeps_the_badge()
    {
        using var stage = new MomentStage<OnPitch>();
        // The badge with 17 gets only 0.3 seconds to leave before 18 comes, so the new number
        // arrives while the old badge is still on its way out.
        foreach (var (exhaustion, seconds) in new[] { (17, 1), (0, 0.3), (18, 1) })
        {
            stage.View.Show(Card(card => card.Exhaustion = exhaustion));
            stage.Step(seconds);
        }
        Assert.Contains("18", stage.Texts);

        stage.View.Show(Card(card => card.Exhaustion = 0));
        stage.Step(1);
        Assert.DoesNotContain("18", stage.Texts);
    }

    [Fact]
    public void An_ability_is_heard_once_when_it_begins_to_work_and_leaves_when_it_is_lost()
    {
        using var stage = new MomentStage<OnPitch>();
        int Signs() => stage.View.Object.FindAll<AbilityIconViewModel>().Count(sign => sign.IsLive);
        // Ready comes first and Active twice. Only the step from Ready to Active may be heard;
        // showing Active again is no new beginning.
        foreach (var activity in new[] { AbilityActiveType.Ready, AbilityActiveType.Active, AbilityActiveType.Active })
            stage.View.Show(Card(card => card.Abilities = new() { ["id"] = new() { Type = AbilityType.Support, ActiveType = activity } }));
        stage.Step(0.5);
        Assert.Single(stage.Heard);

        stage.View.Show(Card(card => card.Abilities = []));
        stage.Step(0.1);
        // After 0.1 seconds the lost ability's sign is still leaving and counts as live; 0.6
        // seconds after the loss it has to be gone.
        Assert.Equal(1, Signs());
        stage.Step(0.5);
        Assert.Equal(0, Signs());
    }

    /// <summary>One that the client doesn't know shows a question mark.</summary>
    [Fact]
    public void Every_ability_has_its_sign()
    {
        // To be fast is no ability in a match.
        var names = Enum.GetValues<CardAbilityKind>().Except([CardAbilityKind.Fast]).Select(MatchDocument.Text);
        var signs = AbilityIconDefinition.AbilityTypeToAbilityIconDefinitionMapping;
        // The name is put in quotes to make it a JSON string and read the way the client reads it,
        // so a kind that the client can't name ends at the question mark and fails here.
        Assert.All(names, name =>
            Assert.NotEqual("question", signs.GetDataForId(JsonConvert.DeserializeObject<AbilityType>($"\"{name}\"")).Icon));
    }

    /// <summary>
    /// The ability costs 2, so an energy of 1 gives "Not enough energy" in the second row. In the
    /// third it is just as low, but the ability has been used, and that is what the texts say. The
    /// last value is how often the clicks may activate it.
    /// </summary>
    [Theory]
    [InlineData(5, false, true, "Ready", "Activate for 2", 1)]
    [InlineData(1, false, false, "Not enough energy", "Activate for 2", 0)]
    [InlineData(1, true, false, "Inactive", "Already used", 0)]
    public void The_detail_says_whether_an_ability_can_be_used(int energy, bool used, bool allowed, string status, string button, int uses)
    {
        var activity = used ? AbilityActiveType.Inactive : AbilityActiveType.Ready;
        var ability = new AbilityState { Type = AbilityType.Activate, Cost = 2, Used = used, ActiveType = activity };
        var card = Card(card => card.Abilities = new() { ["id"] = ability });
        // This is set on the finished model, so it has to come after Card, which builds a new one
        // at every call.
        card.Abilities["id"].CanActivate = allowed;
        var (model, activated, closed) = (new DetailCardModel(card, energy), 0, 0);
        (model.AbilityKeyActivateModel.Activate, model.CloseClicked) = (() => activated++, () => closed++);
        using var stage = Open(model);

        Assert.Subset(stage.Texts.ToHashSet(), new HashSet<string> { status, button });
        // These two clicks together must activate the ability as often as the row says and must
        // not close the detail. The third, near the left edge, closes it.
        stage.Click(540, 1620);
        stage.Click(540, 1400);
        Assert.Equal((uses, 0), (activated, closed));
        stage.Click(60, 600);
        Assert.Equal(1, closed);
    }

    [Fact]
    public void Only_abilities_that_are_paid_for_have_a_button_and_it_works_while_they_can_be_used()
    {
        // The index comes from the model but is used on the state's first team, so the player's
        // team has to be that one and CardIndex has to be the place in its list.
        var onPitch = PlayedMatch.Game(_state, null, 0).PlayerTeam.Cards.First(card => card.Position != null).CardIndex;
        _state.Teams[0].Cards[onPitch].Abilities = new()
        {
            ["ready"] = new() { Type = AbilityType.Activate, Cost = 2 },
            ["spent"] = new() { Type = AbilityType.Activate, Used = true },
            ["passive"] = new() { Type = AbilityType.Support },
        };
        var card = PlayedMatch.Game(_state, null, 0).PlayerTeam.Cards[onPitch];
        card.Abilities["ready"].CanActivate = true;
        var (model, activated) = (new AbilityButtonContainerModel(card), new List<string>());
        foreach (var ability in model.Models!)
            ability.Activate = () => activated.Add(ability.Id);
        using var runtime = SpeakingRuntime.Start(new RecordingLogger());
        var list = new SceneObject("Abilities");
        runtime.Scenes.Load(
            "test", list.With(new AbilityButtonContainerViewModel { Template = static () => new() }).Object);
        list.Get<AbilityButtonContainerViewModel>()!.Model = model;
        runtime.Step(0.1);

        Assert.Equal(["Activate for 2", "Already used"], list.FindAll<Label>().Select(label => label.Text));
        // Both buttons are clicked, the spent one too, and only "ready" may reach its callback.
        // The passive ability has no button, hence two labels for three abilities.
        foreach (var button in list.FindAll<Button>())
            button.Click();
        Assert.Equal(["ready"], activated);
    }

    [Fact]
    public void Extra_flips_have_a_key_of_their_own()
    {
        // Without abilities the key for the flips is the only one, as Assert.Single demands. The
        // pair 3 and 1 is shown as 2 extra flips.
        var model = new DetailCardModel(Card(card => (card.Abilities, card.SkillFlips) = ([], new(3, 1))), 0);
        using var stage = Open(model);
        model.Select(Assert.Single(model.AbilityKeyIconContainerModel.Models!));
        stage.View.Model = model;
        stage.Step(0.1);
        Assert.Contains("2 extra flips", stage.Texts);
    }

    [Fact]
    public void Only_the_players_own_cards_on_the_pitch_have_ability_buttons()
    {
        var game = PlayedMatch.Game(_state, null, 0);
        foreach (var card in _state.Teams.SelectMany(team => team.Cards))
            card.Abilities = new() { ["paid"] = new() { Type = AbilityType.Activate }, ["free"] = new() { Type = AbilityType.Support } };

        var buttons = PlayedMatch.Game(_state, null, 0).Teams.SelectMany(team => team.Cards)
            .SelectMany(card => new AbilityButtonContainerModel(card).Models!.Select(button => button.Id));

        // One "paid" is expected for each of the player's cards with a position. The opponent's
        // cards, those not on the pitch and the "free" abilities must add nothing.
        Assert.Equal(game.PlayerTeam.Cards.Where(card => card.Position != null).Select(_ => "paid"), buttons);
    }

    static MomentStage<DetailCardViewModel> Open(DetailCardModel model)
    {
        var stage = new MomentStage<DetailCardViewModel>();
        (stage.View.Object.Active, stage.View.Model) = (true, model);
        stage.Step(0.5);
        return stage;
    }

    /// <summary>
    /// The flips are set back before the change runs, so a change may set its own and the next call
    /// doesn't inherit them. The model is built last and shows both.
    /// </summary>
    CharacterModel Card(Action<CharacterState> change)
    {
        _state.Teams[0].Cards[1].SkillFlips = new(1, 1);
        change(_state.Teams[0].Cards[1]);
        return PlayedMatch.Game(_state, null, 0).PlayerTeam.Cards[1];
    }

    sealed class OnPitch : Component
    {
        readonly ActiveCardViewModel _face = ActiveCardFace.OnPitch();

        public OnPitch() => this.Children(_face);

        public void Show(CharacterModel card) => _face.Model = new(card, ActiveCardModel.ViewMode.Pitch);
    }
}
