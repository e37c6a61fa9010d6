/*
 * Holds the texts that code passes to Refusal to say why a call failed. The value is what
 * identifies the reason to the client, so changing one without the client's texts breaks the
 * match, while renaming a constant doesn't. Some values don't follow their names, such as
 * "connection_not_found" for NoAccount or "stale_input" for ActionStale, so search for both. The
 * groups only order the list; several codes are shared by unrelated calls.
 */
namespace Fieldmark.Backend;

/// <summary>Every code that a refused call can carry. The client has a text for each.</summary>
public static class ErrorCodes
{
    // Signing in
    public const string TokenExpired = "auth_token_expired";
    public const string TokenInvalid = "auth_token_invalid";
    public const string RefreshTokenInvalid = "invalid_refresh_token";
    public const string SecretInvalid = "invalid_auth_secret";
    public const string NoAccount = "connection_not_found";
    public const string IdentityTokenInvalid = "invalid_id_token";
    public const string AccountDeleted = "account_deleted";
    public const string LinkUnknown = "account_link_unknown";
    public const string LastLink = "account_link_last";
    public const string TooManyLinks = "account_links_full";

    // Names
    public const string NameLength = "display_name_length";
    /// <summary>
    /// Tested before the length, so a name that breaks both rules gets this code. It also covers
    /// letters and marks that are ignored when drawn.
    /// </summary>
    public const string NameCharacters = "display_name_characters";

    // Decks
    public const string DeckUnknown = "deck_unknown";
    public const string DeckSize = "deck_size";
    public const string DeckGoalkeeper = "deck_goalkeeper";
    public const string DeckDuplicate = "deck_duplicate";
    public const string DeckSeason = "deck_season";
    public const string DeckSeasonOver = "deck_season_over";
    public const string DeckNotOwned = "deck_not_owned";
    public const string DeckOutdated = "deck_outdated";

    // Cards
    public const string CardUnknown = "card_unknown";
    /// <summary>
    /// Comes from the release of a single card, when no other copy is left and a deck lists the
    /// card.
    /// </summary>
    public const string LastCopyInDeck = "last_copy_in_deck";
    public const string SeasonUnknown = "season_unknown";
    public const string CosmeticUnknown = "cosmetic_unknown";

    // The market
    public const string NotEnoughPlayers = "not_enough_players";
    public const string NotEnoughGoalkeepers = "not_enough_goalkeepers";
    public const string PriceOutOfBounds = "buy_now_price_out_of_bounds";
    /// <summary>
    /// A watched order that disappears is reported as closed; this code is for one that couldn't be
    /// found when the watching began.
    /// </summary>
    public const string SellOrderGone = "sell_order_gone";
    public const string OwnSellOrder = "own_sell_order";
    public const string TooManySellOrders = "too_many_sell_orders";

    // Shop
    public const string OfferUnavailable = "offer_unavailable";
    public const string NotEnoughCurrency = "not_enough_currency";
    /// <summary>
    /// Applies only before the stored time; at that very moment the pack can be claimed.
    /// </summary>
    public const string PackNotReady = "pack_not_ready";
    /// <summary>
    /// Covers receipts of unsupported stores, unreadable ones and those of another player. A
    /// receipt that was already redeemed by its player is answered as a success, so repeated
    /// requests don't end here.
    /// </summary>
    public const string ReceiptInvalid = "receipt_invalid";
    public const string CodeUnknown = "code_unknown";
    public const string CodeUsed = "code_used";
    public const string CodeUsedThisSeason = "code_used_this_season";

    // Challenges and competitions
    public const string ChallengeNotReplaceable = "challenge_not_replaceable";
    /// <summary>
    /// The event isn't the player's current pass, or the pass has no such reward on that track.
    /// </summary>
    public const string RewardUnavailable = "reward_unavailable";
    /// <summary>
    /// The reward was earned at least once, and has been paid as many times as it was earned.
    /// </summary>
    public const string RewardTaken = "reward_taken";
    /// <summary>
    /// Only for a reward that hasn't been earned a single time.
    /// </summary>
    public const string RewardNotReached = "reward_not_reached";
    /// <summary>
    /// Checked before the earned count, so a premium reward without the pass gives this code even
    /// when its level isn't reached.
    /// </summary>
    public const string PassNeeded = "season_pass_needed";
    public const string CompetitionUnknown = "competition_unknown";
    public const string CompetitionLocked = "competition_locked";
    public const string NoEnergy = "not_enough_energy";
    public const string CupMatchRunning = "cup_match_running";
    public const string StageLocked = "academy_stage_locked";

    // Matches
    public const string MatchUnknown = "match_not_found";
    public const string MatchJoinedElsewhere = "match_joined_elsewhere";
    public const string MatchOver = "match_over";
    public const string OpponentAbsent = "opponent_absent";
    public const string KickOffMissed = "kick_off_missed";
    public const string MatchWonMeanwhile = "match_won_meanwhile";
    public const string MatchDrawnMeanwhile = "match_drawn_meanwhile";
    public const string MatchLostMeanwhile = "match_lost_meanwhile";
    public const string ActionInvalid = "invalid_action";
    public const string ActionStale = "stale_input";
    public const string ActionIllegal = "illegal_action";

    // Printed cards
    public const string OrderTooSmall = "must_meet_minimum_order_price";
    public const string CasesUnavailable = "mag_case_upgrade_not_available";
    public const string CopyNotPrintable = "card_not_printable";
    /// <summary>
    /// The remedy is a new estimate: the token was unreadable, expired or another player's, or the
    /// quote has changed since.
    /// </summary>
    public const string EstimateOutdated = "estimate_outdated";
    public const string OrderUnknown = "order_unknown";
    public const string OrderNotApproved = "order_not_approved";
    public const string OrderExpired = "order_expired";
    public const string PaymentDeclined = "payment_declined";

    // Everything else
    public const string RequestInvalid = "request_invalid";
    public const string Internal = "internal_error";

    /// <summary>The disk takes nothing now.</summary>
    public const string NotSaved = "not_saved";
}
