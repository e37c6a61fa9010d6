using Fieldmark.Engine.Pointers;

namespace Fieldmark.Engine.Widgets;

/// <summary>Makes the links of a label on the same object work.</summary>
public sealed class LinkArea : Component, IPointerClick
{
    public event Action<string>? Clicked;

    public void OnClick(PointerData pointer)
    {
        if (Object.Get<Label>() is not { } label)
            return;
        var point = Object.FromStage(pointer.Position) - label.TextCorner;
        if (label.Layout.LinkAt(point.X, point.Y) is { } link)
            Clicked?.Invoke(link);
    }
}
