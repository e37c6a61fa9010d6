using System.Globalization;
using System.Runtime.CompilerServices;
using Fieldmark.Art;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.MatchState.Models;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>A whole card, as it is collected or as it stands in a match.</summary>
public sealed class FullCardModel
{
    static readonly ConditionalWeakTable<CardData, FullCardModel> Faces = [], PrintedFaces = [];

    public FullCardModel(CardData? data, bool isPrintingMode = false) =>
        (DetailsModel, ImageId) = (new FullCardDetailsModel(data, isPrintingMode), data?.Id);

    public FullCardModel(CharacterModel card, bool isPrintingMode = false) =>
        (DetailsModel, ImageId) = (new FullCardDetailsModel(card, isPrintingMode), card.State.Id);

    public FullCardDetailsModel DetailsModel { get; }

    /// <summary>The id of the card's picture.</summary>
    public string? ImageId { get; }

    /// <summary>The same model for as long as the card is defined the same, so that views can tell when they have nothing to do.</summary>
    public static FullCardModel Of(CardData? card) => Of(card, isPrintingMode: false);

    /// <inheritdoc cref="Of(CardData?)"/>
    public static FullCardModel Of(CardData? card, bool isPrintingMode) => card == null
        ? new(card, isPrintingMode)
        : (isPrintingMode ? PrintedFaces : Faces).GetValue(card, card => new(card, isPrintingMode));
}

/// <summary>What is live on a card: all that changes with the match or the language.</summary>
public sealed class FullCardDetailsModel
{
    public FullCardDetailsModel(CardData? data, bool isPrintingMode)
    {
        IsPrintingMode = isPrintingMode;
        SkillTypesModel = new(data);
        (Cost, Attack, Defence, Skill) =
            (new(data?.Cost ?? default), new(data?.Attack ?? default), new(data?.Defence ?? default), new(data?.Skill ?? default));
        if (data == null)
            return;
        (FirstName, SecondName, PlayerPosition, Club) = (data.FirstName, data.SecondName, data.Position, data.Club);
        (CardNumber, CardTier, CardWave, Season, AbilityText) = (data.Number, data.Tier, data.Wave, data.Season, data.AbilityText);
        if (data.Variant?.Type == "parallel"
            && int.TryParse(data.Variant.Code, NumberStyles.None, CultureInfo.InvariantCulture, out var copies))
            Finish = CardFacts.FinishOf(copies);
        ParallelsIndex = CardToParallelsIndex.GetParallelsIndex(data.Variant?.Type, data.Variant?.Code) is > 0 and var index ? index
            : PrintOf(Finish);
    }

    public FullCardDetailsModel(CharacterModel card, bool isPrintingMode)
    {
        (IsPrintingMode, IsInMatch) = (isPrintingMode, true);
        SkillTypesModel = new(card.Data);
        (Cost, Attack, Defence, Skill) = (new(card.State.Cost), new(card.State.Attack), new(card.State.Defence), new(card.State.Skill));
        (FirstName, SecondName, PlayerPosition, Club) =
            (card.Data.FirstName, card.Data.SecondName, card.Data.Position, card.CardData?.Club);
        if (card.CardData is { } data)
            (CardNumber, CardTier, CardWave, Season, AbilityText) = (data.Number, data.Tier, data.Wave, data.Season, data.AbilityText);
    }

    public string? FirstName { get; }

    public string? SecondName { get; }

    /// <summary>Names and rules of the abilities, with markup.</summary>
    public string? AbilityText { get; }

    public bool HasAbility => !string.IsNullOrWhiteSpace(AbilityText);

    public PlayerPosition PlayerPosition { get; }

    public string? Club { get; }

    public string? CardNumber { get; }

    public CardTier CardTier { get; }

    public CardWave CardWave { get; }

    /// <summary>None for a card that this client doesn't know.</summary>
    public int? Season { get; }

    /// <summary>0 for the ordinary print, 1 to 3 the rarer the print is, 4 for the large ones.</summary>
    public int ParallelsIndex { get; }

    /// <summary>What its rim is printed with.</summary>
    public Finish Finish { get; }

    public CardStatModel Cost { get; }

    public CardStatModel Attack { get; }

    public CardStatModel Defence { get; }

    public CardStatModel Skill { get; }

    public SkillTypeContainerModel SkillTypesModel { get; }

    /// <summary>The card is shown as it comes out of the press.</summary>
    public bool IsPrintingMode { get; }

    public bool IsInMatch { get; }

    /// <summary>Prints of other numbers look like the one whose rim they share.</summary>
    static int PrintOf(Finish finish) => finish switch
    {
        Finish.Gold => 3,
        Finish.Ember => 2,
        Finish.Sea => 1,
        Finish.Mint => 4,
        _ => 0,
    };
}
