using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.MatchState.Document;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Game.Match.Prompts;

namespace Fieldmark.Game.Match.Hud;

/// <summary>An ability takes effect.</summary>
public sealed record AbilityBannerModel() : IBannerModel
{
    /// <summary>What a lesson explains while the ribbon is up.</summary>
    public enum TooltipType { Shotblocker = 0, FirstTouch = 1 }

    public AbilityBannerModel(GameModel game, AbilityBannerType abilityBannerType) : this()
    {
        if (game.State.ActiveAbility is not { ShowBanner: true } active || active.Uid == game.LastState?.ActiveAbility?.Uid
            || !ScreenIsCorrect(game, abilityBannerType))
            return;
        // The cards to pick from fill the screen, and say enough by themselves.
        if (game.Asked<PickCardsFromSelectionPayload>(InputRequired.PickCardsFromSelection) != null)
            return;
        (Show, Ability, IsPlayer) = (true, active.AbilityType, active.Team == game.PlayerIndex);
        AbilityId = active.LocalStateId ?? "";
        PlayerIsAsked = game.State.InputRequired?.TeamIndex == game.PlayerIndex;
        PicksAmongOpponents = game.OpponentTeam.Cards.Any(static card => card.CanBeSelected);
        if (active is { Team: >= 0, Character: >= 0 })
        {
            var card = game.Teams[active.Team].Cards[active.Character];
            var words = card.CardData?.Abilities.FirstOrDefault(ability => ability.Id == active.LocalStateId);
            PlayerName = $"{card.Data.FirstName} {card.Data.SecondName}".Trim();
            AbilityTitle = words?.Title.RemoveRichTextIgnoreTags("sprite");
            AbilityDescription = words?.Explanation.RemoveRichTextIgnoreTags("sprite");
        }
        if (Ability == AbilityType.Shotblocker)
            Defence = MatchJson.Read<ShotblockerPayload>(active.Payload)?.Boost;
        Tooltip = (Ability == AbilityType.Shotblocker, game.Ftue.Stage) switch
        {
            (true, "firstAttackGoalkeeper") => TooltipType.Shotblocker,
            (false, "firstTouchAbilityActivated") => TooltipType.FirstTouch,
            _ => null,
        };
    }

    public bool Show { get; init; }

    public AbilityType Ability { get; init; }

    /// <summary>The one that is printed on the card.</summary>
    public string AbilityId { get; init; } = "";

    public string? AbilityTitle { get; init; }

    public string? AbilityDescription { get; init; }

    /// <summary>The footballer who has the ability.</summary>
    public string? PlayerName { get; init; }

    /// <summary>What a shotblocker adds.</summary>
    public int? Defence { get; init; }

    public bool IsPlayer { get; init; }

    /// <summary>It is the player's move in the same state.</summary>
    public bool PlayerIsAsked { get; init; }

    /// <summary>That move is to pick one of the opponent's cards.</summary>
    public bool PicksAmongOpponents { get; init; }

    public TooltipType? Tooltip { get; init; }

    /// <summary>During an attack its screen announces abilities, otherwise the pitch does.</summary>
    public static bool ScreenIsCorrect(GameModel game, AbilityBannerType abilityBannerType) =>
        abilityBannerType == (string.IsNullOrEmpty(game.State.Attack?.Id) ? AbilityBannerType.Normal : AbilityBannerType.Attack);
}
