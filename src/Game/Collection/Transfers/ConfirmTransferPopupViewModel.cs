namespace Fieldmark.Game.Collection.Transfers;

/// <summary>What follows when the player agrees to list the copy.</summary>
public sealed record ConfirmTransferPopupModel(Action OnTransferPressed);

/// <summary>Asks before the player's last copy of a card goes on the transfer list.</summary>
public sealed class ConfirmTransferPopupViewModel : EmbeddedPopup<ConfirmTransferPopupModel>
{
    public ConfirmTransferPopupViewModel()
    {
        var popup = Question("transfer.lastTitle", "transfer.lastQuestion", "release.keepOne", "transfer.list", out var keep, out var list);
        Embed(popup, keep);
        Answer(list, model => model.OnTransferPressed());
    }

    protected override void Show(ConfirmTransferPopupModel model) { }
}
