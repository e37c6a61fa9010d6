using System.Reactive.Linq;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Platform;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Seasons;
using Fieldmark.Game.Frontend.NameChange;

namespace Fieldmark.Game.Frontend;

/// <summary>Brings the player home.</summary>
public sealed class FrontendLocationLoader : BaseScreenLocationLoader<FrontendScreenViewModel, FrontendScreenModel>
{
    /// <summary>In seconds. Players should see themselves when they come home, but not wait long for it.</summary>
    const double LongestWaitForPictures = 0.5;

    IProfileService _profile = null!;
    ISeasonsService _seasons = null!;
    IFrontendService _frontendService = null!;
    IMusicService _music = null!;
    IReviewService _review = null!;
    bool _historyDeleted;

    void Initialise(IProfileService profile, ISeasonsService seasons, IFrontendService frontendService, IMusicService music, IReviewService review) =>
        (_profile, _seasons, _frontendService, _music, _review) = (profile, seasons, frontendService, music, review);

    protected override Task<IObservable<FrontendScreenModel>?> CreateModel(Parameters? parameters)
    {
        _music.StartMenuMusic();
        return Task.FromResult<IObservable<FrontendScreenModel>?>(_profile.PlayerProfile.CombineLatest(
            _seasons.ActiveOrPreviousSeason,
            (player, season) => new FrontendScreenModel(new(player) { OnNameplateClicked = OpenNameChange }, season?.DisplayName ?? "", OpenSettings)));
    }

    protected override async Task AfterLoad(Parameters? parameters)
    {
        var pictures = ViewModel.Object.FindAll<DownloadedTexture>().ToArray();
        var end = Runtime.Time.Now + LongestWaitForPictures;
        await Runtime.Frames.Until(() => Runtime.Time.Now > end || !pictures.Any(picture => picture.IsMissing), Destroyed);
    }

    public override void OnLoaded(Uri url, Parameters? parameters)
    {
        base.OnLoaded(url, parameters);
        // No way leads back into the start of the game.
        if (!_historyDeleted)
            NavigationService.DeleteHistoryExceptCurrent();
        _historyDeleted = true;
    }

    public override void OnFocusGained()
    {
        _frontendService.SetFrontendFocus(true);
        _review.DisplayReviewApplicationPopup();
    }

    public override void OnFocusLost() => _frontendService.SetFrontendFocus(false);

    void OpenSettings() => OpenPopup("/frontend/options");

    void OpenNameChange() => OpenPopup(NameChangePopup.Route);

    void OpenPopup(string url) => NavigationService.PushState(url, new Parameters { { "Dialog", true } });
}
