/*
 * Setting the model runs Show, which starts the caption and launches all items without waiting for
 * any of them. Items come from a pool and go back to it on landing, so flights of successive
 * rewards can overlap, each keeping its own reward. The caption is shared: a newer reward takes it
 * over. The first landing reports completion, through which BasicRewardLocationLoader acknowledges
 * the reward while other items may still be flying.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Rewards.FlyIn;

/// <summary>Says what was won, and lets a handful of items fly from there to where it counts. Those under way fly on.</summary>
public sealed class BasicRewardScreenViewModel : ModelView<BasicRewardScreenModel>
{
    /// <summary>Seconds: the caption is read before the first item leaves, and the others follow one by one.</summary>
    const float Lead = 0.35f, Stagger = 0.06f;

    static readonly Vector2 Origin = new(Stage.Width / 2, 1060);

    /// <summary>Where the tab of the home page is, for rewards that come while another page is in view.</summary>
    static readonly Vector2 DefaultTarget = new(675, 1782);

    /// <summary>
    /// Holds landed, hidden items only; a new one is made when it is empty.
    /// </summary>
    readonly Stack<BasicRewardViewModel> _pool = [];
    readonly Label _captionText = Text("", Letters.Dela(52), TextAlign.Centre), _nameText = Plain("", Letters.Bold(42), TextAlign.Centre);
    readonly SceneObject _caption;
    readonly Glide _captionSize;

    public BasicRewardScreenViewModel()
    {
        _caption = new Column { Padding = new Insets(44, 24), Alignment = new Vector2(0.5f) }
            .And(new Box { Colour = Palette.Ink, Radius = 40, Shadow = new Shadow(0, 16, 40, Palette.Shadow) })
            .And(new ContentSizeFitter { HorizontalFit = FitMode.PreferredSize, VerticalFit = FitMode.PreferredSize })
            .Centred(0, 0, 0, 0, Origin.X, Origin.Y).Children(_nameText, _captionText.Sized(0, 80)).Hidden();
        // Size 0 also switches the caption off, so this one value drives both scale and
        // visibility.
        _captionSize = new Glide(this, size => _caption.Scaled(size).Active = size > 0);
        this.Children(_caption);
    }

    protected override void Show(BasicRewardScreenModel model)
    {
        this.PostSound(AudioIds.EVENTS.UI_GACHA_REWARD_CONSUMABLE);
        this.PostSound(AudioIds.EVENTS.UI_BANNERWHOOSH_IN);
        ShowCaption(model);
        var place = model.Target?.Object is { } target ? target.StageMiddle : DefaultTarget;
        var (from, to) = model.Config.Leaves ? (place, Origin) : (Origin, place);
        // Items leave after 0.35, 0.41, 0.47 seconds and so on. ItemsFor gives at least 1, so
        // there is a first item to report completion even for an amount of 0.
        for (var item = 0; item < model.Config.ItemsFor(model.Amount); item++)
            Fly(model, new(model.Config, from, to, Lead + item * Stagger), isFirst: item == 0);
    }

    async void ShowCaption(BasicRewardScreenModel model)
    {
        _captionText.LocText = new(model.Config.Caption, model.Amount);
        _captionText.Colour = model.Config.Colour;
        _nameText.Text = model.Name ?? "";
        _nameText.Object.Active = model.Name != null;
        _captionSize.Set(0);
        await _captionSize.To(1, 0.25f, Ease.Spring);
        // If another reward came while the caption grew, hiding it is left to that reward's call.
        if (ReferenceEquals(Model, model))
            await _captionSize.To(0, 0.15f, Ease.In, delay: 0.9f);
    }

    async void Fly(BasicRewardScreenModel reward, BasicRewardModel flight, bool isFirst)
    {
        if (!_pool.TryPop(out var item))
            Object.Insert(0, item = new());
        await item.Fly(flight);
        if (IsDestroyed)
            return;
        _pool.Push(item);
        // Checked on landing because the target can go away during the flight. A reward that
        // leaves starts at the target, which then has nothing to receive.
        if (!reward.Config.Leaves && reward.Target is { IsLive: true } target)
            target.Receive();
        if (!isFirst)
            return;
        this.PostSound(AudioIds.EVENTS.UI_GACHA_REWARD_CURRENCY);
        reward.OnComplete();
    }
}
