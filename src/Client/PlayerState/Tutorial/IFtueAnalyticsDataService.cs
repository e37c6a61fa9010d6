using System.Reactive;

namespace Fieldmark.Client.PlayerState.Tutorial;

/// <summary>Reports what new players look at for the first time, and numbers the steps of their first matches.</summary>
public interface IFtueAnalyticsDataService
{
    /// <summary>The record now and after every change. Says nothing before it has been loaded.</summary>
    IObservable<FtueAnalyticsData> OnChanged { get; }

    bool ViewedAcademyMatchInfo { get; set; }

    bool ViewedTrainingMatchInfo { get; set; }

    bool ViewedFriendlyMatchInfo { get; set; }

    bool ViewedCompetitiveMatchInfo { get; set; }

    bool ViewedChallenges { get; set; }

    bool ViewedSeasonPass { get; set; }

    bool ViewedConfirmName { get; set; }

    bool ViewedCustomisation { get; set; }

    bool ViewedCardInventory { get; set; }

    bool ViewedCardPrinting { get; set; }

    bool ViewedCardRelease { get; set; }

    bool ViewedCardTransfers { get; set; }

    bool ViewedDecks { get; set; }

    bool ViewedStore { get; set; }

    bool ViewedMarket { get; set; }

    bool ViewedBuying { get; set; }

    bool ViewedSelling { get; set; }

    bool ViewedFirstFtueStarterPackCards { get; set; }

    bool ViewedSecondFtueStarterPackCards { get; set; }

    /// <summary>The stage of the academy that is played. Setting it begins all counts anew.</summary>
    string FtueId { get; set; }

    /// <summary>Which of the academy's matches that is, from 1; 0 for any other.</summary>
    int FtueIndex { get; }

    int FtueEndTurnNumber { get; set; }

    /// <summary>What the next end of a turn is reported as.</summary>
    string FtueEndTurn { get; }

    int FtuePassBallNumber { get; set; }

    /// <summary>What the next pass is reported as.</summary>
    string FtuePassBall { get; }

    int FtuePlaceCardNumber { get; set; }

    /// <summary>The next placed card as a word; empty after the fifth.</summary>
    string FtuePlaceCardId { get; }

    IObservable<Unit> Load();

    IObservable<Unit> Save();

    IObservable<Unit> DeleteFtueAnalyticsData();
}
