/*
 * Checks three controls that follow the state of a running test game: ConfigurableObject and
 * ConfigurablePopup obey the configuration, CompleteFtueStageButton the stages that are already
 * complete. Each test loads its control as a scene, changes configuration, tab, focus or stage,
 * and reads the result back. These changes go through TestGame.Inside, which is given functions
 * with a result, hence the returned zeros.
 */
using Fieldmark.Client.Core;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Tutorial;
using Fieldmark.Client.Ui.Configured;
using Fieldmark.Engine;
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Widgets;
using Xunit;

namespace Fieldmark.Game.Tests.Ui;

/// <summary>Changes the configuration under controls that follow it.</summary>
public sealed class ConfiguredTests : IDisposable
{
    readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    void Configure(string frontend) => _game.Inside(() =>
    {
        // An override replaces the one before instead of adding to it: a later {} takes highlight
        // and disabled back.
        _game.Client.Override($$"""{"frontend": {{frontend}}}""");
        return 0;
    });

    void Load(SceneObject scene) => _game.Inside(() => _game.Get<SceneLoader>().Load("test", scene, SceneLayer.Screen));

    [Fact]
    public void A_control_is_switched_and_highlighted_by_the_configuration_unless_a_screen_says_otherwise()
    {
        var (button, hand, padlock, layer) = (new Button(), new SceneObject("hand"), new SceneObject("padlock"), new Layer());
        var control = button.And(layer)
            .With(new ConfigurableObject("/frontend/buttons/x") { HighlightObjects = [hand], ShowOnDisabledObjects = [padlock] });
        // Reads, in this order: whether the button can be used, its opacity, whether the hand is
        // shown and whether the padlock is.
        string State() => FormattableString.Invariant($"{button.Interactable} {layer.Alpha} {hand.Active} {padlock.Active}");
        Load(new SceneObject("root", control, hand, padlock));
        Assert.Equal("True 1 False False", State());
        Configure("""{"buttons": {"x": {"highlight": true}}}""");
        Assert.Equal("True 1 True False", State());
        // A false from the screen wins over the configuration and hides the highlight too; null
        // leaves the decision to the configuration again.
        control.Interactable = false;
        Assert.Equal("False 0.5 False True", State());
        control.Interactable = null;
        Assert.Equal("True 1 True False", State());
        Configure("""{"buttons": {"x": {"highlight": true, "disabled": true}}}""");
        Assert.Equal("False 0.5 False True", State());
        // While the object is inactive it does not follow the configuration; it catches up once it
        // is active again.
        control.Object.Active = false;
        Configure("{}");
        Assert.Equal("False 0.5 False True", State());
        control.Object.Active = true;
        Assert.Equal("True 1 False False", State());
    }

    [Fact]
    public void A_popup_waits_until_the_player_has_nothing_else_in_front_of_him()
    {
        var popup = new SceneObject("popup").Hidden();
        var frontend = _game.Get<IFrontendService>();
        Load(new SceneObject(
            "root",
            new ConfigurablePopup("/frontend/popups/x") { OnlyOnTab = ConfigurablePopup.FrontendTabFlags.Home, PopupObject = popup },
            popup));
        void Check(bool expected, Action change)
        {
            _game.Inside(() =>
            {
                change();
                return 0;
            });
            // The popup opens only after a delay, so a second passes between a change and the look
            // at it.
            _game.Step(1);
            Assert.Equal(expected, popup.Active);
        }

        Check(false, () => Configure("""{"popups": {"x": {"show": true}}}"""));
        Check(false, () => frontend.SetFrontendFocus(true));
        Check(false, () => frontend.SetCurrentTab(FrontendTab.Cards));
        // Gone again before the time is over.
        _game.Inside(() =>
        {
            frontend.SetCurrentTab(FrontendTab.Home);
            return 0;
        });
        _game.Step();
        Check(false, () => frontend.SetCurrentTab(FrontendTab.Store));
        Check(true, () => frontend.SetCurrentTab(FrontendTab.Home));
        // Once closed by hand, the popup stays closed while its conditions hold. They must fail
        // first, here through the lost focus, before it opens again.
        popup.Active = false;
        Check(false, () => { });
        Check(false, () => frontend.SetFrontendFocus(false));
        Check(true, () => frontend.SetFrontendFocus(true));
    }

    [Fact]
    public void A_button_completes_its_stage_only_after_those_before()
    {
        var button = new Button();
        var ftue = _game.Get<IFtueService>();
        // The first argument is the stage that a click completes, the second the one that must be
        // complete before.
        Load(button.And(new CompleteFtueStageButton("Second", "First")));
        _game.First(ftue.FtueStagesCompleted);
        button.Click();
        Assert.DoesNotContain("Second", _game.First(ftue.FtueStagesCompleted));
        _game.Inside(() =>
        {
            ftue.CompleteFtueStage("First");
            return 0;
        });
        _game.Step();
        _game.Inside(() =>
        {
            button.Click();
            return 0;
        });
        _game.Step();
        Assert.Equal(["First", "Second"], _game.First(ftue.FtueStagesCompleted));
    }
}
