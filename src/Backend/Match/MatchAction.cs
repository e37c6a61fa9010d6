namespace Fieldmark.Backend.Match;

/// <summary>What a player does. Cards and slots may name anything; the rules decide what is legal.</summary>
public abstract record MatchAction;

public sealed record PlaceCard(int Card, int Slot) : MatchAction;
public sealed record PlaceGoalkeeper(int Card) : MatchAction;
public sealed record MoveCard(int Card, int Slot) : MatchAction;
public sealed record PassBall(int Target) : MatchAction;
public sealed record BoostSkill(int Target, int Duplicate) : MatchAction;
public sealed record ActivateAbility(int Card, string AbilityId) : MatchAction;
public sealed record Yield : MatchAction;

/// <summary>Card -1 declines an optional discard.</summary>
public sealed record DiscardCard(int Card) : MatchAction;

public sealed record PickCards(RequestKind Kind, CardReference[] Cards) : MatchAction;
public sealed record Concede : MatchAction;
