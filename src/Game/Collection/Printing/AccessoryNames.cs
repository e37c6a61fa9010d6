/*
 * Maps five kinds of printing accessory to the keys of two texts, a name and an explanation.
 * AccessoryItemViewModel looks up both tables with the same type for one row, so a type needs an
 * entry in each to have both texts.
 */
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.PlayerState.Printing;

namespace Fieldmark.Game.Collection.Printing;

/// <summary>What comes with printed cards, and what it is good for.</summary>
public static class AccessoryNames
{
    /// <summary>
    /// The keys can't be built from the type's name: FieldmarkBox is found under box, and
    /// PennySleeve under sleeve.
    /// </summary>
    public static BaseMapping<CardPrintingAccessoryType, LocalizedString> AccessoryTypeToLocalizedStringMapping { get; } = new(
        default, default,
        new(CardPrintingAccessoryType.MagneticCase, "printing.accessories.magneticCase.name"),
        new(CardPrintingAccessoryType.FieldmarkBox, "printing.accessories.box.name"),
        new(CardPrintingAccessoryType.PennySleeve, "printing.accessories.sleeve.name"),
        new(CardPrintingAccessoryType.TopLoader, "printing.accessories.topLoader.name"),
        new(CardPrintingAccessoryType.SliderBox, "printing.accessories.sliderBox.name"));

    /// <summary>
    /// Same types and key stems as in the name table; only the last part of the key differs.
    /// </summary>
    public static BaseMapping<CardPrintingAccessoryType, LocalizedString> AccessoryTypeToInformationMapping { get; } = new(
        default, default,
        new(CardPrintingAccessoryType.MagneticCase, "printing.accessories.magneticCase.information"),
        new(CardPrintingAccessoryType.FieldmarkBox, "printing.accessories.box.information"),
        new(CardPrintingAccessoryType.PennySleeve, "printing.accessories.sleeve.information"),
        new(CardPrintingAccessoryType.TopLoader, "printing.accessories.topLoader.information"),
        new(CardPrintingAccessoryType.SliderBox, "printing.accessories.sliderBox.information"));
}
