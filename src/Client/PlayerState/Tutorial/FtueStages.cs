namespace Fieldmark.Client.PlayerState.Tutorial;

/// <summary>Stages of the tutorial that other areas ask for or complete.</summary>
public static class FtueStages
{
    public const string
        AcademyCompleted = "AcademyCompleted",
        FirstChallengeComplete = "FirstChallengeComplete",
        StarterPackPopup = "StarterPackPopup",
        UnlockedCompetitiveMatches = "UnlockedCompetitiveMatches",
        UnlockedNameChangePopup = "UnlockedNameChangePopup",
        UnlockedStorePopup = "UnlockedStorePopup";
}
