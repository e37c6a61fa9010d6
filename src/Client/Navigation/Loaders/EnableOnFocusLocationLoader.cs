/*
 * Puts its components to sleep when focus is lost and gives each its earlier state back when focus
 * returns, so one that was already off stays off. Loading and errors change nothing here.
 */
namespace Fieldmark.Client.Navigation.Loaders;

/// <summary>Switches components off while their screen is out of focus.</summary>
public sealed class EnableOnFocusLocationLoader(params Component[] behaviours) : Component, ILocationLoader
{
    (Component Behaviour, bool State)[] _behaviourStates = [];

    public Task NavigateTo(Uri url, Parameters? parameters) => Task.CompletedTask;

    public void OnLoaded(Uri url, Parameters? parameters) { }

    public void OnError(Exception ex) { }

    public void OnFocusGained()
    {
        // Before any loss of focus the list is empty, so the first gain changes nothing.
        foreach (var (behaviour, state) in _behaviourStates)
            behaviour.Enabled = state;
        _behaviourStates = [];
    }

    public void OnFocusLost()
    {
        _behaviourStates = [.. behaviours.Where(behaviour => !behaviour.IsDestroyed).Select(behaviour => (behaviour, behaviour.Enabled))];
        foreach (var (behaviour, _) in _behaviourStates)
            behaviour.Enabled = false;
    }
}
