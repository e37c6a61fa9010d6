namespace Fieldmark.Client.Kit;

/// <summary>
/// Lies over a dialog until it has come in. Whoever presses then has meant what was there before, and would answer a question that he
/// hasn't read. The back key, which means the dialog, works all the time.
/// </summary>
sealed class NotYet : Component
{
    readonly HitArea _area = new();

    public NotYet() => this.Named("Not yet").Fill().And(_area);

    /// <param name="shown">1 once the dialog is there.</param>
    public void Follow(float shown) => _area.Enabled = shown < 1;
}
