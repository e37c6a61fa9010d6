using Fieldmark.Art;
using Fieldmark.Game.App.Account;
using Fieldmark.Game.LiveAssets;
using Fieldmark.Game.Mvvm;
using Fieldmark.Game.Ui;

namespace Fieldmark.Game.Frontend;

/// <summary>The player's nameplate, the way to the settings, and a poster of the season.</summary>
public sealed class FrontendScreenViewModel : ModelView<FrontendScreenModel>
{
    readonly NameplateFrame _nameplate = new(196);
    readonly DownloadedTexture _avatar = new(), _banner = new();
    readonly Label _record = Plain("", Letters.Figures(44)), _season = Plain("", Letters.Dela(84), TextAlign.Centre);
    readonly Button _settingsButton = IconButton("gear-six");

    public FrontendScreenViewModel()
    {
        _nameplate.Avatar.And(_avatar);
        _nameplate.Banner.And(_banner);
        _nameplate.Strip.Children(Icon("trophy", 38, Palette.Lamp), _record);
        this.Children(Page(
            _nameplate.At(32, 36, 872, 196),
            _settingsButton.At(928, 36, 120, 94),
            new Mask { Radius = 40 }.At(32, 256, 1016, 1632).Children(
                RingsAround(new Vector2(508, 620), 1180, 250, Inks.Dusk),
                new BakedGraphic(DrawStar),
                new Hill().At(0, 1290, 1016, 342),
                _season.At(40, 1350, 936, 100),
                Text("frontend.season", Letters.Condensed(42, Palette.Quiet), TextAlign.Centre).At(40, 1460, 936, 60))));
    }

    protected override void Awake() => _settingsButton.Clicked += () => Model?.OnSettingsClicked();

    protected override void Show(FrontendScreenModel model)
    {
        _nameplate.Name.Text = model.Player.DisplayName;
        _avatar.SetAsset(model.Player.AvatarId, AssetType.Avatar);
        _banner.SetAsset(model.Player.BannerId, AssetType.Banner);
        var standing = model.Player.Competition;
        _record.Text = $"{standing?.CurrentWins ?? 0} - {standing?.CurrentDraws ?? 0} - {standing?.CurrentLoses ?? 0}";
        _season.Text = model.SeasonName;
    }

    static void DrawStar(SKCanvas canvas, Vector2 size)
    {
        canvas.Translate(508, 940);
        canvas.Scale(1.9f);
        Footballer.Of("frontend", Pose.Joy).Draw(canvas);
    }

    [TestScene("frontend")]
    static SceneObject Try() =>
        new FrontendScreenViewModel { Model = new(new PlayerProfile("Northgate Rovers", Competition: new(3, 21, 6, 3, 2, 9)), "Autumn lights", static () => { }) };
}
