/*
 * Drives error popups and the error screen through a running game, by reporting exceptions to the
 * error service and tapping what then appears on the stage. The constructor loads the texts and
 * pushes a scene to lie behind the popups; the tests report codes, step the game until a text
 * shows, and tap it away. A report's subscription writes its code to _dismissed, so that the list
 * tells which errors are over and in what order.
 */
using Fieldmark.Client.Errors;
using Fieldmark.Client.Navigation;
using Fieldmark.Engine;
using Xunit;

namespace Fieldmark.Game.Tests.Errors;

/// <summary>Several errors at once, as the player meets them.</summary>
public sealed class ErrorHandlerTests : IDisposable
{
    readonly TestGame _game = new(replace: services =>
    {
        services.RegisterScene("Behind", () => new SceneObject("Behind"), "/behind");
        services.RegisterScene("Other", () => new SceneObject("Other"), "/other");
    });

    readonly List<string> _dismissed = [];

    public ErrorHandlerTests()
    {
        // The tests find popups by their words, so a language has to be selected before anything
        // is reported.
        _game.Inside(_game.Runtime.Texts.Initialise);
        _game.StepUntil(() => _game.Runtime.Texts.Selected != null);
        _game.Get<INavigationService>().PushState("/behind");
        _game.Step(1);
    }

    public void Dispose() => _game.Dispose();

    void Report(string code) =>
        _game.Get<IErrorService>().ReportException(new ClientException(code, "text")).Subscribe(_ => _dismissed.Add(code));

    [Fact]
    public void Each_of_several_refusals_is_told_and_takes_one_press()
    {
        Report("code_unknown");
        Report("code_used");
        _game.StepUntil(() => _game.Shows("Unknown code"), "The first popup");
        _game.Step(1);
        _game.Tap("OK");
        _game.StepUntil(() => _game.Shows("Used already"), "The second popup");
        Assert.Equal(["code_unknown"], _dismissed);
        _game.Step(1);
        _game.Tap("OK");
        _game.StepUntil(() => _dismissed.Count == 2, "The end of the second");
        // Two more seconds give a popup that was wrongly kept the time to come back.
        _game.Step(2);
        Assert.False(_game.Shows("Used already") || _game.Shows("Unknown code"));
    }

    [Fact]
    public void A_refusal_that_another_popup_has_covered_can_still_be_read()
    {
        Report("code_unknown");
        _game.StepUntil(() => _game.Shows("Unknown code"), "The popup");
        _game.Get<INavigationService>().PushState("/other", new() { { "Dialog", true } });
        _game.StepUntil(() => !_game.Shows("Unknown code"), "The other popup");
        _game.Step(1);
        _game.Get<INavigationService>().Back();
        _game.StepUntil(() => _game.Shows("Unknown code"), "The popup again");
        // This one arrives while the first is open again, so the next tap still belongs to
        // "Unknown code", and "Used already" follows it.
        Report("code_used");
        _game.Step(1);
        _game.Tap("OK");
        _game.StepUntil(() => _game.Shows("Used already"), "The next refusal");
        _game.Step(1);
        _game.Tap("OK");
        _game.StepUntil(() => _dismissed.Count == 2, "The end");
    }

    [Fact]
    public void A_refusal_behind_the_error_screen_keeps_nobody_from_leaving_it()
    {
        Report("invalid_data");
        _game.StepUntil(() => _game.Shows("That one got past us"), "The screen");
        Report("code_unknown");
        _game.Step(1);
        _game.Tap("Carry on");
        _game.StepUntil(() => !_game.Shows("That one got past us"), "The end of the screen");
        // The refusal reported behind the screen has kept its popup, which can be pressed once the
        // screen is gone.
        _game.Tap("OK");
        _game.StepUntil(() => _dismissed.Count == 2, "The end of the popup");
        _game.Step(2);
        Assert.False(_game.Shows("That one got past us") || _game.Shows("Unknown code"));
    }
}
