using System.Reactive;

namespace Fieldmark.Client.Network.Api;

/// <summary>Codes that hold a gift.</summary>
public interface ICodesApi
{
    IObservable<Unit> RedeemCode(string codeId);
}
