/*
 * Answers whether a feature may run from comma-separated lists in the remote settings. The
 * constructor starts the reading; each question waits for it and then looks in configuredNames,
 * which no longer changes. The allowed lists of all providers are read before the first locked
 * list, so a lock from one provider overrules an allowance from any other.
 */
#include "core/device/FeatureAvailabilityChecker.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/utils/TaskExceptionHelper.h"
#include <ranges>

namespace velmora {

FeatureAvailabilityChecker::FeatureAvailabilityChecker() { reading = ReadNames(); }

Task<bool> FeatureAvailabilityChecker::GetAvailabilityStatusAsync(std::string name, bool otherwise) {
    co_return co_await GetAvailabilityStatusAsync(name, name, otherwise);
}

Task<bool> FeatureAvailabilityChecker::GetAvailabilityStatusAsync(std::string name, std::string group, bool otherwise) {
    co_await reading;
    auto ofName = configuredNames.find(name), ofGroup = configuredNames.find(group), none = configuredNames.end();
    if (ofName == none && ofGroup == none) co_return otherwise;
    // A name that is not mentioned has no say: an allowed name gives true with an unknown group
    // and false with a locked one.
    co_return (ofName == none || ofName->second) && (ofGroup == none || ofGroup->second);
}

/// What is both allowed and locked is locked.
Task<> FeatureAvailabilityChecker::ReadNames() {
    co_await AddNames("AllowedFeaturesList", true);
    co_await AddNames("LockedFeaturesList", false);
}

/// The lists are numbered; the first that is missing is the end. The providers of higher priority have the last word.
Task<> FeatureAvailabilityChecker::AddNames(std::string listKey, bool isAllowed) {
    // A multimap, since providers may share a priority and a map would keep only one of them.
    std::multimap<int, IRemoteSettingsProvider*> byPriority;
    for (IRemoteSettingsProvider& provider : providers) byPriority.emplace(provider.SourceBasePriority(), &provider);
    for (auto [priority, provider] : byPriority)
        for (int i = 0;; ++i) {
            std::string names = co_await TaskExceptionHelper::RethrowException(provider->GetStringAsync(listKey + std::to_string(i)));
            if (names.empty()) break;
            Add(names, isAllowed);
        }
}

void FeatureAvailabilityChecker::Add(std::string_view names, bool isAllowed) {
    for (auto part : std::views::split(names, ',')) {
        std::string_view name(part.begin(), part.end());
        // For " Ads " first is 1 and the length 3 + 1 - 1 = 3. In a blank part min turns npos into
        // the size, because substr throws beyond it.
        std::size_t first = std::min(name.find_first_not_of(" \t\r\n"), name.size());
        configuredNames[std::string(name.substr(first, name.find_last_not_of(" \t\r\n") + 1 - first))] = isAllowed;
    }
}

}
