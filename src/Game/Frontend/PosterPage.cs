/*
 * Shows the home page: the player's nameplate, a settings button and a poster of the season. Build
 * makes the view and gives it to a Loader, which joins the profile with the active or previous
 * season into a PosterModel. Show writes that model into the nameplate and the season label.
 * Clicks go the other way, through callbacks in the model that open the dialogs, so the view
 * itself knows no routes.
 */
using System.Reactive.Linq;
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Panels;
using Fieldmark.Game.Frontend.NameChange;

namespace Fieldmark.Game.Frontend;

/// <summary>The player's nameplate, the way to the settings, and a poster of the season.</summary>
public sealed class PosterPage : ModelView<PosterModel>
{
    readonly PlayerNameplateViewModel _nameplate = new(196);
    readonly Label _season = Plain("", Letters.Dela(84), TextAlign.Centre);
    readonly Button _settingsButton = IconButton("gear-six");

    public PosterPage()
    {
        // What lies in the mask is placed from the mask's own corner, not the page's. The hill
        // begins at 1290 and is 342 tall, so it ends at 1632, right on the poster's lower edge.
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

    protected override void Show(PosterModel model)
    {
        _nameplate.Model = model.Player;
        _season.Text = model.SeasonName;
    }

    static void DrawStar(SKCanvas canvas, Vector2 size)
    {
        // Moves before scaling, so that 508 stays half of the poster's 1016. The other way round,
        // the move would be scaled too and land at about 965, near the right edge.
        canvas.Translate(508, 940);
        canvas.Scale(1.9f);
        Footballer.Of("frontend", Pose.Joy).Draw(canvas);
    }

    public static SceneObject Build() => new SceneObject("Home", new PosterPage().Out(out var view)).And(new Loader { ViewModel = view });

    sealed class Loader : BaseScreenLocationLoader<PosterPage, PosterModel>
    {
        IProfileService _profile = null!;
        ISeasonsService _seasons = null!;

        /// <summary>
        /// Has to run before CreateModel, which uses both services without a null check.
        /// </summary>
        void Initialise(IProfileService profile, ISeasonsService seasons) => (_profile, _seasons) = (profile, seasons);

        /// <summary>
        /// CombineLatest gives no model until both the profile and the season have come once; after
        /// that, a change in either makes a new one. A null season gives an empty name, not an
        /// error.
        /// </summary>
        protected override Task<IObservable<PosterModel>?> CreateModel(Parameters? parameters) =>
            Task.FromResult<IObservable<PosterModel>?>(_profile.PlayerProfile.CombineLatest(
                _seasons.ActiveOrPreviousSeason,
                (player, season) => new PosterModel(
                    new(player) { OnNameplateClicked = () => OpenDialog(NameChangePopup.Route) },
                    season?.DisplayName ?? "",
                    () => OpenDialog("/frontend/options"))));
    }
}

/// <summary>Who is at home, and in which season.</summary>
public sealed record PosterModel(PlayerNameplateModel Player, string SeasonName, Action OnSettingsClicked);
