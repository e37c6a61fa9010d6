namespace Fieldmark.Client.Errors;

/// <summary>What a failed call tells of the server. Only a refusal concerns whoever has made the call.</summary>
public enum FailureKind
{
    /// <summary>The server doesn't want to do this, and won't want to the next time.</summary>
    Refused = 0,

    /// <summary>Nobody has answered. The call may have been carried out.</summary>
    Unanswered,

    /// <summary>The server would, but can't do it now. Nothing has changed.</summary>
    Unable,

    /// <summary>The server doesn't take this access token, or not any more.</summary>
    SignedOut,

    /// <summary>The server is under maintenance, or has no use for a game as old as this one.</summary>
    Closed,
}
