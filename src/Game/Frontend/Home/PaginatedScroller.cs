namespace Fieldmark.Game.Frontend.Home;

/// <summary>Pages side by side, of which one is in view. It never comes to rest between two, but a fast flick passes some.</summary>
public sealed class PaginatedScroller : ScrollView
{
    readonly SceneObject[] _pages;

    /// <param name="page">Where the page in view lies.</param>
    public PaginatedScroller(SKRect page, params SceneObject[] pages)
    {
        _pages = pages;
        // Heavier than a list: an ordinary flick is to turn one page.
        (Horizontal, Vertical, PageStep, DecelerationRate) = (true, false, Stage.Width, 0.003f);
        Content = new SceneObject("Pages", pages).At(0, 0, pages.Length * PageStep, page.Height);
        for (var i = 0; i < pages.Length; i++)
            pages[i].At(page.Left + i * PageStep, 0, page.Width, page.Height);
        this.At(0, page.Top, Stage.Width, page.Height).Children(Content);
    }

    /// <summary>The number of the page in view, from 0; between two numbers while it moves.</summary>
    public float Place => Math.Clamp((float)OffsetOf(Axis.Horizontal) / PageStep, 0, _pages.Length - 1);

    public SceneObject FocusedChild => _pages[(int)MathF.Round(Place)];

    public void ScrollTo(SceneObject target, bool instant) =>
        ScrollTo(Axis.Horizontal, Array.IndexOf(_pages, target) * PageStep, gliding: !instant);

    // A click must not stop a page half way.
    public override void OnPotentialDrag(PointerData pointer) { }

    protected override void OnDisable()
    {
        base.OnDisable();
        ScrollTo(FocusedChild, instant: true);
    }
}
