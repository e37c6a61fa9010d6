namespace Fieldmark.Game.Collection.Drawers;

/// <summary>What stands at the same place in all drawers of the cards page.</summary>
static class DrawerParts
{
    /// <summary>With what lies behind the tab bar.</summary>
    public const float Height = 600;

    public static Button InfoButton(float y = 32) =>
        IconButton("info", ButtonLook.RaisedOnPanel, 44).Named("Help").At(964, y, 84, 84);

    /// <summary>The drawer's name, and a quiet remark after it.</summary>
    public static SceneObject Heading(LocalizedString title, Label? remark = null)
    {
        var name = Text(title, Letters.Dela(46));
        name.Wrap = false;
        return SideBySide(20).At(32, 32, 916, 84).Children(name, remark?.Object);
    }

    public static Label Remark() => Text("", Letters.Condensed(36, Palette.Quiet));
}
