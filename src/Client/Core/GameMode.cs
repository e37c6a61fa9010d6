namespace Fieldmark.Client.Core;

/// <summary>The mode of a search or of a running match. Its numbers stand in saved files.</summary>
public enum GameMode
{
    Academy = 0,
    Training = 1,
    Friendly = 2,
    Competitive = 3,
    Invalid = 4,
}
