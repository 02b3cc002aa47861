/*
 * Completes a player's state, be it new or loaded, so that features find the parts they read. A
 * part is made when it is missing, and an existing one keeps the values it has, so another run
 * leaves a complete state as it is. InitializeEmptyFields goes from the special to the general:
 * what depends on the first visit, the starting goods, the table of parts with their contents, and
 * last an empty message for the fields that remain. Later steps make parts whose absence the
 * earlier ones ask about, so the order must stay.
 */
#include "state/PlayerStateInitializer.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/Log.h"
#include "engine/message/Descriptor.h"
#include "messages/CurrencyName.h"
#include "messages/CurrencyState.h"
#include "messages/InvitesState.h"
#include "messages/LivesState.h"
#include "messages/MosaicOfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerReturnState.h"
#include "messages/PlayerState.h"
#include "messages/SettingsState.h"
#include "messages/StarterPackOfferState.h"
#include "messages/StringsList.h"
#include "messages/WalletState.h"
#include "messages/WardrobeState.h"
#include "state/configs/GeneralConfigs.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

/// Their features make them: until then, their absence says that the feature has not begun.
static constexpr std::string_view leftAbsent[] = {
    "balance",          "bonus_hotel_data",           "hotels_soft_data",      "hotels_soft_migration_data", "alternative_hotel_data",
    "tutorial_limiter", "race_tournament_quest_data", "renovation_hotel_data", "temporaryExpedition",
};

// Macros, because neighbouring string literals join into one at compile time: OFFER becomes an
// object whose timer holds the start time given here.
#define OFF_TIMER R"({"startTime": {"epochTimestamp": "-62135596800000"}})"   // the earliest date
#define OFFER R"({"timer": )" OFF_TIMER "}"
#define COMPOSITE_OFFER R"({"cooldownEndTimeData": {}, "currentComposite": {"factualStartTimeData": {}}})"

