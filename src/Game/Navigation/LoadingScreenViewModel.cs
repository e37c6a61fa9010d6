using Fieldmark.Engine;

namespace Fieldmark.Game.Navigation;

/// <summary>Stands before everything while a screen loads.</summary>
public sealed class LoadingScreenViewModel : Component
{
    Action? _cancel;

    /// <param name="onCancel">Called after the action of the options, if they have one.</param>
    public void Show(LoadingScreenOptions? options, Action onCancel)
    {
        _cancel = options?.OnCancelClicked is { } cancel ? cancel + onCancel : null;
        Object.Active = true;
    }

    public void Hide() => Object.Active = false;

    public void Cancel() => _cancel?.Invoke();
}
