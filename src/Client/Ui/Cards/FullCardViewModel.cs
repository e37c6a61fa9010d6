using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.PlayerState;

namespace Fieldmark.Client.Ui.Cards;

/// <summary>A whole card: its picture, and on top the details in the layout of its season. It takes any size of the right shape.</summary>
public sealed class FullCardViewModel : ModelView<FullCardModel>
{
    const int MostSeasons = 60;

    static readonly Dictionary<CardEdition, Func<FullCardDetailsViewModel>> Templates =
        ((CardEdition[])[CardEdition.Scalloped, CardEdition.Straight, CardEdition.Slanted]).ToDictionary(
            static edition => edition, static edition => (Func<FullCardDetailsViewModel>)(() => new FullCardDetailsViewModel(edition)));

    readonly DownloadedCardArt _playerImage = new();
    readonly SceneObject _detailsContainer = new("Details");
    readonly CardSnapshot _snapshot = new();
    readonly Dictionary<Func<FullCardDetailsViewModel>, FullCardDetailsViewModel> _cachedDetailsViewModels = [];
    FullCardDetailsViewModel? _detailsViewModel;
    PosterStub? _posterStub;
    string? _imageId;

    public FullCardViewModel()
    {
        Art.Changed += () => _snapshot.Changed();
        this.Children(_snapshot.Children(_playerImage, _detailsContainer));
    }

    /// <summary>How the cards of a season are laid out. Seasons with the same layout share it.</summary>
    public static BaseMapping<int, Func<FullCardDetailsViewModel>?> SeasonToCardDetailsTemplateMapping { get; } = new(
        0, Templates[CardEdition.Straight],
        [.. Enumerable.Range(1, MostSeasons).Select(static season =>
            new BaseIdDataPair<int, Func<FullCardDetailsViewModel>?>(season, Templates[CardEdition.Of(season)]))]);

    /// <summary>The printed part.</summary>
    public CardArt Art => _playerImage.Image;

    /// <summary>Grey and dark, for a card that the player doesn't have.</summary>
    public bool IsVeiled
    {
        get => _snapshot.IsVeiled;
        set => _snapshot.IsVeiled = value;
    }

    /// <summary>1 as it is, 0 black.</summary>
    public float Brightness
    {
        get => _snapshot.Brightness;
        set => _snapshot.Brightness = value;
    }

    /// <summary>For a card that is turned and carried about, as in a hand: it is shown as one picture even then.</summary>
    public bool IsLoose
    {
        get => _snapshot.IsLoose;
        init => _snapshot.IsLoose = value;
    }

    /// <summary>Too small for its abilities to be read. Instead, all names are large and stand at one height.</summary>
    public bool IsSmall { get; init; }

    public SceneObject? CostRectTransform => _detailsViewModel?.CostTransform;

    public SceneObject? AbilityRectTransform => _detailsViewModel?.AbilityTransform;

    public SceneObject? AttackRectTransform => _detailsViewModel?.AttackTransform;

    public SceneObject? DefendRectTransform => _detailsViewModel?.DefendTransform;

    /// <summary>Posters: nothing on them is live.</summary>
    public static bool IsCollectorStyleTier(CardTier tier) => tier is CardTier.Collector or CardTier.Exclusive;

    /// <summary>For lists, which hand out all their cards again at every change: one that stays keeps its picture.</summary>
    public void ShowIfOther(FullCardModel model)
    {
        if (Model != model)
            Model = model;
    }

    public void HighlightAttackStat(bool highlighted) => Changed()?.HighlightAttackStat(highlighted);

    public void HighlightDefenceStat(bool highlighted) => Changed()?.HighlightDefenceStat(highlighted);

    public void HighlightEnergy(bool highlighted) => Changed()?.HighlightEnergy(highlighted);

    public Task PlayHighlightAnim(bool match, SkillType[] types) => Changed()?.PlayHighlightAnim(match, types) ?? Task.CompletedTask;

    protected override void Show(FullCardModel model)
    {
        var details = model.DetailsModel;
        var template = IsCollectorStyleTier(details.CardTier) || details.Season is not { } season
            ? null
            : SeasonToCardDetailsTemplateMapping.GetDataForId(season);
        var view = template == null ? null : _cachedDetailsViewModels.GetValueOrDefault(template);
        if (template != null && view == null)
        {
            view = template();
            view.IsSmall = IsSmall;
            _cachedDetailsViewModels.Add(template, view);
            AddDetails(view);
        }
        if (_detailsViewModel != view)
        {
            _detailsViewModel?.Object.Active = false;
            _detailsViewModel = view;
            view?.Object.Active = true;
        }
        // Numbers jump when they change, but not when another card takes the place.
        if (_imageId == model.ImageId)
            Changed();
        else
        {
            view?.Forget();
            _snapshot.Changed();
        }
        _imageId = model.ImageId;
        view?.Model = details;
        ShowPosterStub(details.IsInMatch && view == null ? details : null);
        Art.SetCard(details);
        _playerImage.SetAsset(model.ImageId, AssetType.Character);
    }

    void AddDetails(SceneObject details) =>
        _detailsContainer.Add(details.Centred(details.Width, details.Height).And(new ScaleTransformToFitParent()));

    void ShowPosterStub(FullCardDetailsModel? details)
    {
        if (details != null && _posterStub == null)
        {
            _posterStub = new PosterStub();
            AddDetails(_posterStub);
        }
        _posterStub?.Object.Active = details != null;
        _posterStub?.Model = details;
    }

    /// <summary>Longer than any movement on a card.</summary>
    FullCardDetailsViewModel? Changed()
    {
        _snapshot.Changed(0.5f);
        return _detailsViewModel;
    }
}
