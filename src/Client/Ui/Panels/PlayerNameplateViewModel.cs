/*
 * Draws one player's nameplate and refills it whenever a new model comes. The constructor builds
 * the tree once around a NameplateFrame, Awake hooks up the button and the optional name field,
 * and Show copies a model into the parts that already exist. The handlers read Model at the moment
 * they fire, so a new model brings its own callbacks without hooking anything again. The nested
 * Stat pairs a number with its unit, and Try lays out sample plates and season buttons for a test
 * scene.
 */
using System.Globalization;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.LiveAssets;

namespace Fieldmark.Client.Ui.Panels;

/// <summary>A player's nameplate: banner, avatar, name, and the record of those who compete.</summary>
public sealed class PlayerNameplateViewModel : ModelView<PlayerNameplateModel>
{
    readonly DownloadedTexture _avatarImage = new(), _bannerImage = new();
    readonly Button _button = new();
    readonly SceneObject _cta = Badge();
    readonly Label _league = Text("nameplate.league", Letters.Figures(40));
    readonly Stat _points = new("nameplate.points", indent: 12), _wins = new("nameplate.wins"), _draws = new("nameplate.draws");
    readonly Stat _loses = new("nameplate.loses"), _goalDifference = new("nameplate.goalDifference");
    readonly Label _line = Plain("", Letters.Condensed(34));
    readonly Row _record = new() { Spacing = 12, Alignment = new Vector2(0, 0.5f) };
    readonly NameplateFrame _frame;

    /// <param name="height">158 in lists and results, 196 at home.</param>
    public PlayerNameplateViewModel(float height = 158)
    {
        _frame = new NameplateFrame(height);
        _frame.Avatar.And(_avatarImage);
        _frame.Banner.And(_bannerImage);
        _league.Wrap = _line.Wrap = false;
        _record.Children(Icon("trophy", 36, Palette.Lamp), _league, _points, _wins, _draws, _loses, _goalDifference);
        _frame.Strip.Children(_line, _record);
        this.Tall(height).And(_button).And(new ButtonAudio()).And(new PressLook()).Children(_frame, _cta.Centred(44, 44, 1, 0, -16, 16));
    }

    /// <summary>Where the player writes another name, if that can be done here.</summary>
    public TextField? NameInput { get; init; }

    /// <summary>
    /// NameInput is an init property and still null while the constructor runs, so its events are
    /// hooked here. Without a field only the click is hooked.
    /// </summary>
    protected override void Awake()
    {
        _button.Clicked += () => Model?.OnNameplateClicked?.Invoke();
        if (NameInput == null)
            return;
        // Typing changes only the label on the plate; the model hears of the name when editing
        // ends.
        NameInput.Changed += name => _frame.Name.Text = name;
        NameInput.Ended += name => Model?.OnNameEditSubmitted?.Invoke(name);
    }

    protected override void Show(PlayerNameplateModel model)
    {
        // News about the player must not wipe out what is being written.
        var name = NameInput is { IsEditing: true } ? NameInput.Text : model.Name;
        // The field is optional, and with none these two assignments are skipped while the label
        // below still gets the name.
        NameInput?.Interactable = !model.Locked;
        // Filled silently, because Changed stands for what the player types and not for a refresh.
        NameInput?.SetWithoutNotify(name);
        _frame.Name.Text = name;
        _avatarImage.SetAsset(model.AvatarId, AssetType.Avatar);
        _bannerImage.SetAsset(model.BannerId, AssetType.Banner);
        // The strip carries both the line and the record, so either one is enough to open it; each
        // is then switched on its own below.
        _frame.ShowsStrip = model.CompetitionActive || model.Line != null;
        _record.Object.Active = model.CompetitionActive;
        _line.Object.Active = model.Line != null;
        if (model.Line is { } line)
            _line.LocText = line;
        _league.LocText = new("nameplate.league", model.LeagueIndex);
        // Points stay visible at zero, while the other four numbers need at least one match
        // played. A competitor with 0 draws, wins and losses therefore shows league and points
        // only.
        _points.Show(model.Points);
        _wins.Show(model.Wins, model.IsExtendedStats);
        _draws.Show(model.Draws, model.IsExtendedStats);
        _loses.Show(model.Loses, model.IsExtendedStats);
        // The three parts of the format are for positive, negative and zero: 9 becomes "+9", -11
        // becomes "-11", and 0 stays "0" without a sign.
        _goalDifference.Show(model.GoalDifference, model.IsExtendedStats, "+0;-0;0");
        _cta.Active = model.ShowCTA;
        // A plate that leads nowhere neither moves nor clicks.
        _button.Interactable = model.OnNameplateClicked != null;
    }

    /// <summary>A number, and what it counts.</summary>
    sealed class Stat : Component
    {
        readonly Label _number = Plain("", Letters.Figures(44));

        /// <param name="indent">Keeps the number from being read as the end of one before it.</param>
        public Stat(LocalizedString unit, float indent = 0)
        {
            var name = Text(unit, Letters.Condensed(30, Palette.Quiet));
            (_number.Wrap, name.Wrap) = (false, false);
            this.With(new Row { Spacing = 8, Padding = new Insets(indent, 0, 0, 0), Alignment = new Vector2(0, 0.5f) })
                .Children(_number, name);
        }

        public void Show(int number, bool isShown = true, string format = "0")
        {
            // Switches off the object that holds both labels, so the unit goes away together with
            // its number. The text is still written while hidden.
            Object.Active = isShown;
            _number.Text = number.ToString(format, CultureInfo.InvariantCulture);
        }
    }

    [TestScene("nameplates")]
    static SceneObject Try()
    {
        var model = new PlayerNameplateModel
        {
            Name = "Mirela_K", CompetitionActive = true, LeagueIndex = 4, Points = 27, Wins = 8, Draws = 3, Loses = 2, GoalDifference = 9,
        };
        // Covers the taller plate with badge and click, a long name containing markup with a
        // negative goal difference, a competitor with no matches, and a player without a record,
        // whose strip stays closed.
        return Page(new Column { Spacing = 24, Padding = new Insets(32) }.Children(
            new PlayerNameplateViewModel(196) { Model = model with { ShowCTA = true, OnNameplateClicked = static () => { } } }.Tall(196),
            new PlayerNameplateViewModel
            {
                Model = model with { Name = "<b>Osric</b> & the Wanderers of the Long North Pier", GoalDifference = -11 },
            },
            new PlayerNameplateViewModel { Model = model with { Name = "佐藤の蹴球団", Wins = 0, Draws = 0, Loses = 0 } },
            new PlayerNameplateViewModel { Model = new() { Name = "Newcomer" } },
            new SeasonButtonViewModel
            {
                Model = new("Lantern Season", new(null, DateTime.UtcNow.AddDays(12.2), useNetworkTime: false, formatTime: false), true),
            }.Tall(80),
            new SeasonButtonViewModel { Model = new("Lantern Season") }.Tall(80)));
    }
}