/// A part of the state, by the names of the schema, and what it begins with. Each is made when it alone is missing, too.
static constexpr struct {
    // The path takes field names as the schema spells them, with dots between the levels; the
    // content is JSON for the last part alone. An entry with content must come before entries for
    // parts below it, because a part made on the way to another counts as present and its content
    // would be skipped.
    std::string_view path, content;
} parts[] = {
    {"daily_bonus.next_tier_available", "{}"},
    {"lives.live_timer", OFF_TIMER},
    {"notifications", R"({"enablePush": true, "version": 1})"},

    {"offers.cyclic_offer", OFFER},
    {"offers.cyclic_offer_state", "{}"},
    {"offers.micro_in_app_offer", OFFER},
    {"offers.micro_in_app_offer_state", "{}"},
    {"offers.win_offer", OFFER},
    {"offers.win_offer_state", "{}"},
    {"offers.lose_offer", OFFER},
    {"offers.lose_offer_state", "{}"},
    {"offers.last_tier_dropdown", "{}"},
    {"offers.collection_offer", OFFER},
    {"offers.grand_prix_timed_offer", OFFER},
    {"offers.grand_prix_star_offer", OFFER},
    {"offers.grand_prix_end_offer", OFFER},
    {"offers.composite_offer", COMPOSITE_OFFER},
    {"offers.union_offer", COMPOSITE_OFFER},
    {"offers.wholesale_offer", COMPOSITE_OFFER},
    {"offers.offer_with_progression", R"({"offerState": )" COMPOSITE_OFFER R"(, "lastDisplayBonusNumber": -1})"},
    {"offers.moneybox", R"({"currentMoneybox": {}})"},
    {"offers.endless_offer", R"({"currentEndless": {}})"},
    {"offers.pending_offer", "{}"},
    {"offers.express_offer", R"({"lastAdsTriggerTime": {}, "lastPayoutTriggerTime": {}})"},
    {"offers.expedition_cyclic_offer", R"({"currentOffer": {}})"},
    {"offers.temporary_expedition_cyclic_offer", R"({"currentOffer": {}})"},
    {"offers.dizer_uzuza_cyclic_offer", R"({"currentOffer": {}})"},
    {"offers.no_ads_offer", R"({"currentNoAds": {}})"},
    {"offers.bank_offer_state", "{}"},
    {"offers.holiday_sale_offer_state", "{}"},
    {"offers.hotel_sale_offer_state", "{}"},
    {"offers.group_sale_premium_hotel_offer_state", "{}"},
    {"offers.expedition_support_offer_state", "{}"},
    {"offers.temporary_expedition_support_offer_state", "{}"},
    {"offers.hotel_open_offer_state", "{}"},

    {"progress", R"({"levelId": {}})"},
    {"purchases", R"({"firstPurchaseDate": {}})"},
    {"social_apple", R"({"currentUser": {}})"},
    {"social_facebook", R"({"currentUser": {}})"},
    {"social_google_play", R"({"currentUser": {}})"},

    {"dodoz.current_info", "{}"},
    {"dodoz.prew_info", "{}"},
    {"grand_prix_data.active_tournament_wins_data", "{}"},
    {"grand_prix_data.progress.level_id", R"({"region": 1000})"},
    {"fashion_fever.events_model_data.current_event_id", R"({"eventNum": -1})"},
    {"fashion_fever.events_model_data.last_event_id", R"({"eventNum": -1})"},
    {"fashion_fever.events_model_data.progress.level_id", R"({"region": 2000})"},
    {"fashion_fever.daily_quests", "{}"},
    {"battle_pass.model_profile", R"({"currentEventProfile": {}})"},
    {"dodoz_treasures.progress.level_id", R"({"region": 4000})"},
    {"dodoz_treasures.local_tournament.activeTournament.leaderboard_data", "{}"},
    {"dodoz_treasures.local_tournament.activeTournament.min_level", "{}"},
    {"dodoz_treasures.local_tournament.activeTournament.scheduler_data", "{}"},
    {"dodoz_treasures.local_tournament.activeTournament.rewards", "{}"},
    {"dodoz_treasures.local_tournament.completedTournament.leaderboard_data", "{}"},
    {"dodoz_treasures.local_tournament.completedTournament.min_level", "{}"},
    {"dodoz_treasures.local_tournament.completedTournament.scheduler_data", "{}"},
    {"dodoz_treasures.local_tournament.completedTournament.rewards", "{}"},
    {"dodoz_treasures.personal_rewards", "{}"},
    {"dodoz_treasures.personal_reward_mania", "{}"},
    {"dodoz_treasures.lives", "{}"},
    {"july_4.tutors", "{}"},
    {"july_4.progress.level_id", R"({"region": 3000})"},
    {"july_4.personal_rewards", "{}"},
    {"july_4.lives_data", "{}"},
    {"top_grade_data", R"({"currentMultiplayerIndex": -1})"},
    {"luna_park.model_data", "{}"},
    {"floret.model_data.scheduler_data", "{}"},
    {"floret.win_window_widget_data", "{}"},
    {"floret.windows", "{}"},
    {"floret.analytics", "{}"},
    {"dizer_uzuza.model_data.currentEventSaveData", "{}"},
    {"sky_voyage", R"({"currentMultiplayerIndex": -1})"},
    {"daily_reward", R"({"global": {}, "local": {}})"},
    {"headquarters_data", R"({"prestigePointData": {"prestigeProgressData": {}}, "coinData": {}, "mergeEnergyData": {},
                              "mergeBanknoteData": {}, "itemUnlockData": {}, "decorData": {}, "locationData": {}})"},
};

static AnyRecord& MakePart(Message& message, const FieldDescriptor& field, std::string_view content = "{}") {
    AnyRecord& part = field.In<AnyRecord>(message);
    // What the player has is never overwritten: if notifications exist with push turned off, the
    // content that turns it on is not merged.
    if (part) return part;
    part = AnyRecord(field.message->create());
    part.Get()->MergeFromJson(content);
    return part;
}

/// Also makes the parts around it.
static void MakePart(Message& message, std::string_view path, std::string_view content) {
    // Takes one level per call. For grand_prix_data.progress.level_id it makes grand_prix_data,
    // then progress within it, and then level_id, which has no dot left and gets the content.
    // Without a dot, substr returns the whole path.
    std::size_t dot = path.find('.');
    std::string_view name = path.substr(0, dot);
    auto field = std::ranges::find(message.Type().fields, name, [](const FieldDescriptor& f) { return std::string_view(f.name); });
    // A misspelt entry of the table stops the first initialization that reaches it. The message
    // names the path from the failing level on, without the levels already passed.
    if (field == message.Type().fields.end()) throw std::logic_error("the player's state has no part " + std::string(path));
    if (dot == path.npos) MakePart(message, *field, content);
    else MakePart(*MakePart(message, *field).Get(), path.substr(dot + 1), content);
}

