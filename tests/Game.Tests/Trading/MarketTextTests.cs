/*
 * Puts the notices of the market into popups, in English and in German, and checks that no label
 * is cut. The popups are built from the text keys, so a new notice is covered as soon as it has a
 * key.
 */
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Engine;
using Fieldmark.Engine.Localisation;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Tests.Ui;
using Xunit;

namespace Fieldmark.Game.Tests.Trading;

public class MarketTextTests
{
    /// <summary>They are made when they are needed, so no test scene shows them.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void Every_notice_of_a_sale_fits_its_popup(string language)
    {
        using var runtime = SpeakingRuntime.Start(new RecordingLogger(), language);
        // English supplies the keys for both languages. The runtime looks up the words in the
        // language under test.
        var notices = Texts.ReadLanguage(Content.Path("texts", "en")).Keys
            .Where(key => key.StartsWith("trading.", StringComparison.Ordinal) && key.EndsWith(".text", StringComparison.Ordinal))
            .Select(text => new GenericInfoPopupViewModel(text.Replace(".text", ".title"), text, "common.ok").Object)
            .ToArray();
        runtime.Scenes.Load("Notices", new SceneObject("Notices", notices));
        runtime.Step(0.5);
        // Without this, a changed naming of the keys would leave nothing to check and the test
        // would pass.
        Assert.NotEmpty(notices);
        Assert.Empty(runtime.Scenes.FindAll<Label>().Where(label => label.Layout.IsCut).Select(label => label.Text));
    }
}
