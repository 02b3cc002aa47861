/*
 * Fills a new PlayerState from a document that has the newest of the old layouts, guided by tables
 * instead of code for each field. An entry of sections names an element and a field of the state,
 * and its rows name attributes or children and the fields of that message. Read goes through the
 * rows, finds each field by name in the descriptor and lets its shape and kind choose how the text
 * is read, coming back to itself for nested rows. Some sections are mended in the document first,
 * and achievements, which are JSON, go their own way.
 */
#include "core/debug/CheaterInfoProvider.h"
#include "core/files/EncryptionUtils.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/Log.h"
#include "engine/message/Descriptor.h"
#include "messages/AchievementProfileData.h"
#include "messages/AchievementsState.h"
#include "messages/BalanceState.h"
#include "messages/LivesState.h"
#include "messages/PlayerState.h"
#include "state/configs/GeneralConfigs.h"
#include "state/migration/StateMigratorXML.h"
#include "state/progress/LevelIdUtils.h"
#include "state/wallet/SavedRewards.h"
#include <algorithm>
#include <span>

namespace velmora {

using pugi::xml_node;

namespace {

/// Where something of the old document stands today. The type of that field says how it is read.
struct Row {
    const char* from;   // an attribute or a child, "children/child" for many; "" for the element itself
    const char* to;
    const char* missing = "";   // what counts where it says nothing; of a date, so many days ago
    std::span<const Row> parts = {};

