/*
 * Lays out the active tabs side by side and moves one shared box to the selected tab. After the
 * children are processed, OnAfterProcessChildren places the tabs and sets the target of _slide;
 * the glide then drives Place, which moves the box and recolours the titles together.
 */
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Client.Ui.Tabs;

/// <summary>Tabs of equal width on an ink track. A chalk box slides to the selected one.</summary>
public abstract class TabContainerViewModel<TView, TContainerModel, T> : BaseContainerViewModel<TView, TContainerModel, T>
    where TView : TabViewModel<T>, new()
    where TContainerModel : BaseContainerModel<T>
    where T : TabModel
{
    readonly SceneObject _selectedOverlay = new Box { Colour = Palette.Chalk, Radius = 24 }.Named("Selected").Hidden();
    readonly Glide _slide;

    protected TabContainerViewModel()
    {
        _slide = new Glide(this, Place);
        Container = new SceneObject("Tabs");
        Template = static () => new TView();
        this.And(new Box { Colour = Palette.Ink, Radius = 24 }).Children(_selectedOverlay, Container);
    }

    protected override void OnAfterProcessChildren()
    {
        // Stays -1 when no tab is selected, which hides the box; if several are, the last one
        // wins.
        var selected = -1;
        for (var i = 0; i < ActiveViewModels.Count; i++)
        {
            Span(ActiveViewModels[i].Object, i);
            if (ActiveViewModels[i].Model!.Selected)
                selected = i;
        }
        // The box slides only if it was already visible; on first showing it jumps into place.
        // When a refresh comes during a slide to the same tab, neither branch runs and the slide
        // goes on.
        if (_selectedOverlay.Active && selected >= 0 && selected != _slide.Target)
            _slide.To(selected, 0.25f).RunOn();
        else if (selected != _slide.Target || !_slide.IsMoving)
            _slide.Set(selected);
        _selectedOverlay.Active = selected >= 0;
    }

    /// <summary>
    /// Place is counted in tabs and may be fractional. At 0.25 the first tab gets 0.75 and keeps
    /// the covered colour, while the second gets 0.25; tabs further off get values below zero,
    /// which count as uncovered.
    /// </summary>
    void Place(float place)
    {
        if (ActiveViewModels.Count > 0)
            Span(_selectedOverlay, place);
        for (var i = 0; i < ActiveViewModels.Count; i++)
            ActiveViewModels[i].Cover(1 - Math.Abs(place - i));
    }

    /// <summary>
    /// Ties the item to fractions of the track: with four tabs, place 1.5 spans 0.375 to 0.625.
    /// There must be at least one active tab, as the count is the divisor.
    /// </summary>
    void Span(SceneObject item, float place) =>
        item.Tied(new Vector2(place / ActiveViewModels.Count, 0), new Vector2((place + 1) / ActiveViewModels.Count, 1));
}
