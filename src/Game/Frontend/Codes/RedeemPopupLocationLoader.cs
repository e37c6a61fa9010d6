using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;

namespace Fieldmark.Game.Frontend.Codes;

/// <summary>Redeems the code that the player typed, and leads home to what it gives.</summary>
public sealed class RedeemPopupLocationLoader : BaseScreenLocationLoader<RedeemPopupViewModel, RedeemPopupModel>
{
    /// <summary>For failures that have no code of their own: the table's last words fit them.</summary>
    const string UnknownError = "unknown";

    readonly ReactiveProperty<RedeemPopupModel> _state = new(new(""));
    readonly SerialDisposable _communicating = new();
    ICodesService _codes = null!;
    string _currentCode = "";

    void Initialise(ICodesService codes) => _codes = codes;

    protected override Task<IObservable<RedeemPopupModel>?> CreateModel(Parameters? parameters) =>
        AtOnce(_state.Select(state => state with { OnRedeemButtonClicked = Redeem, OnCodeEditSubmitted = Submit }));

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _communicating.Dispose();
    }

    void Submit(string code)
    {
        _currentCode = code;
        _state.Value = _state.Value with { ErrorCode = "" };
    }

    void Redeem()
    {
        // A second attempt at the same code would be told that it is used, and hide that the first one worked.
        if (_state.Value.IsBusy)
            return;
        _state.Value = new("", IsBusy: true);
        _communicating.Disposable = _codes.RedeemCode(_currentCode).Subscribe(
            _ =>
            {
                _state.Value = new("");
                NavigationService.PushState("/frontend");
            },
            failure => _state.Value = new(ErrorDisplay.FromException(failure).Code ?? UnknownError));
    }
}