/// What a player begins with who has played never before, or not since these parts exist.
static void AddBelongings(PlayerState& state) {
    // Asks whether the part exists, not how many lives are left: a player who has run out of them
    // gets none here.
    if (!state.lives) state.lives.OrNew().lives = GeneralConfigs::MaxLives;
    // Likewise, a wallet that has been emptied is not filled again. The first crystals count as
    // earned, too, so both numbers begin equal.
    if (!state.wallet) {
        auto& crystals = state.wallet.OrNew().currencies.OrNew(int(state::wallet::CurrencyName::Crystal));
        crystals.value = crystals.totalEarnedValue = GeneralConfigs::InitialCryst;
    }
    // The two lists are filled independently, so a save that has just one of them keeps it and
    // gets the other.
    auto& wardrobe = state.wardrobe.OrNew();
    if (wardrobe.activeParts.empty()) {
        wardrobe.activeParts.OrNew(1).values.Add("zuv_standart");
        wardrobe.activeParts.OrNew(2).values.Add("riruzo_standart");
    }
    if (wardrobe.availableParts.empty())
        wardrobe.availableParts = {"zuv_hat_standart",    "zuv_shirt_standart",    "zuv_pants_standart",
                                   "riruzo_hat_standart", "riruzo_shirt_standart", "riruzo_pants_standart"};
}

/// Whether this is a first visit shows only as long as there is no progress.
static void AddFirstVisit(PlayerState& state) {
    // Read before the table of parts is applied, because its progress entry would make everybody
    // look like an old player.
    bool isNewUser = !state.progress;
    // A player with progress but no install date does not get today's.
    if (isNewUser && !state.installDate) SetTime(state.installDate, Clock::UtcNow());
    auto& offers = state.offers.OrNew();
    auto begin = [isNewUser](auto& offer) {
        // An offer made on the first visit keeps isNewUser as true, although by the next start
        // there is progress and the flag here is false.
        if (offer) return;
        offer.OrNew().isNewUser = isNewUser;
        offer->currentOffer.OrNew();
    };
    begin(offers.starterPackOffer);
    begin(offers.mosaicOffer);
    if (!state.playerReturn) state.playerReturn.OrNew().isFirstTime = true;
    // Local time, while the install and invite dates are in UTC. The line above has made sure that
    // there is a playerReturn to look into.
    if (!state.playerReturn->lastSessionTime) SetTime(state.playerReturn->lastSessionTime, Clock::LocalNow());
    if (!state.invites.OrNew().lastInviteDatetime) SetTime(state.invites->lastInviteDatetime, Clock::UtcNow());
    // Applies just once, when there are no settings yet; later the player's own choice stands.
    if (!state.settings) {
        auto& settings = state.settings.OrNew();
        settings.musicOn = settings.soundsOn = !CheaterInfoProvider::IsPossibleInBuild();   // a developer starts it all day
    }
}

void PlayerStateInitializer::InitializeEmptyFields(PlayerState& state) {
    // Zero is what a state has when no version was ever set. An older version is left as it is,
    // and not raised here.
    if (state.stateVersion == 0) state.stateVersion = GeneralConfigs::StateVersion;
    AddFirstVisit(state);
    // Must come before the table: its entry lives.live_timer makes lives as well, and the player
    // would then begin without the full number.
    AddBelongings(state);
    for (const auto& [path, content] : parts) MakePart(state, path, content);
    // Catches the single messages that the table does not name, so a new one in the schema is made
    // without a change here. Lists and plain values are passed over. A feature that reads absence
    // as not begun must have its field in leftAbsent, and no entry in the table. Run before the
    // table, this loop would make notifications empty, and its content would no longer be merged.
    for (const FieldDescriptor& field : state.Type().fields)
        if (field.kind == FieldKind::Message && field.shape == FieldShape::One &&
            std::ranges::find(leftAbsent, field.name) == std::end(leftAbsent))
            MakePart(state, field);
    Log::Info("state valid");
}

}
