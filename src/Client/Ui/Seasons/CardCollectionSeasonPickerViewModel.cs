/*
 * Puts a centred season button between two arrows, with an optional warning at the right. The
 * arrows report -1 or 1 through the model's OnSeasonChangePressed and change nothing here
 * themselves; the picker moves on when it is given another model. Show also shares out the width,
 * because the season button must give way when the warning appears.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Client.Ui.Seasons;

/// <summary>A season between two arrows. It fills its place, 80 or more high; only a wide one has room for the warning.</summary>
public sealed class CardCollectionSeasonPickerViewModel : ModelView<CardCollectionSeasonPickerModel>
{
    const float ArrowWidth = 84, WarningWidth = 400;

    readonly SeasonButtonViewModel _seasonButton = new(isCentred: true);
    readonly Button _leftButton, _rightButton;
    readonly SceneObject _challengeWarning;

    public CardCollectionSeasonPickerViewModel()
    {
        (_leftButton, _rightButton) = (Arrow("caret-left", -1), Arrow("caret-right", 1));
        var warning = Text("seasonPicker.noChallenges", Letters.Condensed(32, Palette.Lamp));
        warning.Wrap = false;
        // Placed by its centre, 84 + 400 / 2 = 284 from the right edge, so it covers the stretch
        // from 484 to 84 and ends where the right arrow begins.
        _challengeWarning = new Row { Spacing = 10, Alignment = new Vector2(1, 0.5f) }
            .Centred(WarningWidth, 76, 1, 0.5f, -ArrowWidth - WarningWidth / 2).Children(Icon("warning", 34, Palette.Lamp), warning);
        this.And(Panel(24)).Children(_seasonButton, _challengeWarning.Hidden(), _leftButton, _rightButton);
    }

    protected override void Show(CardCollectionSeasonPickerModel model)
    {
        // The right inset grows from 84 to 484 with the warning, which keeps the season button
        // clear of it.
        _seasonButton.Fill(new Insets(ArrowWidth, 0, ArrowWidth + (model.ShowChallengeWarning ? WarningWidth : 0), 0)).Model =
            model.SeasonButtonModel;
        _challengeWarning.Active = model.ShowChallengeWarning;
        ShowArrow(_leftButton, model.HasPreviousSeason);
        ShowArrow(_rightButton, model.HasNextSeason);

        void ShowArrow(Button arrow, bool leadsOn)
        {
            // Both arrows stay as long as one leads somewhere, the dead one greyed and disabled.
            // With no neighbour on either side both disappear.
            arrow.Object.Active = model.HasPreviousSeason || model.HasNextSeason;
            arrow.Interactable = leadsOn;
            // Relies on the icon being the arrow's first child, as Arrow adds it.
            arrow.Object.Children[0].Get<Shape>()!.Colour = leadsOn ? Palette.Chalk : Palette.Line;
        }
    }

    Button Arrow(string icon, int direction)
    {
        var arrow = new Button().Named(direction < 0 ? "Previous season" : "Next season");
        arrow.Clicked += () => Model?.OnSeasonChangePressed?.Invoke(direction);
        // Anchored to its own edge and moved inwards by half its width: 42 to the right for -1, 42
        // to the left for 1.
        return arrow.And(new ButtonAudio()).And(new PressLook { Pressed = 0.8f })
            .Centred(ArrowWidth, 84, direction < 0 ? 0 : 1, 0.5f, -direction * ArrowWidth / 2)
            .Children(Icon(icon, 40).Centred(40, 40));
    }
}
