using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>The season pass as its banner shows it.</summary>
public sealed record SeasonPassInfoModel(string Name, string ImageAssetID, int Points, TimeRemainingModel? TimeRemainingModel)
{
    public SeasonPassInfoModel(ChallengeEventData pass)
        : this(pass.DisplayName, pass.DisplayImage, pass.CurrentXp, Countdown.Until(pass.Schedule?.EndTime))
    {
    }

    public CtaModel CtaModel { get; init; } = new();

    /// <summary>The pass can be bought.</summary>
    public bool ShowButton { get; init; }

    public Action? OnButtonPressed { get; init; }
}
