namespace Fieldmark.Game.Tests.Match.Flow;

/// <summary>What a player can do in a match.</summary>
enum Move
{
    Place,
    PlaceGoalkeeper,
    Boost,
    MoveCard,
    Pass,
    Activate,
    Discard,
    SkipDiscard,
    PickOnPitch,
    PickFromSelection,
    EndTurn,
}
