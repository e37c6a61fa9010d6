using System.Reactive.Linq;
using System.Reactive.Subjects;
using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Core.Configuration;

/// <summary>Hands out parts of the merged configuration. It is empty until there is a first document.</summary>
public sealed class ConfigService(IGameLogger logger, IObservable<JToken?> documents) : IConfigService, IDisposable
{
    readonly BehaviorSubject<JToken?> _configSource = new(new JObject());
    IDisposable? _following;

    /// <summary>Only now, since whoever makes a layer of the documents may read the configuration himself.</summary>
    void Initialise() => _following = documents.Subscribe(_configSource);

    public IObservable<object?> GetConfig(string path, Type configType) => _configSource
        // Whoever hears of a document first may bring the next one about, and the others must not end with the older.
        .Select(_ => _configSource.Value)
        .SelectMany(document => JSONConfig.SubPath(Observable.Return(document), path, configType).Catch((Exception e) =>
        {
            logger.ErrorFormat("Error fetching config: {0}", e);
            return Observable.Empty<object?>();
        }))
        .DistinctUntilChanged();

    public void Dispose() => _following?.Dispose();
}
