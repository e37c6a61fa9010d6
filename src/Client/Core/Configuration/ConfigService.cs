using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Data;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Core.Configuration;

/// <summary>
/// Merges the configuration from its layers, lowest first: "config.json" of the game's content, the providers by their weight,
/// and the overrides. Every change merges them anew.
/// </summary>
public sealed class ConfigService : IConfigService, IDisposable
{
    readonly BehaviorSubject<JToken?> _configSource = new(new JObject());
    readonly BehaviorSubject<JToken[]> _overrides = new([]);
    IDisposable? _layers;
    IGameLogger _logger = null!;

    void Initialise(IGameLogger logger, PersistentStore store, GameOptions options, IEnumerable<IConfigProvider> providers)
    {
        _logger = logger;
        Override(options.ConfigOverrides);
        var packaged = JSONConfig.Parse(File.ReadAllText(Path.Join(store.InternalStreamingAssets, "config.json")));
        _layers = providers
            .OrderBy(provider => provider.ConfigurationWeight)
            .Select(provider => provider.Configuration)
            .Prepend(Observable.Return<JToken?>(packaged))
            .CombineLatest()
            .CombineLatest(_overrides, (layers, overrides) => layers.Concat(overrides))
            .Subscribe(Publish, _configSource.OnError);
    }

    /// <summary>Lays these documents over all others, the last one on top, in place of the earlier ones.</summary>
    public void Override(params string[] documents)
    {
        try
        {
            _overrides.OnNext([.. documents.Select(JSONConfig.Parse)]);
        }
        catch (JsonException e)
        {
            _logger.ErrorFormat("Error parsing overrides: {0}", e);
        }
    }

    public IObservable<object?> GetConfig(string path, Type configType) => _configSource
        // Whoever hears of a document first may bring the next one about, and the others must not end with the older.
        .Select(_ => _configSource.Value)
        .SelectMany(document => JSONConfig.SubPath(Observable.Return(document), path, configType).Catch((Exception e) =>
        {
            _logger.ErrorFormat("Error fetching config: {0}", e);
            return Observable.Empty<object?>();
        }))
        .DistinctUntilChanged();

    public void Dispose() => _layers?.Dispose();

    void Publish(IEnumerable<JToken?> layers)
    {
        JToken? document;
        try
        {
            document = layers.Where(layer => layer != null).Aggregate((JToken?)new JObject(), JSONConfig.Merge);
        }
        catch (Exception e) when (e is JsonException or ArgumentException)
        {
            _logger.ErrorFormat("Error parsing overrides: {0}", e);
            return;
        }
        _configSource.OnNext(document);
    }
}
