namespace Fieldmark.Client.Core.Configuration;

/// <summary>The game's one configuration document, merged from layers.</summary>
public interface IConfigService
{
    /// <summary>
    /// What lies at this JSON pointer, as a record of this type: at once, and again with every change of the document unless it
    /// equals the last value. Nothing there gives null.
    /// </summary>
    IObservable<object?> GetConfig(string path, Type configType);
}
