using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Match.Hand;

/// <summary>A card in a hand, and what may be done with it.</summary>
public sealed class HandCardModel(CharacterModel card, string? cardBackId)
{
    public enum TooltipType { SkillBoostIntro }

    public int CardIndex { get; } = card.CardIndex;

    public bool Player { get; } = card.IsPlayer;

    public FullCardModel CardModel { get; } = new(card);

    public bool IsFast { get; } = card.Data.Fast;

    public string? CardBackId { get; } = cardBackId;

    public bool Draggable { get; } = card.IsPlayer;

    /// <summary>The pointer can meet it. The lesson about previews leaves only its own card.</summary>
    public bool Interactable { get; } =
        card.IsPlayer && (card.Team.Game.Ftue.Stage != "previewCardRework" || PitchCardCues.IsPointedAt(card));

    /// <summary>It is being placed or discarded.</summary>
    public bool Interacting { get; } = card.Placing || card.Discarding;

    public bool CanPlace { get; } = card.CanPlace;

    public bool CanPlaceGoalkeeper { get; } = card.CanPlaceGoalkeeper;

    public bool CanDiscard { get; } = card.CanDiscard;

    public bool CanSkillBoost { get; } = card.CanSkillBoost;

    /// <summary>There is somewhere to drop it.</summary>
    public bool IsPlayable => CanPlace || CanPlaceGoalkeeper || CanDiscard || CanSkillBoost;

    /// <summary>The player's request names it, also while he has another card in his hand and this one stays where it is.</summary>
    public required bool IsAskedFor { get; init; }

    public bool IsDark => Player && !IsAskedFor && !IsExplained;

    /// <summary>The player can do something with it, and isn't doing that already.</summary>
    public bool IsOutlined => IsExplained || Player && IsAskedFor && !Interacting;

    public TooltipType? Tooltip { get; } = PitchCardCues.NewCueAbout(card) == "skillBoostIntro" ? TooltipType.SkillBoostIntro : null;

    public bool ShowHandIntroRework { get; } = card.IsPlayer && card.Team.Game.Ftue.NewStage == "handIntroRework";

    public bool ShowAttackIntroRework { get; } = card.Team.Game.Ftue.Stage == "attackIntroRework" && PitchCardCues.IsPointedAt(card);

    public bool ShowPreviewCardRework { get; } = card.Team.Game.Ftue.Stage == "previewCardRework" && PitchCardCues.IsPointedAt(card);

    /// <summary>A lesson speaks of it.</summary>
    public bool IsExplained => ShowHandIntroRework || ShowAttackIntroRework || ShowPreviewCardRework;

    public Action? ShowDetail { get; set; }

    /// <summary>Told when it was let go where it can't be played: where it lies, and what it was over.</summary>
    public Action<SceneObject, SceneObject?>? Refused { get; set; }

    /// <summary>Told when the card is lifted to be read, and when that is over.</summary>
    public Action<bool>? ShowPreview { get; set; }
}
