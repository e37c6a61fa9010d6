/*
 * Lays out the card, its ability keys and two panels once, and fills them from each
 * DetailCardModel. Show marks the chosen key, opens the panel that suits the ability's type and
 * then deals with the tooltip. Enabling the view plays a sound and fades it in; disabling it
 * clears the tooltip. Closing is left to the model: the button and a click beside the panels both
 * end in Close, which calls the model's CloseClicked.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Game.Match.Cards;

/// <summary>Shows one card over the match, with its abilities to read and to use. It is born hidden.</summary>
public sealed class DetailCardViewModel : ModelView<DetailCardModel>, IPointerClick
{
    /// <summary>
    /// The height follows from the width, so the card keeps the proportions of CardLayout.
    /// </summary>
    const float CardWidth = 612, CardHeight = CardWidth * CardLayout.Height / CardLayout.Width;

    /// <summary>How far down a card lies that has nothing below it.</summary>
    const float Alone = 420;

    readonly FullCardViewModel _card = new();
    readonly Box _highlight = new() { Radius = 50 };
    readonly AbilityKeyActivateViewModel _abilityActivate = new();
    readonly AbilityKeyDescriptionViewModel _abilityDescription = new();
    readonly AbilityKeyIconContainerViewModel _abilityIcons = new() { Template = static () => new() };
    readonly Button _closeButton = CloseButton();
    readonly SceneObject _content;
    readonly Glide _shown;
    ITooltipService? _tooltipService;
    TooltipHandle? _tooltip;

    public DetailCardViewModel()
    {
        // The highlight comes before the card and is 12 larger on every side, so it shows as a rim
        // around it. Both panels start at the same spot, which works because Show activates at
        // most one of them.
        _content = new SceneObject("Content",
            _highlight.At(234 - 12, 74 - 12, CardWidth + 24, CardHeight + 24),
            _card.At(234, 74, CardWidth, CardHeight),
            _closeButton.At(936, 74, 84, 84),
            _abilityIcons.And(new Row { Spacing = 56, Alignment = new Vector2(0.5f) }).At(40, 986, 1000, 124),
            _abilityActivate.At(80, 1168, 920, 560),
            _abilityDescription.At(80, 1168, 920, 380));
        var (behind, layer) = (new BlurBehind(), _content.With(new Layer()));
        // One glide moves the blur and the content, so they stay in step: halfway, both have an
        // alpha of 0.5 and the content a scale of 0.97.
        _shown = new Glide(this, shown =>
        {
            behind.Alpha = layer.Alpha = shown;
            _content.Scaled(float.Lerp(0.94f, 1, shown));
        });
        _closeButton.Clicked += Close;
        this.And(behind).Hidden().Children(_content);
    }

    public SceneObject? CostRectTransform => _card.CostRectTransform;

    public SceneObject? AttackRectTransform => _card.AttackRectTransform;

    public SceneObject? DefendRectTransform => _card.DefendRectTransform;

    /// <summary>Where the ability can best be read: on its panel, or else on the card.</summary>
    public SceneObject? AbilityRectTransform =>
        _abilityActivate.Object.Active ? _abilityActivate
        : _abilityDescription.Object.Active ? _abilityDescription
        : _card.AbilityRectTransform;

    public void HighlightAttackStat(bool highlighted) => _card.HighlightAttackStat(highlighted);

    public void HighlightDenfenceStat(bool highlighted) => _card.HighlightDefenceStat(highlighted);

    public void HighlightEnergy(bool highlighted) => _card.HighlightEnergy(highlighted);

    /// <summary>A click beside the panels closes it too.</summary>
    public void OnClick(PointerData pointer)
    {
        // Over is this object just where nothing else lies under the pointer; a click on the card
        // or a panel leaves the view open.
        if (pointer.Over == Object)
            Close();
    }

    void Initialise(ITooltipService? tooltipService) => _tooltipService = tooltipService;

    protected override void OnEnable()
    {
        this.PostSound(AudioIds.EVENTS.UI_CARD_EXPAND_BIG);
        // Back to 0 first, or a second opening would start from the 1 where the last one ended and
        // show no fade.
        _shown.Set(0);
        _shown.To(1, Client.Kit.Popup.EnterSeconds).RunOn();
    }

    protected override void OnDisable() => ClearTooltip();

    protected override void Show(DetailCardModel model)
    {
        var (keys, chosen) = (model.AbilityKeyIconContainerModel.Models!, model.AbilityKeyIconModel);
        // DetailCardModel.Select doesn't mark the keys, so it is done here, before the icons get
        // them and read Selected. Ids are compared because the key chosen at first is an object of
        // its own, made in the model's constructor, and not one from this list.
        foreach (var key in keys)
            key.Selected = key.Id == chosen.Id;
        _card.Model = model.CardModel;
        _abilityIcons.Model = model.AbilityKeyIconContainerModel;
        // Without abilities the space below is empty, so everything moves down and the card's top
        // goes from 74 to 494.
        _content.Moved(0, keys.Count == 0 ? Alone : 0);
        _closeButton.Object.Active = model.CloseClicked != null;
        _highlight.Enabled = model.CanBePlayed || model.CanDiscard;
        // A card that can be both played and discarded gets the discard colour.
        _highlight.Colour = model.CanDiscard ? Palette.Error : Palette.Lamp;

        _abilityActivate.Object.Active = chosen.AbilityIconModel.Type == AbilityType.Activate;
        _abilityActivate.Description.Model = model.AbilityKeyDescriptionModel;
        _abilityActivate.Model = model.AbilityKeyActivateModel;
        // Relies on the order of AbilityType: values above Activate get the description panel,
        // values below it get neither panel.
        _abilityDescription.Object.Active = chosen.AbilityIconModel.Type > AbilityType.Activate;
        _abilityDescription.Model = model.AbilityKeyDescriptionModel;
        ShowTooltip(model);
    }

    void ShowTooltip(DetailCardModel model)
    {
        // Show runs again for each model, so the old tooltip has to go before its handle is
        // overwritten and can no longer be cleared.
        ClearTooltip();
        // A tooltip needs both the tutorial's request and an ability that can be activated now.
        // Without a service the whole chain is skipped and the handle stays null.
        if (model is { Tooltip: DetailCardModel.TooltipType.TriggerAbility, AbilityKeyActivateModel.CanActivate: true })
            _tooltip = _tooltipService?.CreateTooltip("academy.triggerAbility", "trigger_ability", null, TooltipPositioningType.Below)
                .WithTarget(_abilityActivate.Button).Show();
        if (_tooltipService?.ShouldSendFtueEvent() == true)
            _tooltipService.SendFtueEvent();
    }

    void ClearTooltip()
    {
        _tooltip?.Clear();
        _tooltip = null;
    }

    public void Close()
    {
        // Without CloseClicked nothing happens, not even the sound. This keeps a click beside the
        // panels from closing a card whose ability must be used.
        if (!IsLive || Model?.CloseClicked is not { } close)
            return;
        this.PostSound(AudioIds.EVENTS.UI_CARD_SHRINK_BIG);
        close();
    }
}
