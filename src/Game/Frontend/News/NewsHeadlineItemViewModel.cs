/*
 * Builds a headline's row as a single button with a caret, and shows the text of its model. The
 * container below makes such rows from a list of models.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.News;

/// <summary>A row that leads to an item of the news.</summary>
public sealed class NewsHeadlineItemViewModel : ModelView<NewsHeadlineItemModel>
{
    /// <summary>
    /// NewsPopupViewModel reckons the height of its list from this, so the row and the list change
    /// together.
    /// </summary>
    public const float Height = 112;

    readonly Label _headlineText = Plain("", Letters.Bold(40));
    readonly Button _button = new();

    public NewsHeadlineItemViewModel() => this.Tall(Height)
        .And(new Box { Colour = Palette.Ink, Radius = 24 }).And(_button).And(new ButtonAudio()).And(new PressLook { Pressed = 0.98f })
        .Children(_headlineText.Fill(new Insets(28, 6, 84, 6)), Icon("caret-right", 36, Palette.Line).Centred(36, 36, 1, x: -46));

    /// <summary>
    /// Model is read at the press, so a row that has been given another headline leads to that one.
    /// </summary>
    protected override void Awake() => _button.Clicked += () => Model?.OnPressed();

    protected override void Show(NewsHeadlineItemModel model) => _headlineText.Text = model.Headline;
}

/// <summary>The headlines one below the other.</summary>
public sealed class NewsHeadlineItemContainerViewModel
    : BaseContainerViewModel<NewsHeadlineItemViewModel, NewsHeadlineItemContainerModel, NewsHeadlineItemModel>;
