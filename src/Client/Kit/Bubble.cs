namespace Fieldmark.Client.Kit;

/// <summary>A few lines on chalk that explain a control. They go when the player turns to something else.</summary>
public static class Bubble
{
    const float Width = 700;

    /// <summary>Lets the button show and hide the lines above itself.</summary>
    public static Button Explained(this Button button, params ReadOnlySpan<SceneObject?> lines)
    {
        var arrow = new SceneObject("Arrow", new Box { Colour = Palette.Chalk, Radius = 4 }.Centred(30, 30, 0.5f, 0).Turned(45));
        var content = new Column { Spacing = 4, Padding = new Insets(32, 24) }.Sized(Width, 0).Children(lines)
            .And(new ContentSizeFitter { VerticalFit = FitMode.PreferredSize })
            .And(new Box { Colour = Palette.Chalk, Radius = 32, Shadow = new Shadow(0, 8, 30, Palette.Shadow) });
        var bubble = new TooltipController
        {
            FollowingTransform = button,
            Pointer = arrow,
            Content = content,
            ContentHorizontalFit = FitMode.Unconstrained,
            ContentVerticalFit = FitMode.Unconstrained,
            PositioningType = TooltipPositioningType.Above,
            ShiftBuffer = 60,
        };
        button.Clicked += () => bubble.Object.Active = !bubble.Object.Active;
        return button.Children(
            bubble.And(new LayoutElement { Ignore = true }).And(new Explanation(button)).Children(content, arrow.Sized(44, 24)).Hidden());
    }

    /// <summary>Goes with the page that it lies on, and before that with the back key.</summary>
    sealed class Explanation(Button button) : Component
    {
        IBackKey? _key;
        IDisposable? _loan;

        void Initialise(IBackKey? key) => _key = key;

        protected override void OnEnable() => _loan = _key?.LendBackKey(button);

        protected override void OnDisable()
        {
            _loan?.Dispose();
            Object.Active = false;
        }
    }
}
