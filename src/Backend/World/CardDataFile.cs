/*
 * Streams the cards as one JSON object, in which "cards" maps each card's id to its data. The
 * public Write opens the document and walks the sequence once, and the private Write emits one
 * card straight into the same writer, so nothing is collected in memory first. Enum values become
 * text through CardTexts, and property names are literals, independent of the C# names.
 */
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Fieldmark.Backend.World;

/// <summary>Writes "card-data.json", from which the client learns every card.</summary>
public static class CardDataFile
{
    public const string Name = "card-data.json";

    public static void Write(Stream stream, IEnumerable<Card> cards)
    {
        using var json = new Utf8JsonWriter(stream, new JsonWriterOptions { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping });
        json.WriteStartObject();
        json.WriteStartObject("cards");
        foreach (var card in cards)
        {
            // The writer doesn't reject repeated names, so two cards with one id would both be
            // written under the same key.
            json.WritePropertyName(card.Id);
            Write(json, card);
        }
        json.WriteEndObject();
        json.WriteEndObject();
    }

    static void Write(Utf8JsonWriter json, Card card)
    {
        json.WriteStartObject();
        json.WriteString("Id", card.Id);
        json.WriteString("Number", card.Number);
        json.WriteString("Tier", card.Tier.Text());
        json.WriteString("Wave", card.Wave.Text());
        json.WriteString("FirstName", card.FirstName);
        json.WriteString("SecondName", card.SecondName);
        json.WriteString("Club", card.Club);
        json.WriteStartArray("Abilities");
        foreach (var ability in card.Abilities)
        {
            json.WriteStartObject();
            json.WriteString("Id", ability.Id);
            json.WriteString("Title", ability.Title.English);
            json.WriteString("Description", ability.Description.English);
            // A card has room for one rule. What isn't printed is still to be read wherever the ability is explained.
            var unprinted = ability.Description.English.Length == 0 ? ability.Kind.Wording().Rule : null;
            // Null means the rule is already the description, and "Rule" is left out. The English
            // description decides for both languages, so "Rule" appears in both or in neither.
            if (unprinted is not null)
                json.WriteString("Rule", unprinted.English);
            json.WriteStartObject("Translations");
            json.WriteStartObject("de");
            json.WriteString("Title", ability.Title.German);
            json.WriteString("Description", ability.Description.German);
            if (unprinted is not null)
                json.WriteString("Rule", unprinted.German);
            json.WriteEndObject();
            json.WriteEndObject();
            json.WriteEndObject();
        }
        json.WriteEndArray();
        json.WriteString("Position", card.Position.Text());
        json.WriteStartArray("SkillTypes");
        foreach (var skill in card.Skills)
            json.WriteStringValue(skill.Text());
        json.WriteEndArray();
        WriteStat(json, "Cost", card.Cost);
        WriteStat(json, "Attack", card.Attack);
        WriteStat(json, "Defence", card.Defence);
        WriteStat(json, "Skill", card.Skill);
        json.WriteStartArray("Boosts");
        json.WriteEndArray();
        // Ordinary cards have no "Variant" property at all, rather than a null one.
        if (card.Variant is { } variant)
        {
            json.WriteStartObject("Variant");
            json.WriteString("Type", variant.Type);
            json.WriteString("ParentId", variant.ParentId);
            json.WriteString("Code", variant.Code);
            json.WriteString("FilterCode", variant.FilterCode);
            json.WriteEndObject();
        }
        json.WriteNumber("Season", card.Season);
        json.WriteEndObject();
    }

    /// <summary>
    /// Both numbers start out equal, as a card is written here without any change from a match.
    /// </summary>
    static void WriteStat(Utf8JsonWriter json, string name, int value)
    {
        json.WriteStartObject(name);
        json.WriteNumber("Value", value);
        json.WriteNumber("BaseValue", value);
        json.WriteEndObject();
    }
}
