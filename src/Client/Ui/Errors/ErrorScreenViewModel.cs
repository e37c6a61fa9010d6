/*
 * Covers the screen with a picture, a title, a description and the buttons that the model allows.
 * The constructor lays out every widget once and hooks up the presses; Show then only fills in
 * texts and switches buttons on or off. The screen starts hidden, and setting a model doesn't
 * reveal it: whoever owns it must activate its object.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;

namespace Fieldmark.Client.Ui.Errors;

/// <summary>Tells of an error that nothing on the present screen can go on with, under a goalkeeper who comes too late.</summary>
public sealed class ErrorScreenViewModel : ModelView<ErrorScreenModel>
{
    /// <summary>
    /// Has no ball of his own, because DrawMiss puts one out of his reach.
    /// </summary>
    static readonly Footballer Goalkeeper = new()
    {
        Kit = new(Palette.Turf, Palette.Chalk, Palette.Chalk, Palette.Turf)
        {
            Pattern = KitPattern.Band, Boots = Palette.Lamp,
        },
        Pose = Pose.Save, Skin = 3, Hair = Hair.Buzz, Beard = Beard.Stubble, Number = 1, Ball = null,
    };

    readonly Label _title = Text("", Letters.Dela(84), TextAlign.Centre);
    readonly Label _description = Text("", Letters.Condensed(46, Palette.Quiet), TextAlign.Centre);
    readonly Label _code = Plain(style: Letters.Bold(36)), _instanceId = Plain(style: Letters.Condensed(36, Palette.Quiet));

    /// <summary>Shows the code and the instance, and copies both when it is pressed.</summary>
    readonly Button _codes = new();
    readonly Button _updateButton = Button("errorScreen.update");
    readonly Button _communityButton = Button("errorScreen.community", ButtonLook.Raised);
    readonly Button _dismissButton = Button("errorScreen.startAgain", textSize: 54);

    public ErrorScreenViewModel()
    {
        // Long titles take two smaller lines.
        _title.SmallestScale = 0.6f;
        _description.VerticalAlign = 0;
        // The code keeps to one line, and the instance takes the width that is left.
        _code.Wrap = false;
        new CoveringScreen(BackButtonDisableReason.ErrorScreen).With(this).Named("Error").Hidden().Blocking().Children(
            new Mask().Children(
                new Box { Colour = Palette.Panel },
                new Rings
                {
                    Centre = new Vector2(620, 640),
                    Discs =
                    [
                        (780, new SKColor(0xff432858)),
                        (640, new SKColor(0xff4f3166)),
                        (500, new SKColor(0xff623e7c)),
                        (360, new SKColor(0xff805c9e)),
                    ],
                },
                new BakedGraphic(DrawMiss)),
            new Hill().At(0, 1130, 1080, 790),
            _title.At(40, 1140, 1000, 120),
            _description.At(110, 1262, 860, 190),
            _codes.And(new ButtonAudio()).And(new PressLook()).And(Panel(24)).At(190, 1470, 700, 92).Children(
                new Row { Spacing = 16, Padding = new Insets(32, 0), Alignment = new Vector2(0, 0.5f) }.Fill().Children(
                    _code, _instanceId.Grow(), Icon("copy", 40))),
            _updateButton.At(190, 1500, 700, 124),
            _communityButton.At(190, 1500, 700, 116),
            _dismissButton.At(190, 1680, 700, 132));

        _codes.Clicked += () => Runtime.Device.Clipboard = $"{Model?.Code} {Model?.InstanceId}";
        // These handlers look up Model when pressed, so they are attached once and act for the
        // model of that moment.
        _updateButton.Clicked += () => Model?.OnUpdateAppClicked?.Invoke();
        _communityButton.Clicked += () => Model?.OnCommunityClicked?.Invoke();
        _dismissButton.Clicked += () => Model?.OnDismissClicked();
    }

    protected override void Show(ErrorScreenModel model)
    {
        _title.LocText = model.Title;
        // A version error without an update action leaves no button on the screen, so the text
        // itself must tell the player what to do.
        _description.LocText = model is { IsVersionError: true, OnUpdateAppClicked: null } ? "errorScreen.updateByHand" : model.Description;
        // A missing code is shown as the word "null", so the row never starts with a gap.
        _code.Text = model.Code ?? "null";
        // The first part of a number is enough to tell two errors apart; whoever helps gets all of it from the clipboard.
        _instanceId.Text = Guid.TryParse(model.InstanceId, out _) ? model.InstanceId.Split('-')[0] : model.InstanceId;
        // The codes, the update button and the community button overlap on the page, so the flags
        // choose between them: with neither flag the codes show, a version error rules them out
        // for the update button, and maintenance for the community button.
        _codes.Object.Active = model.ShowErrorCodes;
        _updateButton.Object.Active = model.IsVersionError && model.OnUpdateAppClicked != null;
        _communityButton.Object.Active = model.IsMaintenanceMode && model.OnCommunityClicked != null;
        // The order counts: a model with both StartsAgain and TriesAgain set gets the caption for
        // starting again.
        _dismissButton.Label().LocText = model switch
        {
            { StartsAgain: true } => "errorScreen.startAgain",
            { TriesAgain: true } => "common.retry",
            _ => "errorScreen.goOn",
        };
        _dismissButton.Object.Active = model.CanDismiss;
    }

    static void DrawMiss(SKCanvas canvas, Vector2 size)
    {
        using var trail = new SKPaint
        {
            Color = Palette.Chalk.WithAlpha(140), StrokeWidth = 12, StrokeCap = SKStrokeCap.Round, IsAntialias = true,
        };
        // Both strokes run 70 to the right and 90 up, towards the ball in the upper right corner.
        canvas.DrawLine(742, 318, 812, 228, trail);
        canvas.DrawLine(786, 366, 856, 276, trail);
        // The goalkeeper is moved and enlarged by half. Without Save and Restore the ball's
        // position would be counted from his and its size would grow too.
        canvas.Save();
        canvas.Translate(350, 900);
        canvas.Scale(1.5f);
        Goalkeeper.Draw(canvas);
        canvas.Restore();
        canvas.Translate(936, 214);
        BallDesign.Match.Draw(canvas, 84);
    }
}
