/*
 * Builds the medal and its rings once, in the constructor; a new model only switches the badge, so
 * a view can take another award without being rebuilt.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Frontend.Awards;

/// <summary>A medal, with a badge while it is new.</summary>
public sealed class AwardItemViewModel : ModelView<AwardItemModel>
{
    readonly SceneObject _isNew = Badge().Centred(44, 44, 1, 0, -22, 22);

    public AwardItemViewModel() => this.And(new Box { Colour = Palette.Ink, Radius = 32 }).Children(
        RingsAround(new Vector2(132, 132), 100, 58, [Palette.Panel, Palette.Raised, Palette.Lamp]),
        Icon("medal", 72, Palette.Ink).Centred(72, 72),
        _isNew);

    protected override void Show(AwardItemModel model) => _isNew.Active = model.IsNew;
}
