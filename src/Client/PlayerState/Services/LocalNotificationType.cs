namespace Fieldmark.Client.PlayerState.Services;

/// <summary>What the game reminds the player of. There is one notification of each kind at most.</summary>
public enum LocalNotificationType
{
    Test = 0,
    FreePack = 1,
    CompetitionLastDay = 2,
    CompetitionNew = 3,
    SeasonPassLastDay = 4,
    SeasonPassNew = 5,
    AppUnopened = 6,
}
