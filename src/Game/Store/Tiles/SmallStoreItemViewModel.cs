/*
 * Builds a tile in one of two layouts, chosen for good in the constructor, and fills it from a
 * model in Show. Name, background, banner and info button are each switched on or off by what the
 * model holds. The panel's inner parts hang on its edges rather than on fixed places, so the tile
 * can take any size its list gives it.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Store.Tiles;

/// <summary>The tile of an offer, in any size: its name, and below that a panel with its picture and its button.</summary>
public sealed class SmallStoreItemViewModel : ModelView<SmallStoreItemModel>
{
    public const float NameHeight = 116;
    const float Edge = 18, ButtonHeight = 108, InfoSize = 84;

    readonly Label _nameText = Plain("", Letters.Bold(44), TextAlign.Centre);
    readonly StoreBanner _banner = new();
    readonly StoreItemAmountViewModel _amount = new();
    readonly StoreBuyButtonViewModel _buyButton;
    readonly Button _info = new Button().And(new ButtonAudio()).And(new PressLook { Pressed = 0.85f });
    readonly SceneObject _panel, _background;

    /// <param name="isInPopup">It is smaller and darker, and has no room for a countdown.</param>
    public SmallStoreItemViewModel(bool isInPopup = false)
    {
        // The last inset keeps the picture clear of what stands at the foot. Button and countdown
        // reach up to 18 + 108 + 6 + 44 = 176, so 186 leaves 10; in a popup the button alone
        // reaches 126, and 146 leaves 20.
        var picture = isInPopup ? new Insets(Edge, 24, Edge, 146) : new Insets(40, 66, 40, 186);
        var rings = new Rings { Discs = [(290, new SKColor(0xff3f2457)), (220, new SKColor(0xff462960)), (150, Palette.Raised)] };
        _nameText.Wrap = false;
        _buyButton = new StoreBuyButtonViewModel(isInPopup ? 38 : 46);
        _background = new Mask { Radius = 32 }.Children(rings.Fill(picture));
        // The action is read at the press, so a tile given another model calls the new one.
        _info.Clicked += () => Model?.OnInfoPressed?.Invoke();
        _panel = new Box { Colour = isInPopup ? Palette.Ink : Palette.Panel, Radius = 32 }.Children(
            _background,
            _amount.Fill(picture),
            _banner.At(Edge, Edge, 0, StoreBanner.Height),
            _info.Centred(InfoSize, InfoSize, 1, 0, -38, 38).Children(Icon("info", 46, Palette.Quiet).Centred(46, 46)),
            isInPopup ? null : AtFoot(_buyButton.Countdown, Edge + ButtonHeight + 6, 44),
            AtFoot(_buyButton, Edge, ButtonHeight));
        this.Children(_nameText.Fill(new Insets(8, 0)).Tall(NameHeight), _panel);
    }

    protected override void Show(SmallStoreItemModel model)
    {
        _nameText.LocText = model.Name;
        _nameText.Object.Active = model.Name != null;
        // Without a name the panel starts at the top and takes the name's 116 as well.
        _panel.Fill(new Insets(0, model.Name != null ? NameHeight : 0, 0, 0));
        _background.Active = !model.HideBackgound;
        _banner.Text = model.BannerText;
        _info.Object.Active = model.OnInfoPressed != null;
        _amount.Model = model.ItemAmount;
        _buyButton.Model = model.StoreBuyButtonModel;
    }

    /// <summary>
    /// Spans the panel's width less Edge on both sides, with the part's lower side "above" units
    /// over the foot. The button covers 18 to 126 over the foot, the countdown 132 to 176.
    /// </summary>
    static SceneObject AtFoot(SceneObject part, float above, float height)
    {
        part.Tied(new Vector2(0, 1), Vector2.One);
        (part.OffsetMin, part.OffsetMax) = (new Vector2(Edge, -above - height), new Vector2(-Edge, -above));
        return part;
    }
}