    // The third argument is either a default text or a nested table, so no row has both. A nested
    // table has to be defined above the one that uses it.
    constexpr Row(const char* from, const char* to, const char* missing = "") : from(from), to(to), missing(missing) {}
    template <std::size_t N> constexpr Row(const char* from, const char* to, const Row (&parts)[N]) : from(from), to(to), parts(parts) {}
};

// ---- what lay where

constexpr Row baseMeta[] = {{"link", "link"}, {"priority", "priority"}, {"test_group", "test_group"}};
// The link and the priority lie flat on the same element, so "" reads it a second time into
// base_meta.
constexpr Row configMeta[] = {
    {"type_key", "type_key"}, {"source_name", "source_name"}, {"orig_source_name", "original_source_name"}, {"", "base_meta", baseMeta}};
constexpr Row analyticsMeta[] = {{"type_key", "type_key"},
                                 {"source_name", "source_name"},
                                 {"orig_source_name", "original_source_name"},
                                 {"eventTime", "last_event_time", "1"},
                                 {"", "base_meta", baseMeta}};
constexpr Row configs[] = {{"configsMeta/configMeta", "configs_metas", configMeta}};
constexpr Row analyticsConfigs[] = {{"configsMeta/configMeta", "configs_metas", analyticsMeta}};

// The timer is read from start_time and delta_time of the ad's own element.
constexpr Row ad[] = {{"count", "count"}, {"", "timer"}};
constexpr Row advertising[] = {{"went_to_settings", "went_to_settings"},
                               {"watched_ads", "total_watched_ads"},
                               {"watched_ads_wo_att", "watched_ads_without_ATT"},
                               {"att_skips", "ATT_skips"},
                               {"adtype", "ad_states", ad}};
constexpr Row analytics[] = {{"consent_sent", "consent_sent"}};
constexpr Row balance[] = {{"cryst", "cryst"}};
constexpr Row booster[] = {{"count", "count"}, {"tokens", "tokens"}, {"first_token_received", "is_first_token_received"}};
constexpr Row boosters[] = {{"tokens_tutor_passed", "tokens_tutor_passed"}, {"booster", "booster_states", booster}};
constexpr Row buff[] = {{"", "timer"}};
constexpr Row buffs[] = {{"buff", "buff_states", buff}};
// The items of the reward are the children of the very element that carries level and active.
constexpr Row progressReward[] = {{"level", "level"}, {"active", "active"}, {"cash", "reward_id"}, {"", "old_reward_content"}};
constexpr Row chest[] = {{"rewards_collected", "rewards_collected"}, {"cash", "current_reward_info", progressReward}};
constexpr Row compensation[] = {{"name", "name"}, {"value", "value"}};
constexpr Row compensations[] = {{"active", "active"}, {"compensation", "compensation_infos", compensation}};
constexpr Row remoteSetting[] = {{"key", "key"},
                                 {"type", "setting_type"},
                                 {"link", "link"},
                                 {"priority", "priority"},
                                 {"test_group", "test_group"},
                                 {"eventConfig", "last_event_config"},
                                 {"eventTime", "last_event_time", "1"}};
constexpr Row contentDownload[] = {{"remote_settings/remote_setting", "remoteSettings", remoteSetting}};
constexpr Row download[] = {
    {"last_device", "last_device"}, {"login_reward_claimed", "login_reward_claimed"}, {"is_logged_state", "is_logged_state"}};
constexpr Row gameServices[] = {{"version", "version"}};
constexpr Row dailyBonus[] = {{"tier", "tier"}, {"time", "next_tier_available", "0"}};

constexpr Row holidayCurrency[] = {{"name", "name"}, {"value", "earned_value"}, {"total_earned", "total_earned"}};
constexpr Row holidayUpgrade[] = {{"name", "name"}, {"variant", "variant"}};
// For a number the default is the value itself, like -1, and only for a date a count of days. The
// avail_upgrade_rewards are a child with JSON as its text, which is why they have no rows.
constexpr Row holiday[] = {{"name", "id"},
                           {"active", "active", "True"},
                           {"battle_pass", "battle_pass"},
                           {"starter_window_shown_at", "starter_window_shown_at", "-62135596800"},
                           {"starter_window_shown", "starter_window_shown"},
                           {"upgardes_complete", "upgrades_complete"},
                           {"room_tutor_shown", "room_tutor_shown"},
                           {"last_offer_tier", "last_offer_tier_shown", "-1"},
                           {"consolation_received", "consolation_received"},
                           {"crystals_consolation", "crystals_consolation"},
                           {"currencies/currency", "currencies", holidayCurrency},
                           {"upgrades/upgrade", "upgrades", holidayUpgrade},
                           {"avail_upgrade_rewards", "available_upgrade_rewards"}};
constexpr Row holidays[] = {{"debug", "debug"}, {"holiday", "holidays", holiday}};

constexpr Row lives[] = {{"lives", "lives"}, {"", "live_timer"}};
constexpr Row notifications[] = {{"enable_push", "enable_push", "True"},
                                 {"push_requested", "push_requested"},
                                 {"channels_language", "channels_language"},
                                 {"region_requested", "region_requested"},
                                 {"hotel_requested", "hotel_requested"},
                                 {"level_requested", "level_requested"},
                                 {"version", "version"},
                                 {"schedule_logs", "enable_schedule_logs"},
                                 {"send_logs", "enable_send_logs"}};

// The order counts: tier is written to shown_tier as well, and a shownTier in the save replaces it
// afterwards. With tier 3 and no shownTier both are 3.
constexpr Row upgrade[] = {{"name", "name"},       {"packed", "packed"},        {"tier", "tier"},
                           {"tier", "shown_tier"}, {"shownTier", "shown_tier"}, {"", "timer"}};
// Here _income is no child but the ending of attribute names: start_time_income and
// delta_time_income.
constexpr Row location[] = {
    {"name", "name"}, {"", "level_id"}, {"fail_count", "fail_count"}, {"_income", "income_timer"}, {"upgrade", "upgrades", upgrade}};
constexpr Row region[] = {{"name", "name"}, {"coins", "coins"}, {"", "current_level"}, {"location", "locations", location}};
constexpr Row progress[] = {{"", "level_id"}, {"region", "regions", region}};

constexpr Row offer[] = {{"name", "id"}, {"step", "step"}, {"has_been_seen", "has_been_seen"}, {"", "timer"}};
constexpr Row offers[] = {{"player_tier", "current_player_tier"},
                          {"last_dropdown", "last_tier_dropdown", "0"},
                          {"starter_offer_has_been_issued", "starter_offer_has_been_issued"},
                          {"cyclic", "cyclic_offer", offer},
                          {"lose", "lose_offer", offer},
                          {"win", "win_offer", offer}};
constexpr Row playerReturn[] = {{"is_first_time", "is_first_time", "True"},
                                {"player_type", "player_type"},
                                {"last_session_time", "last_session_time", "0"},
                                {"base_reward_confirmed", "base_reward_confirmed"},
                                {"wins", "wins"},
                                {"shown_wins", "shown_wins", "-1"},
                                {"is_ghost", "is_ghost"}};
constexpr Row purchase[] = {{"name", "id"}, {"compensated", "compensated"}, {"timestamp", "timestamp", "0"}};
constexpr Row purchases[] = {{"count", "count"},
                             {"first_purchase_date", "first_purchase_date", "0"},
                             {"first_purchase_date_set", "first_purchase_date_set"},
                             {"purchase", "purchases_infos", purchase}};
constexpr Row rateUs[] = {
    {"offered", "is_offered_on_level"}, {"rater", "is_rater"}, {"version_updated", "is_updated"}, {"version", "last_version"}};
constexpr Row settings[] = {{"music", "music_on", "True"}, {"sounds", "sounds_on", "True"}, {"cheats", "cheats_on"}};
constexpr Row userInfo[] = {{"facebookid", "facebook_id"}, {"appleid", "apple_id"}, {"displayName", "display_name"}};
constexpr Row social[] = {{"", "current_user", userInfo}};
constexpr Row time[] = {{"timestamp", "timestamp"}};
constexpr Row clothes[] = {{"item_id", "item_id"}, {"is_free", "priority"}, {"from_holiday", "from_holiday"}};
constexpr Row wardrobe[] = {{"version", "version"}, {"item", "custom_items", clothes}};

// The element is its own reward: level 5 with a child rocket of 1 becomes level 5 and a reward of
// one RocketBooster.
constexpr Row levelReward[] = {{"level", "level"}, {"", "reward"}};
constexpr Row milestone[] = {{"level", "level"}, {"orders", "golden_orders_count"}};
// Both lists keep the order of the document, which is why SortByLevel has to run first.
constexpr Row streakConfig[] = {{"start_level", "start_level"},
                                {"end_level", "end_level"},
                                {"initial_orders", "initial_golden_orders"},
                                {"time_mins", "time_minutes"},
                                {"event_type", "event_type", "Sports"},
                                {"event_subtype", "event_subtype", "RhythmicGymnastics"},
                                {"prolong_price", "prolong_price", "20"},
                                {"prolong_time", "prolong_time", "30"},
                                {"level_rewards/cash", "level_rewards", levelReward},
                                {"win_reward", "win_reward"},
                                {"lose_reward", "lose_reward"},
                                {"milestones/milestone", "milestones", milestone}};
// None of these has a default, so the attributes that EndWinStreak removed leave their fields as
// they are in a new message.
constexpr Row winStreak[] = {{"level_in_progress", "level_in_progress"},
                             {"streak_start_time", "streak_start_date"},
                             {"streak_start_available", "streak_start_available_on_level"},
                             {"state", "current_streak_state"},
                             {"level_tutor_shown", "level_tutor_shown"},
                             {"prolong_state", "prolong_state"},
                             {"streak_start_level", "streak_start_level"},
                             {"active_streak", "active_streak_config", streakConfig}};

// A vote_us that the step VoteUs has just made holds only a version, and so gets 15 played levels.
constexpr Row voteUs[] = {{"vote_offered_on_level", "is_offered_on_level"},
                          {"level_vote_was_offered", "levels_played_since_vote_offered", "15"},
                          {"voter", "is_voter"},
                          {"vote_version_updated", "is_updated"},
                          {"vote_version", "last_version"}};
constexpr Row bonus[] = {{"id", "id"},       {"code", "code"}, {"cnt", "cnt"}, {"object_id", "object_id"}, {"first_launch", "first_launch"},
                         {"showed", "shown"}};
constexpr Row bonuses[] = {{"bonus", "bonuses_infos", bonus}};
constexpr Row profile[] = {{"user_name", "user_name"},         {"avatar", "avatar_id"},
                           {"social_avatar", "social_avatar"}, {"social_avatar_set", "social_ava_set"},
                           {"tutor_shown", "tutor_shown"},     {"user_name_set", "user_name_set"}};
constexpr Row salePurchase[] = {{"name", "id"}};
constexpr Row sale[] = {
    {"format", "date_format"}, {"id", "sale_id"}, {"window_shown", "window_shown"}, {"purchase", "purchases_info", salePurchase}};

// ---- what is mended in the document first

/// The booster had other names before.
void JoinStaffBoosters(xml_node section) {
    // An old entry is renamed if there is no SuperStaff yet; otherwise its count is added and it
    // is removed. Either way one old name is gone, so the loop ends. SuperHostess with 2 and
    // SuperBellboy with 3 become one SuperStaff with 5.
    for (const char* oldName : {"SuperHostess", "SuperBellboy"})
        while (xml_node old = section.find_child_by_attribute("booster", "name", oldName)) {
            if (xml_node staff = section.find_child_by_attribute("booster", "name", "SuperStaff")) {
                XmlUtils::AddToAttrValue(staff, "count", XmlUtils::GetInt(old, "count"));
                section.remove_child(old);
            } else XmlUtils::SetAttrValue(old, "name", "SuperStaff");
        }
    // remove_child gives false for the null node that a search without a match returns, which ends
    // the loop once each None is gone.
    while (section.remove_child(section.find_child_by_attribute("booster", "name", "None"))) {}
}

void SortByLevel(xml_node section) {
    for (const char* list : {"level_rewards", "milestones"}) {
        xml_node parent = section.child("active_streak").child(list);
        // Copied first, since moving the nodes changes the list they are taken from.
        std::vector<xml_node> items(parent.begin(), parent.end());
        std::ranges::stable_sort(items, {}, [](xml_node item) { return XmlUtils::GetInt(item, "level"); });
        // Each one goes to the end in turn, so after the last move they stand in rising order:
        // from 5, 3 the 3 is moved and then the 5, which leaves 3, 5.
        for (xml_node item : items) parent.append_move(item);
    }
}

void KeepCheatsFromPlayers(xml_node section) {
    // The row for cheats has no default, so without the attribute cheats_on stays as a new message
    // has it.
    if (!CheaterInfoProvider::IsPossibleInBuild()) section.remove_attribute("cheats");
}

// The title serves only the log, and part is a field of PlayerState. The same rows may serve
// several elements, as configs and social do, so a change to them reaches both.
constexpr struct {
    const char* title;
    const char* element;
    const char* part;
    std::span<const Row> rows;
    void (*mend)(xml_node) = nullptr;
} sections[] = {
    {"Configs", "configs", "configs_state", configs},
    {"Configs", "debug_configs", "debug_configs", configs},
    {"Configs", "analytics_configs", "configs_analytics", analyticsConfigs},
    {"Advertising", "advt", "advertising", advertising},
    {"Analytics", "analytics", "analytics", analytics},
    {"Balance", "balance", "balance", balance},
    {"Boosters", "boosters", "boosters", boosters, JoinStaffBoosters},
    {"Buffs", "buffs", "buffs", buffs},
    {"ChapterChest", "chapter_chest", "chest", chest},
    {"Compensation", "compensations", "compensation", compensations},
    {"ContentDownload", "contentdownload", "content_download", contentDownload},
    {"Download", "download", "download", download},
    {"GameServices", "gameservices", "game_services", gameServices},
    {"Daily bonus", "daily_bonus", "daily_bonus", dailyBonus},
    {"Holidays", "holidays", "holidays_events", holidays},
    {"Lives", "lives", "lives", lives},
    {"Notifications", "notification", "notifications", notifications},
    {"Progress", "progress", "progress", progress},
    {"Offers", "offers", "offers", offers},
    {"PlayerReturn", "player_return", "player_return", playerReturn},
    {"Purchases", "purchases", "purchases", purchases},
    {"RateUs", "rate_us", "rate_us", rateUs},
    {"Settings", "settings", "settings", settings, KeepCheatsFromPlayers},
    {"Social facebook", "social", "social_facebook", social},
    {"Social apple", "social_apple", "social_apple", social},
    {"Time", "time", "time", time},
    {"Wardrobe", "wardrobe", "wardrobe", wardrobe},
    {"WinStreak", "win_streak", "win_streak", winStreak, SortByLevel},
    {"VoteUs", "vote_us", "vote_us", voteUs},
    {"Bonuses", "bonuses", "bonuses", bonuses},
    {"Profile", "profile", "profile", profile},
    {"Offers", "offers_sale", "offers_sale", sale},
};

// ---- reading

void Read(xml_node node, std::span<const Row> rows, Message& message);

// A wrong name in a table shows only at run time, and only when its element is in the document.
// The exception ends the section in ReadSection with a line in the log; what the rows before it
// have read stays in the state.
const FieldDescriptor& FieldOf(const Message& message, std::string_view name) {
    for (const FieldDescriptor& field : message.Type().fields)
        if (field.name == name) return field;
    throw std::logic_error(Format("{0} has no {1}", message.Type().name, name));
}

template <class T> std::optional<T> Value(xml_node node, const Row& row) {
    // An attribute that cannot be read is treated like a missing one: shown_wins with letters in
    // it becomes -1. An empty default gives no number, and the field stays as it is.
    const std::optional<T> value = XmlUtils::TryGetAttrValue<T>(node, row.from);
    return value ? value : XmlUtils::TryParse<T>(row.missing);
}

/// Coins and crystals may stand obscured, beside their keys.
std::optional<int> Number(xml_node node, const Row& row) {
    // The key decides: with crystKey there, crystValue is decrypted and a plain cryst is ignored,
    // even if the key is 0.
    const std::string name = row.from;
    const auto key = XmlUtils::TryGetAttrValue<int>(node, (name + "Key").c_str());
    return key ? EncryptionUtils::Decrypt(XmlUtils::GetInt(node, (name + "Value").c_str()), *key) : Value<int>(node, row);
}

AnyRecord Date(xml_node node, const Row& row) {
    Shared<TimeData> saved;
    const auto date = XmlUtils::TryGetAttrValue<DateTime>(node, row.from);
    const auto daysAgo = XmlUtils::TryParse<int>(row.missing);
    // Without a default, the start of 1970 counts as no date at all; with one, it is taken as
    // written. A missing date becomes now minus the days of the default, so 0 means now. With
    // neither, the result is empty and the field is left alone.
    if (date && (daysAgo || *date != DateTime::FromUnixSeconds(0))) SetTime(saved, *date);
    else if (daysAgo) SetTime(saved, Clock::LocalNow() - TimeSpan::FromDays(*daysAgo));
    return saved;
}

AnyRecord Timer(xml_node node, const std::string& ending) {
    // The ending allows differently named timers on an element: "" reads start_time, "_income"
    // reads start_time_income.
    const auto start = XmlUtils::TryGetAttrValue<DateTime>(node, ("start_time" + ending).c_str());
    const auto length = XmlUtils::TryGetAttrValue<std::int64_t>(node, ("delta_time" + ending).c_str());
    // Half a timer is worth none. The result is then a timer of no length from now, not an empty
    // record, so the field is set either way.
    if (!start || !length) return OffTimerDataUtils::CreateData(Clock::UtcNow(), TimeSpan());
    return OffTimerDataUtils::CreateData(*start, TimeSpan::FromMilliseconds(double(*length)));
}

std::string ConvertItemIdFromXml(const std::string& oldId) {
    // Upper and lower case do not count. A booster's name with "tokens" behind it means its
    // tokens: "rockettokens" is matched as "rocket" plus "tokens".
    const std::string name = ToLower(oldId);
    if (name == "coins") return std::string(ItemIds::Coins);
    for (const auto& [buff, id] : ItemIds::BuffItemIds())
        if (name == ToLower(ToText(buff))) return id;
    for (const auto& [booster, id] : ItemIds::BoosterItemIds()) {
        if (name == ToLower(ToText(booster))) return id;
        if (name == ToLower(ToText(booster)) + "tokens") return ItemIds::TokenItemIds().Get(booster);
    }
    // An unknown name stays as it is, in its own case, and is kept as an item.
    return oldId;
}

AnyRecord Reward(xml_node node) {
    auto reward = New<RewardDataState>();
    // Children whose text is not a whole number are skipped, so other elements may stand among the
    // items.
    for (xml_node item : node.children())
        if (int amount; TryParseWhole(item.text().get(), amount)) reward->items.Set(ConvertItemIdFromXml(item.name()), amount);
    return reward;
}

AnyRecord Part(xml_node node, const Row& row, const MessageDescriptor& type) {
    // Dates and timers come first, because row.from is an attribute or an ending for them. For the
    // others it names a child, and looking for that first would lose them.
    if (&type == &TimeData::Descriptor) return Date(node, row);
    if (&type == &OffTimerData::Descriptor) return Timer(node, row.from);
    if (*row.from) node = node.child(row.from);
    // An empty record tells Read to leave the field alone.
    if (!node) return {};
    if (&type == &RewardDataState::Descriptor) return Reward(node);
    if (&type == &LevelIdData::Descriptor) {
        const LevelId level = XmlUtils::GetLevelId(node);
        return level.IsUnknown() ? AnyRecord() : LevelIdUtils::ConvertToLevelIdData(level);
    }
    AnyRecord part(type.create());
    // With rows the element is read like a section of its own. Without them its text is taken as
    // JSON, and an empty text leaves the new message at its defaults, yet still present.
    if (!row.parts.empty()) Read(node, row.parts, *part.Get());
    else if (*node.text().get()) part.Get()->MergeFromJson(node.text().get());
    return part;
}

/// The number of "SuperStaff", in any case, or of "1".
std::optional<int> NumberOf(const EnumDescriptor& names, const std::string& name) {
    for (const auto& value : names.values) {
        // AD_TYPES_BANK_ADS becomes "adtypesbankads" here, the same as the type AdTypes followed
        // by "bankads".
        std::string known = ToLower(value.name);
        std::erase(known, '_');
        if (known == ToLower(names.name + name)) return value.number;
    }
    // A plain number counts only if the enum has a value for it.
    int number = 0;
    return TryParseWhole(name, number) && names.NameOf(number) ? std::optional(number) : std::nullopt;
}

void AddEntry(xml_node node, const FieldDescriptor& field, AnyRecord entry, Message& message) {
    const std::string name = node.attribute("name").value();
    // A list needs no name, so this comes before the check for one.
    if (field.shape == FieldShape::List) {
        auto& list = field.In<AnyList>(message);
        list.Insert(list.size(), std::move(entry));
    } else if (name.empty()) {
        Log::Warning("A {0} of the old save has no name.", node.name());
    } else if (field.key == FieldKind::String) {
        field.In<Map<std::string, AnyRecord>>(message).Set(name, std::move(entry));
    } else {
        const FieldDescriptor& id = FieldOf(*entry.Get(), "name");
        // A map by number keeps the number twice, as its key and in the entry's own name field. A
        // name that the enum does not know, like "gone" for an ad, drops the entry without a line
        // in the log.
        const std::optional<int> number = NumberOf(*id.names, name);
        if (!number) return;
        // Has to be written before the entry is moved away in the next line.
        id.In<std::int32_t>(*entry.Get()) = *number;
        field.In<Map<std::int32_t, AnyRecord>>(message).Set(*number, std::move(entry));
    }
}

void ReadEntries(xml_node node, const Row& row, const FieldDescriptor& field, Message& message) {
    std::string_view path = row.from;
    if (const std::size_t slash = path.find('/'); slash != path.npos) {
        // Copied to get an ending zero; the rest of path still has the one of row.from, so
        // path.data() can be passed on. Without the container node is null and the loop finds
        // nothing.
        node = node.child(std::string(path.substr(0, slash)).c_str());
        path.remove_prefix(slash + 1);
    }
    for (xml_node child : node.children(path.data())) {
        AnyRecord entry(field.message->create());
        Read(child, row.parts, *entry.Get());
        AddEntry(child, field, std::move(entry), message);
    }
}

template <class T> void Take(std::optional<T> value, const FieldDescriptor& field, Message& message) {
    // Nothing read leaves what stood there, which is how the starting crystals and lives survive a
    // section that lacks them.
    if (value) field.In<T>(message) = std::move(*value);
}

void Read(xml_node node, std::span<const Row> rows, Message& message) {
    for (const Row& row : rows) {
        const FieldDescriptor& field = FieldOf(message, row.to);
        // Lists and maps go this way before the kind is looked at, so the switch below meets
        // single values only.
        if (field.shape != FieldShape::One) {
            ReadEntries(node, row, field, message);
            continue;
        }
        switch (field.kind) {
            case FieldKind::Bool: Take(Value<bool>(node, row), field, message); break;
            case FieldKind::Int64: Take(Value<std::int64_t>(node, row), field, message); break;
            // Texts are written in any case, with the row's default where the attribute is
            // missing, unlike the numbers that go through Take.
            case FieldKind::String: field.In<std::string>(message) = node.attribute(row.from).as_string(row.missing); break;
            case FieldKind::Message:
                if (AnyRecord part = Part(node, row, *field.message)) field.In<AnyRecord>(message) = std::move(part);
                break;
            default: Take(Number(node, row), field, message);
        }
    }
}

// ---- achievements, which lay there as JSON

struct JsonAchievementState {
    // The members are named after the keys of the JSON.
    std::string id;
    int stage = 0;
    CashData AvailableCash;
    int counter = 0;
    std::int64_t startDate = 0;   // seconds since 1970
    void Describe(Fields& f) { f(FIELDS(id, stage, AvailableCash, counter, startDate)); }
};
struct JsonAchievementsState {
    bool WindowTutorFinished = false, WidgetTutorFinished = false;
    std::vector<JsonAchievementState> AchievementsProgress;
    void Describe(Fields& f) { f(FIELDS(WindowTutorFinished, WidgetTutorFinished, AchievementsProgress)); }
};

void ReadAchievements(const char* text, AchievementsState& achievements) {
    JsonAchievementsState old;
    // Parsed as a whole before anything is copied, so a text that throws here leaves the
    // achievements empty.
    FromJson(text, old);
    achievements.windowTutorFinished = old.WindowTutorFinished;
    achievements.widgetTutorFinished = old.WidgetTutorFinished;
    for (const JsonAchievementState& each : old.AchievementsProgress) {
        // Two entries with the same id share one record, and the later one overwrites the earlier.
        auto& achievement = achievements.achievementsProgress.OrNew(each.id);
        achievement.id = each.id;
        achievement.stage = each.stage;
        achievement.availableReward = ConvertToRewardDataState(each.AvailableCash);
        achievement.counter = each.counter;
        // A start of 5 seconds becomes 5000, as the state keeps milliseconds.
        SetTime(achievement.startDate, DateTime::FromUnixSeconds(each.startDate));
    }
}

/// One part that makes no sense costs that part only.
template <class F> void ReadSection(pugi::xml_document& document, const char* title, const char* element, F read) {
    // The first such element at any depth counts. If there is none, read is not called and the
    // part stays unset or at its starting values.
    const xml_node section = document.select_node(Format("//{0}", element).c_str()).node();
    if (!section) return;
    try {
        read(section);
    } catch (const std::exception& error) { Log::Error("{0} state migration error! {1}", title, error.what()); }
}

}

Shared<PlayerState> StateMigratorXML::Migrator_Default_ToProtobuf(pugi::xml_document& document) {
    auto state = New<PlayerState>();
    // The document is at this version once the steps have run, and the StateMigrator starts from
    // it.
    state->stateVersion = MigratorsCount;
    // Put in before the sections are read, and kept where these say nothing about them.
    state->balance.OrNew().cryst = GeneralConfigs::InitialCryst;
    state->lives.OrNew().lives = GeneralConfigs::MaxLives;
    for (const auto& [title, element, part, rows, mend] : sections)
        ReadSection(document, title, element, [&](xml_node section) {
            if (mend) mend(section);
            const FieldDescriptor& field = FieldOf(*state, part);
            AnyRecord& record = field.In<AnyRecord>(*state);
            // The records of balance and lives exist already; new ones would throw their starting
            // values away.
            if (!record) record = AnyRecord(field.message->create());
            Read(section, rows, *record.Get());
        });
    // Apart from the table, because one text holds it all as JSON instead of attributes.
    ReadSection(document, "Achievements", "achievements",
                [&](xml_node section) { ReadAchievements(section.text().get(), state->achievements.OrNew()); });
    return state;
}

}
