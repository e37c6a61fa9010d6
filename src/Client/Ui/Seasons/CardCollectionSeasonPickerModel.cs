using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Client.Ui.Seasons;

/// <summary>The season whose cards a screen lists, and the way to its neighbours.</summary>
public sealed record CardCollectionSeasonPickerModel(SeasonButtonModel SeasonButtonModel, bool HasPreviousSeason, bool HasNextSeason)
{
    /// <summary>What is played with this season counts for no challenge.</summary>
    public bool ShowChallengeWarning { get; init; }

    /// <summary>With -1 for the season before, 1 for the one after.</summary>
    public Action<int>? OnSeasonChangePressed { get; init; }

    /// <summary>Shows the season of this number, and lets the arrows lead to the nearest others.</summary>
    /// <param name="openInfo">None when there is nothing to read about seasons.</param>
    public static CardCollectionSeasonPickerModel Among(
        IReadOnlyList<Season> seasons, int number, Action<Season> choose, Action<Season>? openInfo = null)
    {
        if (seasons.FirstOrDefault(season => season.SeasonNumber == number) is not { } current)
            return new(new SeasonButtonModel(""), false, false);
        var previous = seasons.Where(season => season.SeasonNumber < number).MaxBy(season => season.SeasonNumber);
        var next = seasons.Where(season => season.SeasonNumber > number).MinBy(season => season.SeasonNumber);
        var button = new SeasonButtonModel(current, openInfo != null) { OnPressed = () => openInfo?.Invoke(current) };
        return new(button, previous != null, next != null)
        {
            OnSeasonChangePressed = direction =>
            {
                if ((direction > 0 ? next : previous) is { } target)
                    choose(target);
            },
        };
    }
}
