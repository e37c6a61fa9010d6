namespace Fieldmark.Game.Frontend.Codes;

/// <summary>What became of the last code.</summary>
/// <param name="ErrorCode">Why it was refused; empty when there is nothing to say.</param>
/// <param name="IsBusy">The backend is looking at it.</param>
public sealed record RedeemPopupModel(string ErrorCode, bool IsBusy = false)
{
    public Action? OnRedeemButtonClicked { get; init; }

    public Action<string>? OnCodeEditSubmitted { get; init; }
}
