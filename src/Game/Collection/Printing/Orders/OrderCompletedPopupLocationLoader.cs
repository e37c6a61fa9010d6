/*
 * Reads the outcome from the navigation parameters, adds whether checkout runs in the sandbox, and
 * shows the popup with that one model, which does not change afterwards.
 */
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Platform.Checkout;

namespace Fieldmark.Game.Collection.Printing.Orders;

/// <summary>Shows the end of an order, as "Success" says.</summary>
public sealed class OrderCompletedPopupLocationLoader : BaseScreenLocationLoader<OrderCompletedPopupViewModel, OrderCompletedPopupModel>
{
    IPayPalService _checkout = null!;

    public static SceneObject Build() =>
        new OrderCompletedPopupLocationLoader { ViewModel = new(), NavigateBackOnError = true }.AsScene("Result");

    void Initialise(IPayPalService checkout) => _checkout = checkout;

    protected override Task<IObservable<OrderCompletedPopupModel>?> CreateModel(Parameters? parameters)
    {
        // Without "Success" there is no outcome to show, so a missing parameter throws and is not
        // taken for a failure.
        if (parameters == null || !parameters.TryGetParam<bool>("Success", out var success))
            throw new InvalidIdClientException(this);
        var model = new OrderCompletedPopupModel(success, _checkout.IsSandbox);
        return AtOnce(model);
    }
}
