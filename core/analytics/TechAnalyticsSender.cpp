/*
 * Sends events about the game's machinery to two services when the availability checks let them
 * through. TrySendTechEvent first compares the values with those told last, and starts SendEvent
 * without waiting for its answer.
 */
#include "core/analytics/TechAnalyticsSender.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/analytics/AnalyticsUtils.h"
#include "core/device/FeatureAvailabilityChecker.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"

namespace velmora {

static const Installer techAnalyticsSenderInstaller("TechAnalyticsSender", [](Container& c) { c.Single<TechAnalyticsSender>(); });

static constexpr const char* TechEventsKey = "TechEvents";
static constexpr std::size_t longestValue = 100;

// Both arguments are taken by value, because the coroutine needs them after its waits, when the
// caller's own may be gone.
Task<bool> TechAnalyticsSender::SendEvent(TechEvent event, EventParameters parameters) {
    const std::string& group = event.group.empty() ? event.key : event.group;
    const bool isAllowed = co_await availability.GetAvailabilityStatusAsync(event.key, group, event.availableByDefault);
    if (isAllowed && co_await availability.GetAvailabilityStatusAsync(TechEventsKey, true))
        analytics.SendEventTo({AnalyticsAdapterType::RemoteAnalytics, AnalyticsAdapterType::Pelk}, event.name,
                              analytics.BaseParameters(std::move(parameters)));
    co_return isAllowed;
}

/// It counts as told even when the settings then keep it back.
bool TechAnalyticsSender::TrySendTechEvent(const TechEvent& event, const EventParameters& parameters, SerializableParams& last,
                                           std::initializer_list<std::string_view> ignored) {
    SerializableParams now;
    for (const auto& [name, value] : parameters)
        if (!Contains(ignored, name)) now[name] = value.ToText();
    // Names are unique in each set, so equal counts and every present field found unchanged in
    // last mean that the sets are the same.
    const bool isNew = now.Count() != last.Count() || std::ranges::any_of(now, [&last](const auto& told) {
        const std::string* before = last.Find(told.key);
        return !before || *before != told.value;
    });
    if (!isNew) return false;
    // Ignored fields aren't remembered here, though the event still carries them.
    last = std::move(now);
    SendEvent(event, parameters);
    return true;
}

std::string TechAnalyticsSender::ClampValueLength(std::string_view text) {
    if (AnalyticsUtils::IsBlank(text)) return "";
    // The limit counts bytes: of 130 the first 30 go, and then the rest of a UTF-8 letter that the
    // cut has split.
    text.remove_prefix(text.size() - std::min(text.size(), longestValue));
    while (!text.empty() && (text.front() & 0xC0) == 0x80) text.remove_prefix(1);   // no half letter
    return std::string(text);
}

}
