/*
 * Builds a test scene that drives the recycling list with far more entries than it has views.
 * Build puts the list and its scrollbar into a dialog and then hands over the model; from there
 * the base list binds entries to Entry views as it scrolls.
 */
namespace Fieldmark.Client.Ui.Lists;

/// <summary>A list of ten thousand entries to scroll through.</summary>
static class ListScenes
{
    sealed class Entry : Component, Core.Mvvm.IViewModel<string?>
    {
        readonly Label _name = Plain("", Letters.Bold(40)).Grow(), _rank = Plain("", Letters.Figures(48), TextAlign.Right).Wide(100);

        public Entry() => this.And(Panel(24))
            .Children(new Row { Spacing = 22, Padding = new Insets(28, 0), Alignment = new Vector2(0, 0.5f) }.Children(_rank, _name));

        public string? Model
        {
            // The list assigns null to a view that has no entry, just before hiding it, so null
            // must be accepted here.
            set => (_rank.Text, _name.Text) = (value ?? "", $"Player {value}");
        }
    }

    sealed class Entries : BaseLargeCapacityContainerModel<string>;

    sealed class List : BaseLargeCapacityContainerViewModel<Entry, Entries, string>;

    [TestScene("list")]
    static SceneObject Build()
    {
        var bar = new Scrollbar(Axis.Vertical) { Handle = new Box { Colour = Palette.Line, Radius = 6 } };
        // One entry takes 112 + 12 = 124 along the list, so a visible length of 1700 needs 15
        // views.
        var list = new List { Template = () => new Entry(), PrefabSize = 112, Spacing = 12, VerticalScrollbar = bar };
        var page = Dialog(
            "common.ok", out _, list.And(new Mask()).At(32, 160, 980, 1700), bar.At(1028, 160, 12, 1700).Children(bar.Handle));
        // Numbers start at 1 and indices at 0, so index 5000 is the entry "5001".
        list.Model = new Entries { Models = [.. Enumerable.Range(1, 10_000).Select(i => $"{i}")], StartingModelIndex = 5000 };
        return page;
    }
}
