/*
 * Receives the dropped card and hands it to the model's ItemDropped, while its light grows
 * stronger under a hovering card.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Engine.Dragging;

namespace Fieldmark.Game.Match.Prompts;

/// <summary>Takes the card that is discarded. It is there only while the player holds one.</summary>
public sealed class DiscardZoneViewModel : ModelView<DiscardZoneModel>
{
    public static readonly SKRect Place = SKRect.Create(150, 300, 780, 600);

    readonly Box _light = new() { Radius = 67, EdgeColour = Palette.Lamp };

    public DiscardZoneViewModel()
    {
        // Reaches 7 beyond Place on all sides, 794 by 614, and the light's radius of 67 is the 60
        // of the drawn panel plus the same 7.
        this.And(_light).At(Place.Left - 7, Place.Top - 7, Place.Width + 14, Place.Height + 14).Hidden()
            .With(new DragTarget()).DroppedItem.Subscribe(item => Model?.ItemDropped?.Invoke(item));
    }

    protected override void Show(DiscardZoneModel model)
    {
        Object.Active = model.Active;
        (_light.Colour, _light.Edge) = (Palette.Lamp.WithAlpha((byte)(model.IsHovered ? 56 : 14)), model.IsHovered ? 14 : 0);
    }
}
