using System.Reactive;

namespace Fieldmark.Game.Frontend.Codes;

/// <summary>Promotional codes, which hold a gift.</summary>
public interface ICodesService
{
    /// <summary>Whether this version of the game may take codes.</summary>
    IObservable<bool> IsAvailable { get; }

    /// <summary>Sends the code as it was typed. What it gives arrives as any other reward does.</summary>
    IObservable<Unit> RedeemCode(string codeId);
}
