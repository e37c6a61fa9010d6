using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Fieldmark.Client.PlayerState.Tutorial;

/// <summary>
/// What the player has looked at, and how far the tutorial match has come. Its members, in this order, are those of "savedataftue.sav".
/// </summary>
[JsonObject(NamingStrategyType = typeof(CamelCaseNamingStrategy))]
public sealed record FtueAnalyticsData
{
    /// <summary>Nobody asks for it any more; files have it.</summary>
    public bool ViewStarterPackRewards { get; init; }

    public bool ViewedAcademyMatchInfo { get; init; }

    public bool ViewedTrainingMatchInfo { get; init; }

    public bool ViewedFriendlyMatchInfo { get; init; }

    public bool ViewedCompetitiveMatchInfo { get; init; }

    public bool ViewedChallenges { get; init; }

    public bool ViewedSeasonPass { get; init; }

    public bool ViewedCustomisation { get; init; }

    public bool ViewedConfirmName { get; init; }

    public bool ViewedCardInventory { get; init; }

    public bool ViewedCardPrinting { get; init; }

    public bool ViewedCardRelease { get; init; }

    public bool ViewedCardTransfers { get; init; }

    public bool ViewedDecks { get; init; }

    public bool ViewedStore { get; init; }

    public bool ViewedMarket { get; init; }

    public bool ViewedBuying { get; init; }

    public bool ViewedSelling { get; init; }

    public bool ViewedFirstFtueStarterPackCards { get; init; }

    public bool ViewedSecondFtueStarterPackCards { get; init; }

    /// <summary>The stage of the academy that was chosen last.</summary>
    public string FtueId { get; init; } = "";

    public int FtueEndTurnNumber { get; init; } = 1;

    public int FtuePassBallNumber { get; init; } = 1;

    public int FtuePlaceCardNumber { get; init; } = 1;
}
