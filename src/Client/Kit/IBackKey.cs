namespace Fieldmark.Client.Kit;

/// <summary>The key that goes back, for a part of the screen that it should serve for a while.</summary>
public interface IBackKey
{
    /// <summary>Until the answer is disposed, the back key presses this button instead of leaving the scene that it lies in.</summary>
    IDisposable LendBackKey(Button button);
}
