namespace Fieldmark.Game.Collection.Transfers;

/// <summary>What follows from either kind of copy.</summary>
public sealed record ChoosePrintableCopyPopupModel(Action OnPrintablePressed, Action OnDigitalOnlyPressed);

/// <summary>Asks which kind of copy goes on the transfer list, when the player has both.</summary>
public sealed class ChoosePrintableCopyPopupViewModel : EmbeddedPopup<ChoosePrintableCopyPopupModel>
{
    public ChoosePrintableCopyPopupViewModel()
    {
        Embed(Question("transfer.title", "transfer.which", "transfer.printable", "transfer.digital", out var printable, out var digital));
        Answer(printable, model => model.OnPrintablePressed());
        Answer(digital, model => model.OnDigitalOnlyPressed());
    }

    protected override void Show(ChoosePrintableCopyPopupModel model) { }
}
