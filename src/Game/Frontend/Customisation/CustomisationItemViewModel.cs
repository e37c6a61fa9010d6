/*
 * Shows one cosmetic as a tile that is a button as a whole. The constructor stacks edge, picture,
 * tick and badge, and Show then fits picture, corners and marks to the model. A press only calls
 * the model's action; tick and edge follow Equipped, so they change when a new model arrives.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Customisation;

/// <summary>The tile of a cosmetic. A press puts it on, which gives it a chalk edge and a tick.</summary>
public sealed class CustomisationItemViewModel : ModelView<CustomisationItemModel>
{
    const float Edge = 12;

    readonly DownloadedTexture _itemTexture = new();
    readonly Mask _corners = new();
    readonly Box _edge = new() { Colour = Palette.Chalk };
    readonly Box _tick = Disc("check-fat", 84, Palette.Go, Palette.Ink);
    readonly SceneObject _newCta = Pieces.Chip(Palette.Lamp, 16, 16, 58, Text("customisation.new", Letters.Bold(36, Palette.Ink)));
    readonly Button _button = new();

    public CustomisationItemViewModel()
    {
        (_tick.Edge, _tick.EdgeColour) = (7, Palette.Chalk);
        // Edge, tick and badge lie beside the mask and not in it, so its round corners don't cut
        // them. The negative insets let the edge stand out 12 on all sides.
        this.And(_button).And(new ButtonAudio { AudioEventOnClick = AudioIds.EVENTS.UI_DECK_CARD_SELECT }).And(new PressLook()).Children(
            _edge.Fill(new Insets(-Edge)),
            _corners.Children(new Box { Colour = Palette.Panel }, _itemTexture),
            _tick.Centred(84, 84, 1, 1, -56, -56),
            _newCta);
    }

    protected override void Awake() => _button.Clicked += () => Model?.OnItemClicked();

    protected override void Show(CustomisationItemModel model)
    {
        _itemTexture.SetAsset(model.Id, CustomisationItemModel.PictureOf(model.Type));
        // A ball keeps 40 free all round, which leaves 244 of a 324 tile; other kinds fill theirs.
        // It is set for both cases, since a tile may be given another model.
        _itemTexture.Fill(new Insets(model.Type == CosmeticType.Ball ? 40 : 0));
        _corners.Radius = model.Type switch { CosmeticType.CardBack => 20, CosmeticType.Banner => 32, _ => 52 };
        // The outer radius grows by the width of the edge to keep both curves concentric: 52 + 12
        // = 64 for an avatar.
        _edge.Radius = _corners.Radius + Edge;
        _edge.Object.Active = _tick.Object.Active = model.Equipped;
        _newCta.Active = model.New;
    }
}

/// <summary>The tiles of one kind.</summary>
public sealed class CustomisationItemContainerViewModel
    : BaseContainerViewModel<CustomisationItemViewModel, CustomisationItemContainerModel, CustomisationItemModel>;
