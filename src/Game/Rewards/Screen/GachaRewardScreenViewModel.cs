/*
 * Runs the rewards of one model through a presentation that can be cancelled, and then shows the
 * summary. TransitionToModel clears the last run in Begin and fills the queue; ShowRewardsProcess
 * takes one bundle at a time from it and awaits the reward view. Presses go to the trigger they
 * share, while the button that opens all cancels _openingStopped, which ends the waits with an
 * exception that leads on to the summary. After that wait, _model tells a run whether the screen
 * is still its own.
 */
using System.Diagnostics.CodeAnalysis;
using System.Reactive.Disposables;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.Ui.Score;
using Fieldmark.Engine.Sound;
using Fieldmark.Game.Rewards.Card;
using Fieldmark.Game.Rewards.Opening;
using Fieldmark.Game.Rewards.Summary;

namespace Fieldmark.Game.Rewards.Screen;

/// <summary>Presents the rewards one at a time and then all together. Whatever happens on the way, it ends at the summary.</summary>
public sealed class GachaRewardScreenViewModel : Component, IAnimatedViewModel<GachaRewardScreenModel?>
{
    const float OpenRewardTier = 5;

    readonly GachaRewardViewModel _rewardView = new();
    readonly GachaScreenCollectionValueViewModel _score = new();
    readonly NewCardGachaScreenViewModel _newCard = new();
    readonly RewardSummary _summary = new();
    readonly Label _counterText = Plain("", Letters.Figures(46), TextAlign.Centre);
    readonly Label _hintText = Plain("", Letters.Bold(36), TextAlign.Centre);
    readonly SceneObject _opening, _openingControls, _counter;
    readonly Glide _shown, _hintShown;
    readonly Queue<BundleRewardData> _rewardQueue = [];

    /// <summary>Every single reward so far, with those of the packs in their place.</summary>
    readonly List<SingleRewardData> _finalRewards = [];

    readonly Button _openAllButton = Button("rewards.opening.openAll", ButtonLook.Chalk, 42);
    readonly SerialDisposable _rewardStream = new();
    GachaRewardScreenModel? _model;
    NextAnimationTrigger? _trigger;
    /// <summary>
    /// A cancelled source stays cancelled, so both are replaced: the first in Begin for a new
    /// model, the second for a card that brings points.
    /// </summary>
    CancellationTokenSource _openingStopped = new(), _scoreHurried = new();
    Action? _onContinue;

    public GachaRewardScreenViewModel()
    {
        var next = new Button().And(new ButtonAudio { AudioEventOnClick = null });
        var hint = new Box { Colour = Palette.Ink, Radius = 34 }.With(new Layer { Alpha = 0 }).Children(_hintText);
        var whole = new Layer();
        next.Clicked += () => _trigger?.Press();
        // Also a press that doesn't count yet is answered.
        var nudge = new Glide(this, pressed => _rewardView.Scaled(1 + 0.012f * pressed));
        // Pressing swells the reward by 1.2% and letting go brings it back, whether or not the
        // trigger takes the press.
        next.StateChanged += state => nudge.To(state == WidgetState.Pressed ? 1 : 0, 0.08f).RunOn();
        _openAllButton.Clicked += OpenAll;
        _summary.ContinueButton.Clicked += Continue;
        _shown = new Glide(this, shown => whole.Alpha = shown);
        _hintShown = new Glide(this, shown => hint.Alpha = shown);
        _counter = new Box { Colour = Palette.Ink, Radius = 38 }.Children(_counterText).Hidden();
        _openingControls = new SceneObject("Controls").Children(
            _newCard.At(290, 292, 500, 92),
            hint.At(280, 1466, 520, 68),
            _score.At(40, 1772, 350, 96).Hidden(),
            _counter.At(440, 1782, 200, 76),
            _openAllButton.At(740, 1768, 300, 112));
        _opening = new SceneObject("Opening", _rewardView, next, _openingControls).And(new StageCover());
        this.And(whole).Blocking().Children(_opening, _summary.Hidden());
    }

    /// <summary>Shows the summary at once, of what is not in packs.</summary>
    public GachaRewardScreenModel? Model
    {
        set
        {
            // Null also stops the run before it and empties the lists; it just shows nothing new.
            if (!Begin(value))
                return;

            _opening.Active = false;
            ShowSummary(value, [.. value.InitialRewards.OfType<SingleRewardData>()], animated: false).RunOn();
        }
    }

