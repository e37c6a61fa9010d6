namespace Fieldmark.Client.Kit;

/// <summary>
/// Makes the back key press the button that it lies on, instead of leaving the scene. While the button is off, so is the key.
/// </summary>
public sealed class BackKeyButton : Component
{
    IBackKey? _key;
    IDisposable? _loan;

    void Initialise(IBackKey? key) => _key = key;

    protected override void OnEnable() => _loan = _key?.LendBackKey(Object.Get<Button>()!);

    protected override void OnDisable() => _loan?.Dispose();
}
