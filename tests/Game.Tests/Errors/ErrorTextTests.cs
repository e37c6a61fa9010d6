/*
 * Checks that error codes have a title and a description in English and German. The codes are read
 * by reflection from the public static fields of two classes, so a constant added there is tested
 * without a change here, and fails until it is mapped and translated.
 */
using System.Reflection;
using Fieldmark.Client.Errors;
using Xunit;

namespace Fieldmark.Game.Tests.Errors;

public sealed class ErrorTextTests
{
    [Fact]
    public void The_player_can_read_why_whatever_goes_wrong()
    {
        using var game = new TestGame();
        game.Inside(game.Runtime.Texts.Initialise);
        game.StepUntil(() => game.Runtime.Texts.Selected != null);
        Type[] lists = [typeof(Backend.ErrorCodes), typeof(ErrorCodes)];
        var codes = lists.SelectMany(list => list.GetFields(BindingFlags.Public | BindingFlags.Static))
            .Select(field => (string)field.GetValue(null)!);
        var infos = game.Get<ErrorCodeMapping>();
        foreach (var locale in game.Runtime.Texts.Locales.Where(locale => locale.Code is "en" or "de"))
        {
            game.Runtime.Texts.Selected = locale;
            foreach (var code in codes)
            {
                var info = infos.GetErrorInfoForErrorCode(code);
                Assert.Equal(code, info.ErrorCode);
                // A text that comes back equal to its key counts as missing.
                Assert.NotEqual(info.Title.Key, game.Runtime.Texts.Get(info.Title));
                Assert.NotEqual(info.Description.Key, game.Runtime.Texts.Get(info.Description));
            }
        }
    }
}