    public async Task TransitionToModel(GachaRewardScreenModel? newModel)
    {
        if (!Begin(newModel))
            return;

        (_opening.Active, _openingControls.Active, _summary.Object.Active) = (true, true, false);
        foreach (var reward in newModel.InitialRewards)
            QueueReward(reward);
        // Subscribed once the initial rewards are in the queue, so that those from the stream come
        // behind them. Begin drops the subscription when another model is set.
        _rewardStream.Disposable = newModel.RewardStream?.Subscribe(QueueReward);
        try
        {
            // The trigger is stored before the process starts, so that presses and the prompt find
            // it during the run.
            await ShowRewardsProcess(newModel, _trigger = new(this, _openingStopped.Token));
        }
        catch (OperationCanceledException)
        {
            // The player wants to see all at once, or the screen is no longer this model's.
        }
        catch (Exception e)
        {
            // A failure costs the rest of the presentation but not the summary: it is logged, and
            // the method goes on below.
            Runtime.Log.Exception(e);
        }

        // Another model may have begun during the wait, and StopOpening would then cancel that
        // one's run. References are compared because records with equal contents are equal to ==.
        if (IsDestroyed || !ReferenceEquals(_model, newModel))
            return;

        StopOpening();
        _openingControls.Active = false;
        // The summary gets a copy, since QueueReward can still add to the list and Begin clears
        // it.
        await ShowSummary(newModel, [.. _finalRewards], animated: true);
    }

    /// <summary>Presents it after the others, and sums it up with them.</summary>
    public void QueueReward(BundleRewardData reward)
    {
        _rewardQueue.Enqueue(reward);
        // A pack counts by its contents: a pack of five and one currency reward are two entries in
        // the queue, but six here.
        _finalRewards.AddRange(reward is PackRewardData pack ? pack.Contents : [(SingleRewardData)reward]);
        // A single thing lies open already.
        _openAllButton.Object.Active = _finalRewards.Count > 1;
    }

    protected override void OnEnable()
    {
        _shown.Set(0);
        _shown.To(1, Client.Kit.Popup.EnterSeconds).RunOn();
    }

    /// <summary>
    /// OnDestroy is the counterpart: it posts the end of the sequence and sets the parameter back
    /// to 0.
    /// </summary>
    protected override void Start()
    {
        this.PostSound(AudioIds.EVENTS.UI_GACHA_SEQUENCE_START);
        Runtime.Sounds.SetParameter(AudioIds.GAME_PARAMETERS.ITEMTIER, OpenRewardTier);
    }

    protected override void Update()
    {
        // Asked anew in each update, because a prompt falls due by the passing of time and no
        // event announces it. Without a trigger there is none, and the hint fades out.
        ShowPrompt(_trigger?.DuePrompt);
        // The opening stays beneath the summary until it is covered, so that it doesn't vanish in
        // plain sight. Switching it off makes this condition false, so the reset isn't repeated.
        if (_opening.Active && _summary.CoversAll)
        {
            _rewardView.ResetObjects();
            _opening.Active = false;
        }
    }

    protected override void OnDestroy()
    {
        // Ends the waits of a run that is still going; the check of IsDestroyed then keeps it from
        // showing the summary.
        StopOpening();
        _rewardStream.Dispose();
        Runtime.Sounds.Post(AudioIds.EVENTS.UI_GACHA_SEQUENCE_END);
        Runtime.Sounds.SetParameter(AudioIds.GAME_PARAMETERS.ITEMTIER, 0);
    }

    /// <summary>
    /// A pack has one sound, whatever is in it. A single reward goes by its type, and a type that
    /// isn't listed gives null.
    /// </summary>
    static SoundId? AwardAudio(BundleRewardData reward) => reward switch
    {
        PackRewardData => AudioIds.EVENTS.UI_GACHA_REWARD_CARDPACK,
        SingleRewardData { RewardType: RewardType.Currency } => AudioIds.EVENTS.UI_GACHA_REWARD_CURRENCY,
        SingleRewardData { RewardType: RewardType.Cosmetic or RewardType.Pass } => AudioIds.EVENTS.UI_GACHA_REWARD_COSMETIC,
        SingleRewardData { RewardType: RewardType.Consumable } => AudioIds.EVENTS.UI_GACHA_REWARD_CONSUMABLE,
        _ => default(SoundId?),
    };

