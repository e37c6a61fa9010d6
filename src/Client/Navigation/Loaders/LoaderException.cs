/*
 * Wraps what a loader threw as the inner exception and keeps the loader itself for whoever handles
 * it.
 */
namespace Fieldmark.Client.Navigation.Loaders;

/// <summary>The failed load of one loader.</summary>
public sealed class LoaderException(Component sourceLoader, Exception inner)
    : Exception($"Loader exception: '{sourceLoader.Object.Name}' -> '{sourceLoader.GetType().Name}'", inner)
{
    public Component SourceLoader { get; } = sourceLoader;
}
