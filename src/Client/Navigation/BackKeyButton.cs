namespace Fieldmark.Client.Navigation;

/// <summary>
/// Makes the back key press the button that it lies on, instead of leaving the scene. While the button is off, so is the key.
/// </summary>
public sealed class BackKeyButton : Component
{
    ISceneNavigator? _navigator;
    IDisposable? _backKey;

    void Initialise(ISceneNavigator? navigator) => _navigator = navigator;

    protected override void OnEnable() => _backKey = _navigator?.LendBackKey(Object.Get<Button>()!);

    protected override void OnDisable() => _backKey?.Dispose();
}
