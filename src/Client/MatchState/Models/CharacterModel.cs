using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.MatchState.Models;

/// <summary>One card, with what may be done with it. What is "valid" holds whatever the player is doing; what "can" be done, now.</summary>
public sealed class CharacterModel(
    TeamModel team, int cardIndex, bool isPlayer, CharacterState state, CharacterState? lastState, CharacterData data, CardData? cardData)
{
    public TeamModel Team { get; } = team;

    public int CardIndex { get; } = cardIndex;

    /// <summary>The card belongs to the player of this client.</summary>
    public bool IsPlayer { get; } = isPlayer;

    public CharacterState State { get; } = state;

    public CharacterState? LastState { get; } = lastState;

    public CharacterData Data { get; } = data;

    /// <summary>Null for a card that this client doesn't know.</summary>
    public CardData? CardData { get; } = cardData;

    /// <summary>Null for a card that is not on the pitch.</summary>
    public FieldPosition? Position { get; internal set; }

    /// <summary>Where the card would go if the move in progress were made.</summary>
    public FieldPosition? PreviewPosition { get; internal set; }

    public Dictionary<string, AbilityModel> Abilities { get; } =
        state.Abilities.ToDictionary(static ability => ability.Key, static ability => new AbilityModel(ability.Key, ability.Value));

    public bool CanPlace { get; internal set; }

    public bool CanPlaceGoalkeeper { get; internal set; }

    public bool Placing { get; internal set; }

    public bool CanDiscard { get; internal set; }

    public bool Discarding { get; internal set; }

    /// <summary>This card of the hand can boost another one.</summary>
    public bool CanSkillBoost { get; internal set; }

    public bool CanMove { get; internal set; }

    public bool Moving { get; internal set; }

    /// <summary>It would have to leave for the card that is being placed.</summary>
    public bool Removing { get; internal set; }

    public bool ValidSkillBoost { get; internal set; }

    public bool CanBeSkillBoosted { get; internal set; }

    public bool SkillBoosting { get; internal set; }

    public bool ValidReceiver { get; internal set; }

    public bool CanReceive { get; internal set; }

    public bool Receiving { get; internal set; }

    public bool ValidReplace { get; internal set; }

    public bool CanBeSelected { get; internal set; }

    public bool IsSelected { get; internal set; }
}

/// <summary>One ability of a card.</summary>
public sealed class AbilityModel(string id, AbilityState state)
{
    public string Id { get; } = id;

    public AbilityState State { get; } = state;

    /// <summary>More attack for a card of one's own. Its type is that of a stun as well, and only the id tells them apart.</summary>
    public bool IsSurge { get; } = state.Type == AbilityType.Activate && id.EndsWith("_BOOST", StringComparison.Ordinal);

    public bool CanActivate { get; internal set; }
}
