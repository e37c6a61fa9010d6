/*
 * Explains an ability: Show finds the two texts by the model's type, fills in what is printed on
 * the card and the flip count, and sets the status. AbilityKeyActivateViewModel embeds this panel
 * and writes Status as well.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Utilities;

namespace Fieldmark.Game.Match.Cards;

/// <summary>The panel that explains an ability.</summary>
public sealed class AbilityKeyDescriptionViewModel : ModelView<AbilityKeyDescriptionModel>
{
    readonly Label _title = Plain("", Letters.Dela(64)), _description = Plain("", Letters.Condensed(48));

    public AbilityKeyDescriptionViewModel()
    {
        (_title.Wrap, _title.SmallestScale, _description.VerticalAlign) = (false, 0.6f, 0);
        // The bands reach 420 from a point near the top edge, so the mask, with the panel's corner
        // radius, has to cut them off.
        var rings = new GroundRings { Colour = new SKColor(0xff432759), Centre = new Vector2(860, 40), Bands = [(150, 240), (330, 420)] };
        this.And(Panel(40)).Blocking().Children(
            new Mask { Radius = 40 }.Children(rings),
            SideBySide(20).At(48, 48, 824, 84).Children(_title.Grow(), Status),
            _description.At(48, 156, 824, 176));
    }

    public AbilityStatus Status { get; } = new();

    protected override void Show(AbilityKeyDescriptionModel model)
    {
        var definition = AbilityKeyDefinition.AbilityTypeToAbilityKeyDefinitionMapping.GetDataForId(model.Title);
        // Both texts share these values. A Number of 3 gives 2; without a Number or a CardAbility
        // the values are null.
        var values = new Dictionary<string, object?>
        {
            // The first flip is every card's.
            ["SkillFlipNumber"] = model.Number - 1,
            ["Title"] = model.CardAbility?.Title.RemoveRichText(),
            ["Description"] = model.CardAbility?.Explanation.RemoveRichText(),
        };
        // The mapping holds null for Invalid, which clears both texts.
        _title.LocText = definition == null ? (LocTextData?)null : new LocTextData(definition.TitleString, values);
        _description.LocText = definition == null ? (LocTextData?)null : new LocTextData(definition.DescriptionString, values);
        Status.Show(model.Status);
    }
}
