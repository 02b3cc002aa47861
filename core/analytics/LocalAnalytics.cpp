/*
 * Writes to a journal file what each analytics service would accept of an event, a user id or a
 * property. A table gives the limits of each service; the public calls first check whether the
 * service hears that sort of call, and Send then cuts the event down to the limits. What is known
 * of the player gathers in a profile, which is written whole for a service that keeps one.
 */
#include "core/analytics/LocalAnalytics.h"
#include "core/analytics/AnalyticsUtils.h"
#include "core/debug/CheaterInfoProvider.h"
#include "engine/Log.h"
#include "engine/file/Folders.h"
#include <algorithm>
#include <charconv>
#include <iterator>

namespace velmora {

using enum AnalyticsAdapterType;

AnalyticsJournal::AnalyticsJournal() {
    // Otherwise the file stays closed, and Write does nothing.
    if (CheaterInfoProvider::IsPossibleInBuild()) file.open(Folders::Persistent() + "/analytics.txt");
}

void AnalyticsJournal::Write(AnalyticsAdapterType service, std::string_view name, const EventParameters& parameters) {
    // The flush of std::endl keeps the file up to date while the game still runs.
    if (file.is_open()) file << velmora::ToText(service) << ' ' << name << ' ' << velmora::ToText(parameters) << std::endl;
}

/// What a service takes of an event.
struct AnalyticsService {
    AnalyticsAdapterType type;
    bool hearsPlain, hearsTyped;   // a typed event keeps its numbers
    int mostTexts = 1000, mostNumbers = 1000;
    bool countsTogether = false;   // texts and numbers
    std::size_t longestName = 1000, longestText = 10000;
    enum { NoPlayers, Ids, Properties, Profile } players = NoPlayers;   // what it knows of them, each more than the last
};

// Each type that AnyLocalAnalytics is built with must have a row here, because its constructor
// dereferences what the search finds.
static constexpr AnalyticsService services[] = {
    {RemoteAnalytics, true, true, 25, 25, true, 40, 100, AnalyticsService::Properties},
    {Pelk, true, true, 50, 50, false, 1000, 10000, AnalyticsService::Profile},
    {Attribution, true, false},
    {.type = AdMediation, .hearsPlain = true, .hearsTyped = false, .players = AnalyticsService::Ids},
    {SocialNetwork, false, true},
    {GameServices, false, true},
};

/// Where the tracker keeps what is known of a player.
static constexpr struct {
    // The beginning of the slot's name decides how SetUserProperty reads the value: as a text, a
    // 32-bit whole number or a float.
    std::string_view property, slot;
} profileSlots[] = {
    {"level", "string1"},
    {"referer_id", "string2"},
    {"offers_source", "string3"},
    {"custom_company_tag", "string4"},
    {"user_type", "string5"},
    {"player_lang", "string6"},
    {"af_campaign", "string7"},
    {"af_status", "string8"},
    {"af_media_source", "string9"},
    {"union_id", "string10"},
    {"union_type_participant", "string11"},
    {"sale_purchase", "string12"},
    {"cdn", "string13"},
    {"payer_tier", "int1"},
    {"headquarters_prestige", "int2"},
    {"player_efficiency", "int3"},
    {"life_time", "int4"},
    {"device_ram", "int5"},
    {"union_stats", "int6"},
    {"average_check_30d", "float1"},
    {"life_time_value_iap", "float2"},
    {"life_time_value_ads", "float3"},
};

AnyLocalAnalytics::AnyLocalAnalytics(AnalyticsAdapterType type)
    : type(type), service(*std::ranges::find(services, type, &AnalyticsService::type)) {}

void AnyLocalAnalytics::SendEvent(std::string_view name, const EventParameters& parameters) {
    if (service.hearsPlain) Send(name, parameters, false);
}

void AnyLocalAnalytics::SendTypedEvent(std::string_view name, const EventParameters& parameters) {
    if (service.hearsTyped) Send(name, parameters, true);
}

void AnyLocalAnalytics::Send(std::string_view name, const EventParameters& parameters, bool keepsNumbers) {
    EventParameters taken;
    int texts = 0, numbers = 0;
    for (const auto& [key, value] : parameters) {
        // Without keepsNumbers every value counts as a text; a yes or no does so in either case.
        const bool isNumber = keepsNumbers && (std::holds_alternative<std::int64_t>(value) || std::holds_alternative<double>(value));
        // Where both kinds share one limit, numbers are counted among the texts. For
        // RemoteAnalytics 20 texts and 10 numbers make 30, so the first 25 in the map's order are
        // taken and the last 5 left out.
        int& count = isNumber && !service.countsTogether ? numbers : texts;
        if (++count > (isNumber ? service.mostNumbers : service.mostTexts)) continue;
        // Names that become equal when cut share one field, and the later value replaces the
        // earlier.
        EventValue& kept = taken[AnalyticsUtils::Cut(key, service.longestName)];
        if (isNumber) kept = value;
        else kept = AnalyticsUtils::Cut(value.ToText(), service.longestText);
    }
    if (taken.Count() < parameters.Count()) Log::Warning("{0} takes only {1} fields of the event {2}", type, taken.Count(), name);
    // With a limit of 40, a name of 45 bytes loses its first 5. The min keeps the subtraction from
    // wrapping round for a shorter name.
    name.remove_prefix(name.size() - std::min(name.size(), service.longestName));   // their ends differ more
    journal.Write(type, name, taken);
}

void AnyLocalAnalytics::SetUserId(std::string_view id) {
    // Only the profile says "unknown" for an empty id; the user_id line below carries it as it
    // came.
    profile["id"] = id.empty() ? "unknown" : id;
    if (service.players == AnalyticsService::Profile) journal.Write(type, "profile", profile);
    else if (service.players != AnalyticsService::NoPlayers) journal.Write(type, "user_id", {{"id", id}});
}

/// Each time the whole of it; what is no number leaves its slot empty.
void AnyLocalAnalytics::SetUserProperty(std::string_view name, std::string_view value) {
    if (service.players == AnalyticsService::Properties) journal.Write(type, "user_property", {{std::string(name), value}});
    const auto* known = std::ranges::find(profileSlots, name, [](const auto& slot) { return slot.property; });
    if (service.players != AnalyticsService::Profile || known == std::end(profileSlots)) return;
    const std::string slot(known->slot);
    std::int32_t whole = 0;
    float real = 0;
    // The whole text must be a number that fits: "12" fills an int slot, while "12.5", "12abc" and
    // an empty text don't.
    const auto isAll = [value](std::from_chars_result read) { return read.ec == std::errc() && read.ptr == value.data() + value.size(); };
    if (slot.starts_with("string")) profile[slot] = value;
    else if (slot.starts_with("int") && isAll(std::from_chars(value.data(), value.data() + value.size(), whole))) profile[slot] = whole;
    else if (slot.starts_with("float") && isAll(std::from_chars(value.data(), value.data() + value.size(), real))) profile[slot] = real;
    else profile.Remove(slot);
    journal.Write(type, "profile", profile);
}

}
