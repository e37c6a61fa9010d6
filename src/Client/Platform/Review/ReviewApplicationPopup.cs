using Fieldmark.Art;
using Fieldmark.Client.Ui;

namespace Fieldmark.Client.Platform.Review;

/// <summary>The popup with somebody who enjoys the game, and three answers.</summary>
static class ReviewApplicationPopup
{
    public const string Name = "ReviewApplicationPopup";

    static readonly Footballer Fan = new()
    {
        Kit = new(Palette.Flare, Palette.Chalk, Palette.Ink, Palette.Flare) { Pattern = KitPattern.Halves, Boots = Palette.Chalk },
        Pose = Pose.Joy, Skin = 5, Hair = Hair.Bun, OpenMouth = true, Ball = null,
    };

    public static SceneObject Build()
    {
        var view = BuildView();
        return new SceneObject(Name, view).And(new ReviewApplicationPopupLocationLoader { ViewModel = view, NavigateBackOnError = true });
    }

    static ReviewApplicationPopupViewModel BuildView()
    {
        var popup = Popup("review.title",
            new Mask { Radius = 32 }.Tall(430).Children(new BakedGraphic(DrawFan)),
            Text("review.text", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre).Tall(116).Out(out var sentence),
            Button("review.yes", textSize: 50, icon: "star").Tall(124).Out(out var yes),
            Gap(),
            new Row { Spacing = 16 }.Tall(110).Children(
                Button("review.no", ButtonLook.RaisedOnPanel, 36).Wide(412).Out(out var no),
                Button("review.later", ButtonLook.RaisedOnPanel, 36).Wide(412).Out(out var later)));
        // Each way out is an answer.
        popup.CloseButton.Hidden();
        return popup.With(new ReviewApplicationPopupViewModel { Sentence = sentence, YesButton = yes, NoButton = no, LaterButton = later });
    }

    static void DrawFan(SKCanvas canvas, Vector2 size)
    {
        using var paint = new SKPaint { IsAntialias = true };
        canvas.DrawColor(new SKColor(0xff4b35b5));
        foreach (var (radius, colour) in (ReadOnlySpan<(float, uint)>)[(430, 0xff5a43cc), (320, 0xff6d56e0), (210, 0xff8a76ee)])
        {
            paint.Color = new SKColor(colour);
            canvas.DrawCircle(size.X / 2, 250, radius, paint);
        }
        canvas.Save();
        canvas.Translate(size.X / 2, 420);
        canvas.Scale(1.15f);
        Fan.Draw(canvas);
        canvas.Restore();
        for (var i = 0; i < 5; i++)
            Icons.Draw(canvas, "star", size.X / 2 + (i - 2) * 150, 372 - Math.Abs(i - 2) * 22, 116, Palette.Lamp);
    }

    [TestScene("review")]
    static SceneObject Show() => Show(false);

    [TestScene("review-last")]
    static SceneObject ShowLast() => Show(true);

    static SceneObject Show(bool isLast)
    {
        var view = BuildView();
        view.Model = new(isLast, static () => { }, static () => { }, static () => { }) { HasPage = isLast };
        return new SceneObject("Scene", new GroundRings(), new BlurBehind(), view);
    }
}
