namespace Fieldmark.Client.Core;

/// <summary>What a match is played for: chooses deck, season and rules. Its names stand in saved files.</summary>
public enum MatchType
{
    Academy = 0,
    Training = 1,
    Friendly = 2,
    Competitive = 3,
    Invalid = 4,
}
