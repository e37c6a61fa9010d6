/*
 * Lays out the review popup: a drawn picture, a sentence and three buttons. The constructor builds
 * everything once and wires the buttons, and Show later only changes texts to suit the model. The
 * picture depends on no model and is painted by DrawFan.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Client.Platform.Review;

/// <summary>Asks what the player thinks of the game, with a picture of somebody who enjoys it.</summary>
public sealed class ReviewApplicationPopupViewModel : ModelView<ReviewApplicationPopupModel>
{
    static readonly Footballer Fan = new()
    {
        Kit = new(Palette.Flare, Palette.Chalk, Palette.Ink, Palette.Flare) { Pattern = KitPattern.Halves, Boots = Palette.Chalk },
        Pose = Pose.Joy, Skin = 5, Hair = Hair.Bun, OpenMouth = true, Ball = null,
    };

    readonly Label _sentence = Text("", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre);
    readonly Button _yesButton = Button("review.yes", textSize: 50, icon: "star");
    readonly Button _noButton = Button("review.no", ButtonLook.RaisedOnPanel, 36);
    readonly Button _laterButton = Button("review.later", ButtonLook.RaisedOnPanel, 36);

    public ReviewApplicationPopupViewModel()
    {
        // The lower two buttons and the space between them make a row of 412 + 16 + 412 = 840.
        this.Children(Popup("review.title",
            new Mask { Radius = 32 }.Tall(430).Children(new BakedGraphic(DrawFan)),
            _sentence.Tall(116),
            _yesButton.Tall(124),
            Gap(),
            new Row { Spacing = 16 }.Tall(110).Children(_noButton.Wide(412), _laterButton.Wide(412))).Out(out var popup));
        // Each way out is an answer.
        popup.CloseButton.Hidden();
        // The model is looked up at the click, not here, since none has been shown yet. One
        // handler therefore serves whichever model is present, and a click without a model does
        // nothing.
        _yesButton.Clicked += () => Model?.OnYesRatePressed();
        _noButton.Clicked += () => Model?.OnNoRatePressed();
        _laterButton.Clicked += () => Model?.OnAskLaterPressed();
    }

    protected override void Show(ReviewApplicationPopupModel model)
    {
        // Without a page to rate on, the sentence and the first button must not promise one.
        _sentence.LocText = model.HasPage ? "review.text" : "review.textWithoutPage";
        _yesButton.Label().LocText = model.HasPage ? "review.yes" : "review.yesWithoutPage";
        _laterButton.Label().LocText = model.NeverAskAgain ? "review.never" : "review.later";
    }

    static void DrawFan(SKCanvas canvas, Vector2 size)
    {
        using var paint = new SKPaint { IsAntialias = true };
        canvas.DrawColor(new SKColor(0xff4b35b5));
        // Goes from the largest circle to the smallest; they are opaque, so the other way round
        // the last would hide the rest.
        foreach (var (radius, colour) in (ReadOnlySpan<(float, uint)>)[(430, 0xff5a43cc), (320, 0xff6d56e0), (210, 0xff8a76ee)])
        {
            paint.Color = new SKColor(colour);
            canvas.DrawCircle(size.X / 2, 250, radius, paint);
        }
        // Moving and scaling are for the figure only. Without Restore the stars below would be
        // shifted and enlarged too.
        canvas.Save();
        canvas.Translate(size.X / 2, 420);
        canvas.Scale(1.15f);
        Fan.Draw(canvas);
        canvas.Restore();
        // Five stars stand 150 apart around the middle, from -300 to 300. The outer ones are
        // higher: y is 328, 350, 372, 350, 328, so the row sags in the centre. They come last and
        // lie over the figure.
        for (var i = 0; i < 5; i++)
            Icons.Draw(canvas, "star", size.X / 2 + (i - 2) * 150, 372 - Math.Abs(i - 2) * 22, 116, Palette.Lamp);
    }
}