    /// <summary>
    /// Both ways of setting a model start here. The old run has to be stopped before the new source
    /// is assigned, or StopOpening would cancel the new one. The result is false for null, so
    /// callers can use the model without a further check.
    /// </summary>
    bool Begin([NotNullWhen(true)] GachaRewardScreenModel? model)
    {
        StopOpening();
        _rewardStream.Disposable = null;
        _rewardQueue.Clear();
        _finalRewards.Clear();
        (_model, _onContinue, _openingStopped) = (model, model?.OnContinuePressed, new());
        return model != null;
    }

    void ShowPrompt(Prompt? prompt)
    {
        // The target of the glide decides, not its present value: a fade under way is thus not
        // started again by the next update. The text stays as it is while the hint fades out.
        var isShown = _hintShown.Target > 0;
        if (prompt != null && !isShown)
        {
            _hintText.LocText = prompt.Text;
            _hintShown.To(1, 0.3f).RunOn();
        }
        else if (prompt == null && isShown)
        {
            _hintShown.To(0, 0.08f).RunOn();
        }
    }

    /// <summary>
    /// Just cancels: TransitionToModel catches the exception and goes on to the summary. Sounds
    /// don't follow the token, so these two are faded out here.
    /// </summary>
    void OpenAll()
    {
        _openingStopped.Cancel();
        foreach (var sound in (SoundId[])["CARD_RISING", AudioIds.EVENTS.UI_GACHA_CARD_SLAM])
            Runtime.Sounds.Stop(sound, fadeSeconds: 0.2f);
    }

    /// <summary>
    /// Can be called repeatedly, as cancelling a source again does nothing more. Without a trigger,
    /// presses have no effect.
    /// </summary>
    void StopOpening()
    {
        _trigger = null;
        _openingStopped.Cancel();
        _scoreHurried.Cancel();
    }

    async Task ShowRewardsProcess(GachaRewardScreenModel model, NextAnimationTrigger trigger)
    {
        // The loader hands the model over before it shows the screen.
        await trigger.Until(() => IsLive);
        _score.SetPointsValue(model.StartingCollectionValue);
        // The queue is looked at again after each bundle, so rewards that streamed in meanwhile
        // get their turn. The process ends when it finds the queue empty.
        while (_rewardQueue.TryDequeue(out var reward))
        {
            var pack = reward as PackRewardData;
            // A single reward becomes a list of one without a pack id, so that it takes the same
            // way through the reward view as a pack.
            var cards = new GachaCardContainerModel(pack?.Contents ?? [(SingleRewardData)reward], model.CardBackId).Models!;
            this.PostSound(AwardAudio(reward));
            await _rewardView.TransitionToModel(new(pack?.PackId, cards, trigger)
            {
                OnCardAsked = number => ShowCounter(number, cards.Count),
                OnCardTurned = card => ShowNewCardBanner(model, card.Data.CollectionValueDelta),
            });
        }
    }

    /// <summary>Nobody has to wait for the score of the last card: it is counted up at once.</summary>
    void ShowCounter(int number, int count)
    {
        _scoreHurried.Cancel();
        _score.HideGain();
        _newCard.Model = new(IsNewCard: false);
        // A number of 0 hides the counter; 2 with a count of 5 shows it with those two figures.
        _counter.Active = number > 0;
        _counterText.LocText = new LocTextData("rewards.opening.counter", number, count);
    }

    void ShowNewCardBanner(GachaRewardScreenModel model, int deltaPoints)
    {
        _score.Model = new(model.ShowCollectionScore);
        // A card is taken as new when it changes the value of the collection. With 0 there is
        // neither a banner nor anything to count up.
        if (deltaPoints == 0)
            return;

        _scoreHurried = new();
        _newCard.TransitionToModel(new(IsNewCard: true)).RunOn();
        _score.UpdatePoints(deltaPoints, _scoreHurried.Token).RunOn();
    }

    /// <summary>
    /// Null instead of a starting value tells the summary that this model shows no collection
    /// score.
    /// </summary>
    Task ShowSummary(GachaRewardScreenModel model, List<SingleRewardData> rewards, bool animated) =>
        _summary.Show(rewards, model.CardBackId, model.ShowCollectionScore ? model.StartingCollectionValue : null, animated);

    /// <summary>Once a model, however often the player clicks.</summary>
    void Continue()
    {
        if (_onContinue is not { } leave)
            return;

        // Cleared before the call, so that a second click, even one during it, finds nothing to
        // run.
        _onContinue = null;
        _shown.To(0, Client.Kit.Popup.LeaveSeconds).RunOn();
        leave();
    }
}
