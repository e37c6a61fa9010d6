/*
 * Lays out one item for each reward in a row, using the list base class with its own container and
 * template. Each item passes its reward on to a picture and a name label.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.Ui.Lists;
using Fieldmark.Client.Ui.Rewards;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>The things in a bundle side by side, each with its name.</summary>
public sealed class BundleContentsViewModel
    : BaseContainerViewModel<BundleContentsViewModel.Item, BaseContainerModel<BundleRewardItem>, BundleRewardItem>
{
    public BundleContentsViewModel()
    {
        Container = this.With(new Row { Spacing = 12 });
        // Grow lets the items share the width of the row.
        Template = static () => new Item().Grow();
    }

    public sealed class Item : ModelView<BundleRewardItem>
    {
        const float NameHeight = 48;

        readonly BundleRewardImageViewModel _image = new();
        readonly Label _name = Plain("", Letters.Bold(36), TextAlign.Centre);

        public Item()
        {
            (_name.Wrap, _name.SmallestScale, _name.VerticalAlign) = (false, 0.6f, 1);
            // The picture ends 56 above the foot, 48 for the name and 8 between them, and the
            // label keeps its text at the bottom.
            this.Children(_image.Fill(new Insets(8, 0, 8, NameHeight + 8)), _name);
        }

        protected override void Show(BundleRewardItem model) => (_image.Model, _name.LocText) = (new(model), RewardNames.Of(model));
    }
}
