/*
 * Builds a plain page whose one button leads to the home screen.
 */
namespace Fieldmark.Client.Navigation;

/// <summary>What is shown when an address leads nowhere: the way home.</summary>
static class FallbackScene
{
    /// <summary>
    /// FrontendTabButton without an argument means the Home tab; it looks for the Button on its own
    /// object, hence And.
    /// </summary>
    public static SceneObject Build() => Page(
        new LoadingBall { Speed = 0 }.Centred(150, 150),
        Text("fallback.title", Letters.Dela(64), TextAlign.Centre).At(90, 1080, 900, 90),
        Text("fallback.description", Letters.Condensed(40, Palette.Quiet), TextAlign.Centre).At(90, 1175, 900, 60),
        Button("fallback.home").And(new FrontendTabButton()).At(190, 1680, 700, 132));

    [TestScene("fallback")]
    static SceneObject Sample() => Build();
}
