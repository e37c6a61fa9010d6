/*
 * Derives everything the customisation page shows from the profile, the chosen kind, the owned
 * cosmetics and the marks. It is built anew for each change of these, so tabs and tiles hold no
 * state of their own and only pass presses on to the two actions.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Panels;

namespace Fieldmark.Game.Frontend.Customisation;

/// <summary>How the player looks, and what he owns of one kind.</summary>
public sealed record CustomisationScreenModel
{
    /// <param name="marks">The ids of what is new.</param>
    public CustomisationScreenModel(
        PlayerNameplateModel nameplate, CosmeticType currentTab, CosmeticsData? owned, ILookup<CosmeticType, string> marks,
        Action<CosmeticType> chooseTab, Action<string> equip)
    {
        (NameplateModel, CurrentTab) = (nameplate, currentTab);
        (BallId, CardBackId) = (owned?.Equipped(CosmeticType.Ball), owned?.Equipped(CosmeticType.CardBack));
        // Invalid is a value of the enum but no kind to choose, so it gets no tab.
        TabContainerModel = new() { Models = [.. Enum.GetValues<CosmeticType>().Where(type => type != CosmeticType.Invalid).Select(Tab)] };
        // Without data yet, owned is null and the list is empty, while the tabs are there already.
        ItemContainerModel = new() { Models = [.. (owned?.States ?? []).Where(state => state.Type == currentTab).Select(Item)] };

        CustomisationTabModel Tab(CosmeticType type) =>
            new(type) { Selected = type == currentTab, CtaModel = new(marks.Contains(type)), OnTabClicked = () => chooseTab(type) };

        // A lookup gives an empty sequence for a kind without marks, so no check is needed before
        // the id is sought.
        CustomisationItemModel Item(CosmeticState state) =>
            new(state.Id, state.Type, state.Equipped, marks[state.Type].Contains(state.Id), () => equip(state.Id));
    }

    public PlayerNameplateModel NameplateModel { get; }

    public CosmeticType CurrentTab { get; }

    public string? BallId { get; }

    public string? CardBackId { get; }

    public CustomisationTabContainerModel TabContainerModel { get; }

    public CustomisationItemContainerModel ItemContainerModel { get; }
}
