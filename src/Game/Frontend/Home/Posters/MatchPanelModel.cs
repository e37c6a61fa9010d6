namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>What can be done on the poster of a mode.</summary>
public abstract record MatchPanelModel
{
    public Action? OnMatchButtonClicked { get; init; }

    public Action? OnInfoButtonClicked { get; init; }
}

/// <inheritdoc/>
public sealed record TrainingMatchPanelModel : MatchPanelModel;

/// <inheritdoc/>
public sealed record FriendlyMatchPanelModel : MatchPanelModel;
