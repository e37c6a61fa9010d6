using System.Reactive.Linq;

namespace Fieldmark.Client.Core.Configuration;

/// <summary>Typed reads of the configuration.</summary>
public static class ConfigServiceExtensions
{
    /// <summary>The record at this path; a new one with its own defaults while there is nothing.</summary>
    public static IObservable<T> GetConfig<T>(this IConfigService service, string path) where T : new() =>
        service.GetConfig(path, typeof(T)).Select(value => value == null ? new T() : (T)value);
}
