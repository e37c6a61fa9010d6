/*
 * Shows the headlines in a scroll view whose height follows their number, or a note when there are
 * none.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Game.Frontend.News;

/// <summary>A popup as high as its headlines; more than it has room for scroll.</summary>
public sealed class NewsPopupViewModel : ModelView<NewsPopupModel>
{
    const int MostRows = 9;
    const float Spacing = 12;

    readonly Label _nothing = Text("news.none", Letters.Condensed(42, Palette.Quiet));
    readonly NewsHeadlineItemContainerViewModel _newsHeadlines = new() { Template = static () => new() };
    readonly ScrollView _scroll;

    public NewsPopupViewModel()
    {
        _scroll = Scrolling(_newsHeadlines.And(new Column { Spacing = Spacing }));
        this.Children(Popup("news.title", _scroll, _nothing).Closable());
    }

    protected override void Show(NewsPopupModel model)
    {
        // Must come first, because the row count below is read from the container.
        _newsHeadlines.Model = model.NewsHeadlineItemContainerModel;
        var rows = Math.Min(_newsHeadlines.ActiveViewModels.Count, MostRows);
        // Three rows give 3 * (112 + 12) - 12 = 360, as the last has no gap after it. Twelve are
        // cut to nine, which gives 1104, and the rest scroll. For none the sum is -12, so it is
        // raised to 0.
        _scroll.Tall(Math.Max(0, rows * (NewsHeadlineItemViewModel.Height + Spacing) - Spacing));
        _nothing.Object.Active = rows == 0;
    }
}
