using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Game.Match.Hud;

/// <summary>A ribbon for one kind of event. It plays on the way to a model that has one, never for a model that is simply set.</summary>
public abstract class BannerViewModel<T> : Component, IAnimatedViewModel<T?> where T : class, IBannerModel
{
    protected BannerViewModel(AnimatedBanner banner) => this.Children(Banner = banner);

    public AnimatedBanner Banner { get; }

    public T? Model { set => Banner.CancelAnimation(); }

    public virtual Task TransitionToModel(T? newModel) =>
        newModel is { Show: true } ? Banner.Play(() => Layout(newModel), CreateTooltip(newModel)) : Task.CompletedTask;

    protected abstract void Layout(T model);

    /// <summary>What a lesson has to say about the event.</summary>
    protected virtual Tooltip? CreateTooltip(T model) => null;
}
