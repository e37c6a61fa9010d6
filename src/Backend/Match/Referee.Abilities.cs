using Fieldmark.Backend.World;
using static Fieldmark.Backend.Match.DocumentObject;

namespace Fieldmark.Backend.Match;

// Abilities that take effect at a moment. What a card does merely by standing on the pitch is in CardValues.
sealed partial class Referee
{
    const int ActivatedAttack = 3;
    const int FirstTouchAttack = 2;
    const int DeployChoice = 3;

    /// <summary>Lets those abilities of a card wait that the moment sets off and that have not been used.</summary>
    void Trigger(int team, int card, params ReadOnlySpan<CardAbilityKind> kinds)
    {
        var abilities = match.Card(team, card).Abilities;
        for (var i = 0; i < abilities.Length; i++)
            if (kinds.Contains(abilities[i].Kind) && (match.Teams[team].Cards[card].Used & 1 << i) == 0)
                match.Triggers.Add(new(card, i));
    }

    /// <summary>Uses an ability. One that leaves a choice to the player opens a request and shows itself with it.</summary>
    void Fire(int team, Trigger source)
    {
        var side = match.Teams[team];
        var ability = match.Card(team, source.Card).Abilities[source.Ability];
        // That is seen by itself, before the ribbon.
        FillDeck(side, ability.Kind switch { CardAbilityKind.Deploy => DeployChoice, CardAbilityKind.Playmaker => 1, _ => 0 });
        side.Cards[source.Card].Used |= 1 << source.Ability;
        ShowAbility(new(team, source.Card, ability));
        switch (ability.Kind)
        {
            case CardAbilityKind.Stun:
                AskForCards(RequestKind.PickActiveCards, OnPitch(1 - team), optional: false);
                break;
            case CardAbilityKind.Boost:
                AskForCards(RequestKind.PickActiveCards, OnPitch(team), optional: false);
                break;
            case CardAbilityKind.Deploy:
                // In rising order, so that the choice does not tell the order of the deck.
                AskForCards(RequestKind.PickCardsFromSelection,
                    [.. side.Deck.TakeLast(DeployChoice).Order().Select(card => new CardReference(team, card))], optional: true);
                break;
            case CardAbilityKind.Playmaker when Discardable(team) is { Length: > 0 } cards:
                AskForCards(RequestKind.DiscardCard, cards, optional: true);
                break;
            case CardAbilityKind.Playmaker:
                Draw(side);
                break;
            case CardAbilityKind.Revitalizer:
                foreach (var (_, card) in OnPitch(team))
                    side.Cards[card] = side.Cards[card] with { Exhaustion = 0, Stunned = false };
                break;
            case CardAbilityKind.FirstTouch:
                side.Cards[source.Card].ExtraAttack += FirstTouchAttack;
                break;
            case CardAbilityKind.TikiTaka:
                match.Teams[1 - team].Energy = Math.Max(0, match.Teams[1 - team].Energy - 1);
                break;
        }

        void AskForCards(RequestKind kind, CardReference[] cards, bool optional)
        {
            match.Request = NewRequest(team, kind) with { Cards = cards, Optional = optional, Source = source };
            if (IsTeaching)
                Teach();
            else
                Publish(Seconds.Banner);
        }
    }

    /// <summary>Every use of an ability comes by here and counts, whether or not it has a ribbon.</summary>
    void ShowAbility(AbilityEvent used)
    {
        match.Teams[used.Team].Feats[(int)Feat.AbilityUsed]++;
        Show("activeAbility",
            ("uid", NextId()),
            ("team", Number(used.Team)),
            ("character", Number(used.Card)),
            ("abilityId", MatchDocument.Text(used.Ability.Kind)),
            ("localStateId", used.Ability.Id),
            ("abilityType", MatchDocument.Text(used.Ability.Kind)),
            ("payload", used.Ability.Kind == CardAbilityKind.Shotblocker ? new DocumentObject(("boost", Number(1))) : new()),
            ("showBanner", Bool(HasEffect(used.Team, used.Ability.Kind))));
    }

    /// <summary>Called before the ability takes effect: one that will change nothing isn't announced.</summary>
    bool HasEffect(int team, CardAbilityKind kind)
    {
        var (own, other) = (match.Teams[team], match.Teams[1 - team]);
        return kind switch
        {
            CardAbilityKind.Revitalizer => OnPitch(team).Any(resting => own.Cards[resting.Card].Exhaustion > 0),
            CardAbilityKind.TikiTaka => other.Energy > 0,
            CardAbilityKind.Champion => own.Energy < MatchRules.MostEnergy || other.Energy > 0,
            _ => true,
        };
    }

    CardReference[] OnPitch(int team) =>
        [.. match.Teams[team].Slots.Where(card => card >= 0).Select(card => new CardReference(team, card))];

    /// <summary>Gives the picked cards to the ability that asked for them.</summary>
    void TakePicked(Request request, CardReference[] picked)
    {
        var side = match.Teams[request.Team];
        var (source, index) = request.Source!.Value;
        switch (match.Card(request.Team, source).Abilities[index].Kind)
        {
            case CardAbilityKind.Stun:
                foreach (var (team, card) in picked)
                {
                    ref var stunned = ref match.Teams[team].Cards[card];
                    stunned = stunned with { Exhaustion = LongestRest, Stunned = true };
                }
                break;
            case CardAbilityKind.Boost:
                foreach (var (_, card) in picked)
                    side.Cards[card].ExtraAttack += ActivatedAttack;
                break;
            case CardAbilityKind.Deploy:
                foreach (var (_, card) in picked)
                {
                    side.Deck.Remove(card);
                    side.AddToHand(card);
                }
                match.Shuffle(side.Deck);
                break;
            case CardAbilityKind.Playmaker:
                foreach (var (_, card) in picked)
                    Discard(side, card);
                Draw(side);
                break;
        }
    }
}
