using Fieldmark.Art;
using Fieldmark.Game.Ui;

namespace Fieldmark.Game.App.Entry;

/// <summary>The picture that greets the player: a footballer before the rings of dusk, and the game's name on its hill.</summary>
public static class StartPoster
{
    static readonly Footballer Hero = new()
    {
        Kit = Club.Of("Kestrel Quay").Kit,
        Pose = Pose.Volley,
        Skin = 3,
        Hair = Hair.Locs,
        Beard = Beard.Full,
        Number = 10,
        Build = 1.04f,
    };

    /// <summary>What belongs to the moment stands below the name, from y 1560 on.</summary>
    public static SceneObject Build(params ReadOnlySpan<SceneObject?> content) =>
        new SceneObject("Poster").Blocking().Children(
            new BakedGraphic((canvas, _) =>
            {
                StartRings.Draw(canvas);
                canvas.Translate(500, 950);
                canvas.Scale(1.7f);
                Hero.Draw(canvas);
            }),
            new Hill().At(0, 1300, Stage.Width, Stage.Height - 1300),
            Plain("Fieldmark", Letters.Dela(140), TextAlign.Centre).At(40, 1322, 1000, 160),
            Text("start.subtitle", Letters.Condensed(38, Palette.Quiet), TextAlign.Centre).At(40, 1484, 1000, 56)).Children(content);

    [TestScene("start-poster")]
    static SceneObject Sample() => Build(ProgressBar().At(190, 1632, 700, 20));
}
