/*
 * Offers the release of spare copies up to a chosen tier. The dropdown carries the choice, the
 * button shows what ReleaseCost makes of the estimate, and a line below says how far counting or
 * releasing has come. UpdateLayout sets all of them from one model, so they agree with each other.
 */
using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Client.Ui.Widgets;
using Fieldmark.Game.Collection.Releasing;

namespace Fieldmark.Game.Collection.Drawers;

/// <summary>Up to which tier spare copies go, how many that are, and what they bring.</summary>
public sealed class CardCollectionReleaseDrawerViewModel : CardCollectionDrawerViewModel<CardCollectionReleaseDrawerModel>
{
    readonly DropdownViewModel _unwantedTierDropdown = new();
    readonly StoreCostViewModel _releaseUnwantedButton = new(50);
    readonly Label _numCardsText = Text("", Letters.Condensed(34, Palette.Quiet));

    public CardCollectionReleaseDrawerViewModel() : base(DrawerParts.Height)
    {
        Content.Children(
            DrawerParts.Heading("release.drawer"),
            DrawerParts.InfoButton().Out(out var info),
            Text("release.upTo", Letters.Condensed(34, Palette.Quiet)).At(32, 136, 440, 42),
            _unwantedTierDropdown.At(32, 186, 440, 104),
            _releaseUnwantedButton.At(500, 182, 548, 128),
            _numCardsText.At(32, 314, 1016, 42));
        info.Clicked += () => Model?.OnInfoPressed?.Invoke();
    }

    protected override void UpdateLayout(CardCollectionReleaseDrawerModel model)
    {
        _unwantedTierDropdown.Model = model.UnwantedTierDropdownModel;
        // A running release hides the estimate from the button, even if the model still has one.
        _releaseUnwantedButton.Model =
            ReleaseCost.Of(model.IsBulkReleasing ? null : model.Estimate, "release.many", model.OnReleaseUnwantedPressed);
        // The batch size is 0 until the tier pricing has arrived, and the line stays away until
        // then.
        _numCardsText.Object.Active = model.BulkReleaseBatchNum > 0;
        // The order matters: running wins over any estimate, and the null case has to come before
        // the last arm, which reads Estimate.CardCount.
        _numCardsText.LocText = model switch
        {
            { IsBulkReleasing: true } => new LocTextData("release.running"),
            { Estimate: null } => new LocTextData("release.counting"),
            { Estimate.CardCount: 0 } => new LocTextData("release.nothing"),
            _ => new LocTextData("release.count", model.Estimate.CardCount, model.BulkReleaseBatchNum),
        };
    }
}
