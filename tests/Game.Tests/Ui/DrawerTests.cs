/*
 * Drives a minimal drawer, 600 high when visible and 1000 when expanded, through models, clicks
 * and drags. Show and Expanded together choose between hidden, visible and expanded, and null
 * leaves that part as it is. A slide only gets on when the runtime is stepped; its place is read
 * from OffsetMin.Y, which is -600 once the drawer is visible.
 */
using Fieldmark.Client.Ui.Drawers;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using SkiaSharp;
using Xunit;
using static Fieldmark.Client.Ui.Drawers.DrawerVisibility;

namespace Fieldmark.Game.Tests.Ui;

/// <summary>Drawers slide to where their model wants them, and stay where it says nothing.</summary>
public sealed class DrawerTests : IDisposable
{
    readonly Runtime _runtime = SpeakingRuntime.Start(new RecordingLogger());
    readonly Drawer _drawer = new();

    public DrawerTests()
    {
        _runtime.Scenes.Load("test", new SceneObject("page", _drawer));
        _runtime.Step(0.1);
    }

    public void Dispose() => _runtime.Dispose();

    [Fact]
    public void What_a_model_does_not_say_stays_as_it_is()
    {
        var told = new List<DrawerVisibility>();
        var moving = new List<bool>();
        using var following = _drawer.OnMovingChanged.Subscribe(moving.Add);
        var handle = _drawer.Object.FindAll<Button>().Single();
        // No model has come yet, so this click must do nothing and leaves no trace in either list.
        handle.Click();
        Send(show: null, expanded: null);
        Send(show: true, expanded: null);
        Send(show: null, expanded: null);
        handle.Click();
        _runtime.Step(1);
        Send(show: true, expanded: null);
        Send(show: false, expanded: true);
        Send(show: true, expanded: null);
        // Expanded comes from the second click. Show = false wins over Expanded = true, and the
        // drawer then comes back merely Visible, so hiding it gives up the expansion.
        Assert.Equal([Visible, Expanded, Hidden, Visible], told);
        // Subscribing yields false at once; each of the four changes then adds a true and a false.
        Assert.Equal([false, true, false, true, false, true, false, true, false], moving);

        void Send(bool? show, bool? expanded)
        {
            _ = _drawer.TransitionToModel(new() { Show = show, Expanded = expanded, OnVisibilityChanged = told.Add });
            for (var i = 0; i < 60; i++)
                _runtime.Step(TestGame.Frame);
        }
    }

    [Fact]
    public void A_drawer_that_nobody_waits_for_any_more_is_there_at_once()
    {
        using var leaving = new CancellationTokenSource();
        var sliding = _drawer.TransitionToModel(new() { Show = true }, leaving.Token);
        _runtime.Step(TestGame.Frame);
        _runtime.Step(TestGame.Frame);
        // Between -599 and -1 the drawer is under way and not yet at its goal of -600.
        Assert.InRange(_drawer.Object.OffsetMin.Y, 1 - Drawer.Height, -1);
        leaving.Cancel();
        Assert.Equal(-Drawer.Height, _drawer.Object.OffsetMin.Y);
        _runtime.Step(TestGame.Frame);
        // The cancelled slide ends as a success, not as a cancelled task, once a frame has passed.
        Assert.True(sliding.IsCompletedSuccessfully);
    }

    [Fact]
    public void A_drawer_whose_model_is_gone_cannot_be_pulled_up()
    {
        _drawer.Model = new() { Show = true };
        // Without its model the drawer stays visible, but neither a click nor a pull of 200
        // upwards may move it.
        _drawer.Model = null;
        var handle = _drawer.Object.FindAll<Button>().Single();
        handle.Click();
        Assert.Equal(Visible, _drawer.CurrentVisibility);

        var place = handle.Object.StageMiddle;
        _runtime.Input.Press(0, new SKPoint(place.X, place.Y));
        for (var way = 0; way <= 200; way += 50)
            _runtime.Input.Move(0, new SKPoint(place.X, place.Y - way));
        _runtime.Input.Release(0, new SKPoint(place.X, place.Y - 200));
        _runtime.Step(1);
        Assert.Equal((Visible, -Drawer.Height), (_drawer.CurrentVisibility, _drawer.Object.OffsetMin.Y));
    }

    sealed record Model : CardCollectionDrawerModel;

    sealed class Drawer() : CardCollectionDrawerViewModel<Model>(Height, expandedHeight: 1000)
    {
        public const float Height = 600;

        protected override void UpdateLayout(Model model) { }
    }
}
