namespace Fieldmark.Client.Errors;

/// <summary>Codes that the client itself gives to failures, or treats in a way of their own.</summary>
public static class ErrorCodes
{
    public const string NetworkError = "network_error";

    /// <summary>The backend answers, but not this call.</summary>
    public const string RequestTimedOut = "request_timed_out";

    /// <summary>A page or a popup wasn't there in time. Nothing was asked for that could have been done.</summary>
    public const string PageTimedOut = "page_timed_out";

    /// <summary>The backend answers, but doesn't let the player in.</summary>
    public const string SignInTimedOut = "sign_in_timed_out";

    /// <summary>Nobody has an account that this opens.</summary>
    public const string ConnectionNotFound = "connection_not_found";

    public const string InvalidAuthSecret = "invalid_auth_secret";

    public const string InvalidIdToken = "invalid_id_token";

    public const string AccessTokenExpired = "auth_token_expired";

    public const string AccessTokenInvalid = "auth_token_invalid";

    public const string RefreshTokenInvalid = "invalid_refresh_token";

    public const string AccountDeleted = "account_deleted";

    /// <summary>Something has gone wrong within the server.</summary>
    public const string Internal = "internal_error";

    /// <summary>The server's disk is full, or can't be written to.</summary>
    public const string NotSaved = "not_saved";

    public const string ClientVersion = "client_version_error";

    public const string Maintenance = "generic_maintenance_mode";

    public const string SeasonTransition = "season_transition_maintenance_mode";

    /// <summary>The backend no longer knows the player by the tokens of this device.</summary>
    public const string SignInAgain = "sign_in_again";

    /// <summary>The configuration leads to a backend that must not be talked to in clear text.</summary>
    public const string InsecureCluster = "insecure_cluster";

    /// <summary>Live files without which the game can't start are missing.</summary>
    public const string RequiredDataFailed = "required_data_failed";

    /// <summary>The disk is full or write-protected, so the game's own backend can't start.</summary>
    public const string FolderNotWritable = "folder_not_writable";

    /// <summary>Nobody answers at the address of a friend's backend.</summary>
    public const string BackendSilent = "backend_silent";

    /// <summary>Whoever answers there can't prove to be that backend.</summary>
    public const string BackendUnknown = "backend_unknown";

    /// <summary>Another backend than the one whose folder is open answers there.</summary>
    public const string BackendChanged = "backend_changed";

    /// <summary>The friend's backend is of a version that can't prove where it is.</summary>
    public const string BackendOutdated = "backend_outdated";

    /// <summary>Another game on this machine runs the backend, and hangs or was suspended.</summary>
    public const string OtherGameHangs = "other_game_hangs";

    /// <summary>This machine can't reach itself.</summary>
    public const string LoopbackMissing = "loopback_missing";

    /// <summary>The clock of this machine can't be right.</summary>
    public const string DateWrong = "date_wrong";

    /// <summary>The server sent what nobody can make sense of.</summary>
    public const string InvalidData = "invalid_data";

    /// <summary>Another device has changed the deck since this edit began.</summary>
    public const string DeckOutdated = "deck_outdated";

    /// <summary>There is no way back into a match.</summary>
    public const string MatchReconnectFailed = "match_reconnect_failed";

    /// <summary>The match may still be going on, but it can't be reached.</summary>
    public const string MatchConnectionLost = "match_connection_lost";

    /// <summary>Another game of the same player has gone on with the match.</summary>
    public const string MatchJoinedElsewhere = "match_joined_elsewhere";
}
