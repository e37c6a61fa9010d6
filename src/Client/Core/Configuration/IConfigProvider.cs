using Newtonsoft.Json.Linq;

namespace Fieldmark.Client.Core.Configuration;

/// <summary>A layer of the configuration. Every document replaces what the layer gave before; null gives nothing.</summary>
public interface IConfigProvider
{
    /// <summary>Where the layer lies: the heavier one wins.</summary>
    int ConfigurationWeight { get; }

    IObservable<JToken?> Configuration { get; }
}
