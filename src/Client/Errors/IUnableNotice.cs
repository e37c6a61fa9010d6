namespace Fieldmark.Client.Errors;

/// <summary>Tells the player that the server can't do what it was asked for, and that the game keeps trying.</summary>
public interface IUnableNotice
{
    /// <summary>The server was unable once more.</summary>
    /// <param name="call">Whom it keeps waiting, until he says that it is over.</param>
    /// <param name="errorCode">Its reason, if there are words for it.</param>
    /// <param name="mayBeSilent">The call may have nothing to say even when it is well again, so it keeps up no notice of its own.</param>
    void Tell(object call, string? errorCode, bool mayBeSilent = false);

    /// <summary>The call has been answered, or nobody waits for it any more.</summary>
    void Forget(object call);
}
