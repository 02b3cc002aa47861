/*
 * Holds the fixed table of events, with the fields, additions and hearers of each, and answers two
 * questions about it. A name leads to its row, by equality or by a beginning that ends in "*", and
 * the row then tells whether it knows a field. Nothing here sends or refuses anything: the tests
 * expect a warning for an unknown name or field, and the event sent all the same. The table is
 * constant and shared, so lookups change no state. The values of both enums are used without their
 * type names, so the two must not have a value of the same name.
 */
#include "core/analytics/AnalyticsEvents.h"
#include <algorithm>
#include <iterator>

namespace velmora {

using enum AddedFields;
using enum Hearers;

// The columns are name, fields, additions, hearers and the name for the ads. What is left out
// takes the default, so {"app_crash", "reason"} adds the progress and goes to everyone. A later
// column needs those before it written out, as in ad_try_show, which repeats Progress and Everyone
// only to reach "ad_clicked". The search takes the first row that fits: config_updated must stay
// above config_*, which fits it too but does not know variable_name. Names and fields are compared
// letter by letter, so a spelling changed here must change at the sender as well.
static constexpr AnalyticsEvent events[] = {
    // the game and its player
    {"app_open", "", None, OnlyTheAds},
    {"app_crash", "reason"},
    {"features_disabled_by_ram", "total_device_ram min_ram_limit"},
    {"feature_remote_data_changed", "id status"},
    {"player_efficiency_changed", "hotel amount"},
    {"policy_signed", ""},
    {"config_updated", "variable_name config_name config_version priority", None, AllButTheAds},
    {"config_*", "test_group is_test config_version config_name priority group", None, AllButTheAds},
    {"ab_start", "ab_name ab_group ab_config", None, AllButTheAds},
    {"ab_end", "ab_name ab_group ab_config", None, AllButTheAds},
    {"qzr_fps_sample", "avg_fps scoped_fps scoped_min_fps time_frame_sec scene"},
    {"att_showed", "action", Progress, AllButTheAds},
    {"sign_up", "method source", None, AllButTheAds},
    {"login", "", None, OnlyTheAds},
    {"FacebookLogin_*", "message", None, TheTrackerAndFriends},
    {"AppleLogin_*", "message", None, TheTrackerAndFriends},
    {"conflict_save_resolved", "source", Progress, AllButTheAds},
    {"profile_enter", "source"},
    {"profile_save_name", "source"},
    {"profile_close", "source name_changed ava_changed name priority"},
    {"invite_player_screen_action", "source type action"},
    {"friend_invite", "", None, OnlyTheAds},
    {"subscribe_social", "type"},
    {"push_disabled", ""},
    {"push_recieved", "id", None},
    {"push_appluanched", "id", None},
    {"push_dialogue_response", "result", None},
    {"vote_us_shown", ""},
    {"vote_us_confirmed", ""},
    {"vote_us_rejected", ""},

    // screens and settings
    {"GameStarted", "", None, TheTrackerAndFriends},
    {"ScreenShown", "screen", None, TheTrackerAndFriends},
    {"MusicVolumeChange", "on", None, TheTrackerAndFriends},
    {"SoundsVolumeChange", "on", None, TheTrackerAndFriends},
    {"WindowShow", "window is_big_bank", None, TheTrackerAndFriends},
    {"WindowHide", "window", None, TheTrackerAndFriends},
    {"window_open", "type name source"},
    {"window_close", "type name source *"},
    {"tutorial_start", "tutor_id"},
    {"tutorial", "tutor_id tutor_step"},
    {"tutorial_end", "tutor_id", Progress, Everyone, "tutorial_complete"},
    {"bundle_screen", "type", None, AllButTheAds},
    {"bundle_action", "", None, AllButTheAds},
    {"bundle_download", "", None, AllButTheAds},
    {"bundle_error", "", None, AllButTheAds},

    // levels
    {"level_start", "attempt tournament_name dodoz_multiplier lose_condition type amount smart_balance_enabled", ProgressAndPurse},
    {"level_win", "attempt tournament_name timeleft goal_percent second_chance type amount smart_balance_enabled is_early_completion",
     ProgressAndPurse, AllButTheAdsAndTheEngine, "level_complete"},
    {"level_lose", "attempt tournament_name timeleft goal_percent second_chance type amount smart_balance_enabled lose_condition",
     ProgressAndPurse, AllButTheAdsAndTheEngine},
    {"level_quit", "attempt tournament_name timeleft goal_percent second_chance type amount smart_balance_enabled", ProgressAndPurse,
     AllButTheAdsAndTheEngine},
    {"level_ragequit", "attempt tournament_name timeleft goal_percent second_chance type amount smart_balance_enabled"},
    {"level_boosters", "result attempt *"},
    {"level_orders", "result attempt expired_orders expired_double_oders banished_guest *"},
    {"level_scores",
     "result attempt scores_gold scores_likes scores_smiles scores_matches scores_keys scores_early_completion_gold "
     "scores_fireworks scores_pearl feedback fuel"},
    {"luggage_active", "count"},
    {"luggage_time", "lifetime count_close"},
    {"item-dropped", "hand item"},
    {"winstreak_started", ""},
    {"winstreak_level", ""},
    {"winstreak_complete", "result"},

    // hotels
    {"hotel_win", "hotel hotel_name global_level"},
    {"hotel_star_received", "hotel count"},
    {"upgrade_bought", "upgrade_id upgrade_tier status buyout"},
    {"upgrade_received", "upgrade_id upgrade_tier status"},
    {"upgrade_speedup", "upgrade_id upgrade_tier status buyout"},
    {"upgrade_ad_speedup", "upgrade_id upgrade_tier status"},
    {"interior_improvement", "interior_id grade_id"},
    {"location_entry", "id event_time type"},
    {"location_exit", "id event_time type"},

    // what the player gets, has and spends
    {"currency_flow", "amount source sub_source balance type *"},
    {"virtual_resource_transaction", "value source sub_source balance type *", Progress, OnlyTheAds},
    {"currency_balance", "crystals_current tickets_current buff_current corvel_points *"},
    {"energy_depleted", "", None, OnlyTheAds},
    {"use_prop", "", None, OnlyTheAds},
    {"reward", "source reward_id"},
    {"bonus_received",
     "crystals superstaff superstations doubleincome rocket djinn immortality offer_restored blogger progress instant_delivery "
     "guestdoubleicome_current guestgoldenorder_current guestjokersuite_current",
     Progress, AllButTheAdsAndTheEngine},
    {"bonus_screen ", "screen", Progress, AllButTheAdsAndTheEngine},   // the blank belongs to the name
    {"achievement_complete", "achievement_name achievement_tier"},
    {"wardrobe_change", "id type action source"},
    {"wardrobe_collection", "id type source amount currency"},
    {"skin_earned", "skin_id", None, AllButTheAds},
    {"collection_shard", "source slot_name collection_name amount slot_total slot_current slot_count slot_complete"},
    {"slot_complete", "slot_name collection_name slot_complete slot_count slot_total"},
    {"collection_complete", "collection_name"},

    // events that come and go
    {"event_start", "id type group activity_cohort milestone_id"},
    {"event_end", "id type amount result group activity_cohort milestone_id"},
    {"event_milestone", "source type milestone_id id"},
    {"event_resources", "id amount type source sub_source balance milestone_id resource_id"},
    {"order_complete", "id result amount balance milestone_id"},
    {"mission", "id action status type hotel"},
    {"event_pin", "type milestone_id status"},
    {"sprint_start", "amount count id type", Progress, AllButTheAds},
    {"sprint_end", "result place amount count id type", Progress, AllButTheAds},
    {"hotel_quest_second_chance", "type milestone_id amount activity_cohort"},
    {"hotel_quest_task_change", "room_id node_id action type sub_source count public_points activity_cohort"},
    {"qualification_start", "type id tournament_name league *"},
    {"tournament_start", "type id tournament_name league room_id *"},
    {"tournament_finish", "type id tournament_name league room_id personal_points public_points place new_league *"},
    {"race_task_change", "id room_id node_id action type count public_points"},
    {"regatta_task_change", "id room_id node_id action type count public_points"},
    {"dodoz_start", "id"},
    {"dodoz_end", "id result nodes_main nodes_branch"},
    {"dodoz_multiplier", "result multiplier"},
    {"event_multiplier", "multiplier result type"},
    {"yummies_flow", "amount source"},
    {"dodoz_node", "node_id node_type tile_type tile_step amount_yammies"},
    {"holiday_start", "holiday_id", None, AllButTheAds},
    {"holiday_milesone", "milesone_id", None, AllButTheAds},
    {"holiday_money_flow", "holiday_id currency_id currency_amount source", None, AllButTheAds},
    {"upgrade_holiday", "type", None, AllButTheAds},
    {"holiday_end", "holiday_id *", None, AllButTheAds},

    // offers and advertisements
    {"game_shop_enter", "", None, OnlyTheAds},
    {"offer_showed", "offer_id type internal_product_id system_type balance_soft balance_hard source *", Progress, AllButTheAds},
    {"offer_book_open", "offer_id source", None, AllButTheAds},
    {"offer_book_close", "offer_id", None, AllButTheAds},
    {"offerwall_opened", "", Progress, AllButTheAds},
    {"cooldown", "source type"},
    {"ad_placement_available", "type", Progress, Everyone, "rewarded_ad_opportunity"},
    {"ad_try_show", "type ad_source amount", Progress, Everyone, "ad_clicked"},
    {"ad_opened", "type ad_source amount", Progress, Everyone, "ad_view"},
    {"ad_started", "type ad_source amount"},
    {"ad_ended", "type ad_source amount"},
    {"ad_closed", "type ad_source amount"},
    {"ad_failed", "type ad_source amount"},
    {"ad_impression", "ad_platform mediation_network ad_source ad_unit_name ad_placement ad_format currency value", Progress,
     OnlyTheRecords},
    {"profitable_ad_type_info",
     "rew_ad_replaced_inter_ad_is interstitial_is_ready interstitial_revenue rewarded_is_ready rewarded_revenue result"},
    {"ironSourceCpmSegment", "playerecpm ironsource_segment"},
    {"ad_reward", "type ad_source amount"},
    {"ad_gain_reward", "type ad_source amount"},
    {"AdShowed", "type amount", Progress, AllButTheAds},
    {"AdButtonClicked", "type upg tier", Progress, AllButTheAds},
};

// Goes through the rows from the top and stops at the first that fits, so an exact name gets no
// preference over a "*" row above it. For "config_source" no row is equal, and config_updated has
// no "*" and is passed over; config_* fits, because the name begins with "config_". The result
// points into the constant table, stays valid as long as the program runs and must not be freed.
const AnalyticsEvent* FindAnalyticsEvent(std::string_view name) {
    auto found = std::ranges::find_if(events, [name](const AnalyticsEvent& event) {
        // The beginning is the name without its last letter, and taking one off the size is sound
        // only because the check for "*" comes first and rules out an empty name. "config_*" gives
        // "config_", so "config" alone does not fit, while "config_" with nothing after it does.
        return event.name == name || (event.name.ends_with('*') && name.starts_with(event.name.substr(0, event.name.size() - 1)));
    });
    // A search in a plain array gives a pointer, and its end lies behind the last row. It is
    // turned into null here, so that a caller can test for it and does not read past the table.
    return found == std::end(events) ? nullptr : found;
}

// Goes through the list word by word and compares whole words, so "tutor" is not found in
// "tutor_id tutor_step". For "ad_source" in "type ad_source amount" the first round takes "type"
// and drops five letters with the blank, and the second finds the match. A row with an empty list
// never enters the loop and knows no field.
bool AnalyticsEvent::Names(std::string_view field) const {
    for (std::string_view rest = fields; !rest.empty();) {
        // At the last word no blank is found, and the whole rest is taken. One blank stands
        // between two words: with two, an empty word would come up, and an empty field would match
        // it.
        const std::string_view known = rest.substr(0, rest.find(' '));
        // A "*" accepts whatever field is asked for. In the table it stands last, after the fields
        // that are known by name.
        if (known == field || known == "*") return true;
        // Drops the word and the blank behind it. The last word has none: for "amount" it would be
        // 7 of 6 letters, and removing more than there is has no defined result, hence the smaller
        // of the two.
        rest.remove_prefix(std::min(rest.size(), known.size() + 1));
    }
    return false;
}

}
