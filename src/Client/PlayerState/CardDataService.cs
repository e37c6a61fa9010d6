/*
 * Joins the card file with the player's language and keeps the latest translated table in one
 * subject, from which both queries read. Each change of file or language translates the loaded
 * data anew, so one language never builds on another.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Data;
using Fieldmark.Client.LiveAssets;
using Newtonsoft.Json;

namespace Fieldmark.Client.PlayerState;

/// <summary>Reads the cards from "card-data.json".</summary>
public sealed class CardDataService : ICardDataService, IDisposable
{
    public const string CardDataFilename = "card-data.json";

    /// <param name="Cards">By card id.</param>
    sealed record CardsData([property: JsonRequired] Dictionary<string, CardData> Cards)
    {
        /// <summary>An id that stands there without its card is left out.</summary>
        public CardsData In(string language) => new(
            Cards.Where(static card => card.Value != null).ToDictionary(static card => card.Key, card => card.Value.In(language)));
    }

    readonly BehaviorSubject<CardsData?> _cardsData = new(null);
    IDisposable? _file;

    /// <summary>
    /// CombineLatest waits for both sources; the empty first language lets cards through before a
    /// locale is reported. A change from en-US to en-GB stays "en" and translates nothing again.
    /// </summary>
    void Initialise(IJSONService jsonService, IGameLogger logger, Runtime runtime, IBaseAssetLoaderService<AssetType> assetLoaderService) =>
        _file = assetLoaderService.GetData<CardsData>(CardDataFilename, jsonService, logger, runtime)
            .CombineLatest(
                runtime.Texts.OnLocaleChanged.Select(static locale => locale.Culture.TwoLetterISOLanguageName).StartWith("")
                    .DistinctUntilChanged(),
                static (data, language) => data?.In(language))
            .Subscribe(_cardsData.OnNext);

    /// <summary>
    /// Gives null until the cards are loaded and for an unknown id, then again with every new
    /// table.
    /// </summary>
    public IObservable<CardData?> GetCard(string id) => _cardsData.Select(data => data?.Cards.GetValueOrDefault(id));

    public IObservable<IReadOnlyDictionary<string, CardData>> OnCardDataUpdated =>
        _cardsData.Where(data => data != null).Select(data => data!.Cards);

    public void Dispose() => _file?.Dispose();
}
