/*
 * Builds the manager's scene from his loader, and a test page that plays his speech without it.
 * The test page marks two panels by name, and the phrases use the same names so that the spotlight
 * finds them. Speak hands itself over as the end of the sequence, so the phrases begin again after
 * the last.
 */
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Game.Frontend.Manager;

/// <summary>The manager, over whatever screen he is called to.</summary>
static class ManagerScene
{
    public const string Name = "Manager", Route = "/frontend/manager";

    public static SceneObject Build() =>
        new ManagerLocationLoader { ViewModel = new(), ChangeModelType = ChangeModelType.Transition, NavigateBackOnError = true }
            .AsScene(Name).Blocking();

    [TestScene("manager")]
    static SceneObject Try()
    {
        var view = new ManagerViewModel();
        // The last phrase has an empty highlight and the position Hidden, so it tries the speech
        // without a spot and without the figure.
        ManagerPhrase[] phrases =
        [
            Phrase("Every match earns you XP. Here you see how far the next reward is.", "ticket", ManagerPosition.Left),
            Phrase("And down here is the store.", "tab", ManagerPosition.Right),
            Phrase("That is all.", "", ManagerPosition.Hidden),
        ];
        return Page(
            Panel().At(32, 256, 1016, 212).And(new ManagerHighlightObject("ticket")),
            Panel().At(0, 1744, 270, 176).And(new ManagerHighlightObject("tab")),
            view.And(new OnStart(Speak)));

        void Speak() => view.TransitionToModel(new ManagerModel("en", phrases, Speak)).RunOn();

        static ManagerPhrase Phrase(string text, string highlight, ManagerPosition position) =>
            new(1, new() { ["en"] = text }, highlight, position);
    }
}
