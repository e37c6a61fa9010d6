using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Game.Match.Hud;

/// <summary>Names an ability in the words of its card. In a duel there is room for its name only.</summary>
public sealed class AbilityBannerViewModel : BannerViewModel<AbilityBannerModel>
{
    readonly bool _isNarrow;
    readonly CardStatViewModel _defence;
    ITooltipService? _tooltipService;

    public AbilityBannerViewModel(AbilityBannerType type = AbilityBannerType.Normal) : base(type == AbilityBannerType.Attack
        ? new AnimatedBanner(centreY: 958, height: 110) { WaitTime = 0.8f, GivesWay = true }
        : new AnimatedBanner(height: 224) { Mode = AnimatedBanner.PlayMode.WaitForLast, WaitTime = 1.1f, GivesWay = true })
    {
        _isNarrow = type == AbilityBannerType.Attack;
        // Cards have icons in their texts. The footballer's name stays plain.
        Banner.Ribbon.Title.IsPlain = Banner.Ribbon.Below.IsPlain = false;
        _defence = new Box { Colour = Palette.Ink, Radius = 32 }.Centred(150, 64, partX: 0.87f).Children(
                Icon("shield", 40).At(18, 12, 40, 40),
                Plain("", Letters.Dela(40), TextAlign.Centre).At(58, 0, 80, 60).Out(out var number))
            .With(new CardStatViewModel { StatText = number, FormattingString = "+{0}" });
        Banner.Ribbon.Children(_defence);
    }

    /// <summary>The match waits for the ribbon only while the player has nothing to do but watch.</summary>
    public override async Task TransitionToModel(AbilityBannerModel? newModel)
    {
        await base.TransitionToModel(newModel);
        if (newModel is { Show: true } && (!newModel.PlayerIsAsked || newModel.Tooltip != null))
            await Banner.Passed;
    }

    void Initialise(ITooltipService? tooltipService) => _tooltipService = tooltipService;

    protected override void Layout(AbilityBannerModel model)
    {
        var (name, description) = _isNarrow ? ("", "") : (model.PlayerName ?? "", model.AbilityDescription ?? "");
        // It leaves free the card that has the ability, and before that the cards to pick from.
        if (!_isNarrow)
            Banner.CentreY = model.IsPlayer && !model.PicksAmongOpponents ? AnimatedBanner.OpponentsHalf : AnimatedBanner.PlayersHalf;
        Banner.SetBannerType(AnimatedBanner.BannerType.Action, model.IsPlayer);
        Banner.Ribbon.Say(name, model.AbilityTitle ?? "", description);
        _defence.Object.Active = model.Defence != null;
        _defence.Model = new CardStatModel(model.Defence ?? 0);
    }

    protected override Tooltip? CreateTooltip(AbilityBannerModel model) => model.Tooltip switch
    {
        AbilityBannerModel.TooltipType.Shotblocker => _tooltipService?.CreateTooltip("academy.shotblocker").WithTarget(_defence),
        AbilityBannerModel.TooltipType.FirstTouch =>
            _tooltipService?.CreateTooltip("academy.firstTouchAbilityActivated").WithTarget(Banner.Ribbon),
        _ => null,
    };
}
