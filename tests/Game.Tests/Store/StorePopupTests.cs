/*
 * Tests the store's popups on their own, without a backend. The suggestions are computed straight
 * from the tables below, while the sheet and the item popup are loaded into a bare runtime and
 * pressed through its input. Such a runtime moves only when stepped, so the steps decide how far a
 * popup has come in or left when the next call reaches it.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Store.Details;
using Fieldmark.Game.Store.Payment;
using Fieldmark.Game.Store.Shortfall;
using Xunit;

namespace Fieldmark.Game.Tests.Store;

/// <summary>Which purses are suggested, and which links are followed.</summary>
public class StorePopupTests
{
    /// <summary>
    /// The store's order is d, c, b, a, e, the reverse of the amounts for gold. Without a price, e
    /// must not be suggested.
    /// </summary>
    static readonly StoreItemData[] Items =
        [.. "dcbae".Select(id => new StoreItemData { Id = $"{id}", LocalisedStorePrice = id == 'e' ? null : "$1" })];

    /// <summary>
    /// "gone" has no item in the store, so 41 gold finds nothing although 50 and 60 would suffice.
    /// </summary>
    static readonly Dictionary<string, CurrencyUpsellItemData> Upsells = new()
    {
        ["GOLD"] = new([new("a", 10), new("b", 20), new("c", 30), new("d", 40), new("gone", 50), new("e", 60)]),
        ["TICKET"] = new([new("d", 5)]),
    };

    /// <summary>
    /// An amount equal to what is lacking suffices: for 10 gold a, b and c are the smallest, shown
    /// as "cba"; for 11, a drops out and d moves up. With both currencies the smallest amounts are
    /// 5 (d), 10 (a) and 20 (b), hence "dba".
    /// </summary>
    [Theory]
    [InlineData("cba", "GOLD", 10)]
    [InlineData("dcb", "GOLD", 11)]
    [InlineData("", "GOLD", 41)]
    [InlineData("", "GOLD", 61)]
    [InlineData("", "OTHER", 1)]
    [InlineData("dba", "TICKET GOLD", 1)]
    public void The_three_smallest_that_suffice_are_suggested_in_the_order_of_the_store(string expected, string currencies, int lacking)
    {
        var missing = currencies.Split(' ').ToDictionary(currency => currency, _ => lacking);

        Assert.Equal(expected, string.Concat(NotEnoughCurrencyLocationLoader.Suggest(missing, Upsells, Items).Select(item => item.Id)));
        Assert.Empty(NotEnoughCurrencyLocationLoader.Suggest(missing, upsells: null, Items));
    }

    [Fact]
    public void The_sheet_can_ask_again_while_it_is_still_leaving()
    {
        using var runtime = Ui.SpeakingRuntime.Start(new RecordingLogger(), "en");
        var sheet = new PurchaseSheet();
        runtime.Scenes.Load("sheet", new SceneObject("Scene", sheet));
        runtime.Step(0.5);
        _ = sheet.Ask(new("first", "$1"));
        runtime.Step(0.5);
        sheet.Hide();
        // Short enough that the sheet is still on its way out when the second question comes.
        runtime.Step(0.05);
        var answer = sheet.Ask(new("second", "$2"));
        // A whole second in small frames, so that a departure still running would have time to end
        // and take the new question with it.
        for (var i = 0; i < 10; i++)
            runtime.Step(0.1);

        var confirm = sheet.Object.FindAll<Button>().Single(button => button.Object.FindAll<Label>().Any(label => label.Text == "Confirm"));
        var place = confirm.Object.ToStage(confirm.Object.Size / 2);
        runtime.Input.Press(0, place);
        runtime.Step(0.1);
        runtime.Input.Release(0, place);
        runtime.Step(0.1);

        // IsCompleted is asked along with Result, which alone would block this thread if the press
        // had answered nothing.
        Assert.True(answer is { IsCompleted: true, Result: true });
    }

    /// <summary>
    /// Two of the refused links begin with "http" as well, so comparing only those letters would
    /// not do.
    /// </summary>
    [Theory]
    [InlineData("https://example.org/odds", true)]
    [InlineData("http://example.org/odds", true)]
    [InlineData("httpx://example.org", false)]
    [InlineData("http-setup.exe", false)]
    [InlineData("mailto:somebody@example.org", false)]
    public void Only_pages_of_the_web_are_opened(string link, bool isOpened)
    {
        using var runtime = Ui.SpeakingRuntime.Start(new RecordingLogger(), "en");
        var popup = new StoreItemPopupViewModel { Model = new("Pack", $"<link=\"{link}\">All about the odds</link>") };
        runtime.Scenes.Load("popup", new SceneObject("Scene", popup));
        runtime.Step(0.5);
        runtime.Step(0.5);
        // A spot on the link's text. The text is the same in all rows, so the rows that open a
        // page also show that the press lands for the others.
        var place = popup.Object.FindAll<LinkArea>().Single().Object.ToStage(new System.Numerics.Vector2(60, 22));

        runtime.Input.Press(0, place);
        runtime.Input.Release(0, place);
        runtime.Step(TestGame.Frame);

        Assert.Equal(isOpened ? link : null, runtime.Device.OpenedUrl?.ToString());
    }
}
