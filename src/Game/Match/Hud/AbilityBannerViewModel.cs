using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Tooltips;

namespace Fieldmark.Game.Match.Hud;

/// <summary>Says whose ability takes effect, and what it does.</summary>
public sealed class AbilityBannerViewModel : BannerViewModel<AbilityBannerModel>
{
    /// <param name="Words">Where its texts lie.</param>
    /// <param name="IdEnd">How its id ends, where two abilities are of one type.</param>
    public sealed record AbilityString(AbilityType Ability, string Words, string IdEnd = "")
    {
        public LocalizedString Title => $"ability.ribbon.{Words}.title";

        public LocalizedString Subtitle => $"ability.ribbon.{Words}.text";

        public bool IsAbout(AbilityBannerModel model) =>
            model.Ability == Ability && model.AbilityId.EndsWith(IdEnd, StringComparison.Ordinal);
    }

    /// <summary>
    /// A card prints when its ability works, and speaks to its owner. The ribbon says what has just happened, to either side. Only an
    /// ability that is unknown here speaks in the card's own words.
    /// </summary>
    static readonly AbilityString[] AbilityStrings =
    [
        new(AbilityType.Activate, "Stun", "_STUN"),
        new(AbilityType.Activate, "Surge", "_BOOST"),
        .. ((AbilityType[])[
            AbilityType.Champion, AbilityType.Deploy, AbilityType.FirstTouch, AbilityType.Playmaker, AbilityType.Resilience,
            AbilityType.Revitalizer, AbilityType.Shotblocker, AbilityType.TikiTaka, AbilityType.ZonalMarking,
        ]).Select(static ability => new AbilityString(ability, $"{ability}")),
    ];

    readonly bool _isInDuel;
    readonly CardStatViewModel _defence;
    ITooltipService? _tooltipService;

    public AbilityBannerViewModel(AbilityBannerType type = AbilityBannerType.Normal) : base(type == AbilityBannerType.Attack
        ? new AnimatedBanner(centreY: 958, height: 208) { WaitTime = 0.9f, GivesWay = true }
        : new AnimatedBanner(height: 224) { Mode = AnimatedBanner.PlayMode.WaitForLast, WaitTime = 1.1f, GivesWay = true })
    {
        _isInDuel = type == AbilityBannerType.Attack;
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
        var name = model.PlayerName ?? "";
        // It leaves free the card that has the ability, and before that the cards to pick from.
        if (!_isInDuel)
            Banner.CentreY = model.IsPlayer && !model.PicksAmongOpponents ? AnimatedBanner.OpponentsHalf : AnimatedBanner.PlayersHalf;
        Banner.SetBannerType(AnimatedBanner.BannerType.Action, model.IsPlayer);
        if (Array.Find(AbilityStrings, words => words.IsAbout(model)) is { } words)
            Banner.Ribbon.SayOf(name, words.Title, new(words.Subtitle, Values(("Own", model.IsPlayer))));
        else
            Banner.Ribbon.Say(name, model.AbilityTitle ?? "", model.AbilityDescription ?? "");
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
