/*
 * Turns two lists of error codes into the three tables that decide how an error is shown: which
 * handler takes it, which words the error screen uses, and which popup opens with which words. A
 * code in Popups gets a row in each table, while one in Screens gets words only and reaches its
 * handler through the fallback. Static initialisers run from top to bottom, so both lists must
 * stand above the properties that read them, or these would find null. A new code needs one entry
 * in a list and two texts, a title and a description.
 */
namespace Fieldmark.Client.Errors;

/// <summary>Every error code that has words of its own, and where they are shown. The words lie under "errors" in the texts.</summary>
public static class ErrorOptions
{
    /// <summary>
    /// Stands in the fallback rows as their code, so a lookup that finds nothing answers with a row
    /// whose ErrorCode is "fallback", not the code that was asked for.
    /// </summary>
    const string Fallback = "fallback";

    /// <summary>Nothing on the present screen can go on with these.</summary>
    static readonly string[] Screens =
    [
        "client_version_error", "season_transition_maintenance_mode", "generic_maintenance_mode", "sign_in_again",
        "insecure_cluster", "required_data_failed", "invalid_data", "invalid_field", "invalid_injection",
        "auth_token_expired", "auth_token_invalid", "invalid_refresh_token", "invalid_auth_secret", "account_deleted",
        "network_error",
        "saved_data_restored", "saved_data_lost", "saved_data_locked", "saved_account_locked",
        "saved_data_not_written", "saved_key_lost",
        "players_restored", "players_lost", "account_missing", "saved_data_missing", "folder_not_writable", "backend_silent",
        "backend_unknown", "backend_changed", "backend_outdated", "other_game_hangs", "loopback_missing", "date_wrong",
    ];

    /// <summary>Something was refused, and the player may do something else.</summary>
    static readonly string[] Popups =
    [
        "invalid_id", "invalid_params", "expired_data", "internal_error", "not_saved", "request_invalid", "request_timed_out",
        "page_timed_out", "sign_in_timed_out",
        "invalid_auth_key", "connection_not_found", "invalid_id_token", "account_link_unknown", "account_link_last",
        "account_links_full",
        "platform_login_already_authenticated", "platform_login_cancelled", "platform_login_developer_error",
        "platform_login_failed", "platform_login_in_progress", "platform_login_unknown_error", "display_name_length",
        "display_name_characters", "deck_unknown", "deck_size", "deck_goalkeeper", "deck_duplicate",
        "deck_season", "deck_season_over", "deck_not_owned", "deck_outdated", "not_enough_players", "not_enough_goalkeepers",
        "card_unknown", "last_copy_in_deck", "season_unknown", "cosmetic_unknown", "offer_unavailable", "not_enough_currency", "pack_not_ready",
        "receipt_invalid", "code_unknown", "code_used", "code_used_this_season",
        "platform_product_invalid", "platform_product_purchase_failed",
        "waiting_for_previous_purchase", "invalid_wallet", "challenge_not_replaceable", "reward_unavailable", "reward_taken",
        "reward_not_reached", "season_pass_needed",
        "no_active_competition", "competition_unknown", "competition_locked", "not_enough_energy", "cup_match_running",
        "academy_stage_locked",
        "match_reconnect_failed", "sell_order_gone", "own_sell_order", "too_many_sell_orders", "buy_now_price_out_of_bounds",
        "must_meet_minimum_order_price", "mag_case_upgrade_not_available", "browser_not_opened", "card_not_printable", "estimate_outdated",
        "order_unknown", "order_not_approved", "order_expired", "payment_declined",
        "match_connection_lost", "match_not_found", "match_over", "match_won_meanwhile", "match_drawn_meanwhile",
        "match_lost_meanwhile", "match_joined_elsewhere", "opponent_absent", "kick_off_missed", "invalid_action",
        "illegal_action", "stale_input",
    ];

    /// <summary>
    /// Only popup codes have rows here. "deck_size" leads to Popup, while "date_wrong", an unlisted
    /// code and null all end at the fallback, whose default type is Generic.
    /// </summary>
    public static ErrorHandlerMapping ErrorHandlerMapping { get; } =
        new(new ErrorHandler(), [.. Popups.Select(code => new ErrorHandler(ErrorHandlerType.Popup, code))]);

    /// <summary>
    /// Covers both lists, so a popup code has words for the whole screen too.
    /// </summary>
    public static ErrorCodeMapping ErrorCodeMapping { get; } = new(Info(Fallback), [.. Screens.Concat(Popups).Select(Info)]);

    public static ErrorPopupMapping ErrorPopupMapping { get; } = new(Popup(Fallback), [.. Popups.Select(Popup)]);

    static ErrorInfo Info(string code) => new(code, $"errors.{code}.title", $"errors.{code}.description");

    /// <summary>
    /// Route is a constant of the type, not of the property with the same name, so it can be read
    /// while that property is still being initialised.
    /// </summary>
    static ErrorPopup Popup(string code) => new(code, $"errors.{code}.title", $"errors.{code}.description", ErrorPopupMapping.Route);
}
