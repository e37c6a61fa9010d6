/*
 * Draws one academy lesson as a button and repeats it for a row of lessons. The constructor builds
 * the marks once; Show then switches them by the model's flags. A press goes to the model's
 * OnPressed, so choosing a lesson is left to whoever made the model.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Home.Posters;

/// <summary>The button of a lesson: chalk when it is chosen, green with a tick when it is done, a lock before its time.</summary>
public sealed class AcademyMatchOptionItemViewModel : ModelView<AcademyMatchOptionItemModel>
{
    static readonly ButtonLook Open = new(Palette.Panel, Palette.Ink, Palette.Chalk);

    readonly Label _number = Plain("", Letters.Dela(40), TextAlign.Centre);
    readonly SceneObject _lockedMarker = Icon("lock-key", 38).Centred(38, 38);
    readonly SceneObject _completedMarker = Disc("check-fat", 36, Palette.Ink, Palette.Go).Centred(36, 36, 1, 0, -6, 6);
    readonly SceneObject _lockedHint = new LockedHint("errors.academy_stage_locked.description").Fill().Hidden();
    readonly Button _button;

    public AcademyMatchOptionItemViewModel()
    {
        _button = Pressable(Open, new SceneObject("Marks", _number, _lockedMarker, _completedMarker), look => _number.Colour = look.Text);
        this.Sized(84, 90).Children(_button, _lockedHint);
    }

    /// <summary>
    /// Model is read at the press, so a button that is given another lesson calls that lesson's
    /// action; without a model nothing happens.
    /// </summary>
    protected override void Awake() => _button.Clicked += () => Model?.OnPressed();

    protected override void Show(AcademyMatchOptionItemModel model)
    {
        _number.Text = model.Locked ? "" : $"{model.Number}";
        _lockedMarker.Active = _lockedHint.Active = model.Locked;
        _completedMarker.Active = model.Completed;
        _button.Interactable = !model.Locked;
        // Chosen comes before done: a lesson that is both gets Chalk and still shows its tick,
        // since the tick follows Completed alone.
        _button.SetLook(model.Selected ? ButtonLook.Chalk : model.Completed ? ButtonLook.Go : Open);
    }
}

/// <summary>The lessons side by side.</summary>
public sealed class AcademyMatchOptionContainerViewModel
    : BaseContainerViewModel<AcademyMatchOptionItemViewModel, AcademyMatchOptionContainerModel, AcademyMatchOptionItemModel>;
