/*
 * Checks and shortens names and values, takes out parameters without a name, and writes a log of
 * what was sent. The functions keep no state, and refusals are reported through the log and not by
 * exceptions.
 */
#include "core/analytics/AnalyticsUtils.h"
#include "core/debug/DebugLog.h"
#include <algorithm>

namespace velmora {

static constexpr int manyParameters = 25;

// An empty text counts as blank too.
bool AnalyticsUtils::IsBlank(std::string_view text) { return text.find_first_not_of(" \t\r\n") == text.npos; }

// Counts letters, not bytes: the bytes that continue a UTF-8 letter are passed without counting.
// Of "vää" with most = 2 it keeps three bytes, "vä". A shorter text comes back whole.
std::string AnalyticsUtils::Cut(std::string_view text, std::size_t most) {
    std::size_t end = 0;
    for (; end < text.size(); ++end)
        if ((text[end] & 0xC0) != 0x80 && most-- == 0) break;
    return std::string(text.substr(0, end));
}

bool AnalyticsUtils::IsPropertyName(std::string_view name) {
    if (IsBlank(name)) return false;
    // The check above has ruled out an empty name, so there is a first letter. The cast is needed
    // because isalpha is undefined for negative values.
    if (!std::isalpha(static_cast<unsigned char>(name[0])))
        return Log::Error("Invalid analytics property name first char: {0}", name), false;
    if (name.starts_with("google_") || name.starts_with("ga_"))
        return Log::Error("Invalid analytics property name prefix: {0}", name), false;
    return true;
}

void AnalyticsUtils::RemoveInvalid(EventParameters& parameters) {
    auto isInvalid = [](const EventParameters::Entry& pair) { return IsBlank(pair.key); };
    // Searches from the start after each removal, since the iterator may no longer hold. The key
    // is copied, because it belongs to the entry being removed.
    for (;;) {
        auto pair = std::find_if(parameters.begin(), parameters.end(), isInvalid);
        if (pair == parameters.end()) return;
        Log::Error("Analytics parameters pair is not valid: key={0}, value={1}", pair->key, pair->value.ToText());
        parameters.Remove(std::string(pair->key));
    }
}

void AnalyticsUtils::Log(std::string_view event, const EventParameters& parameters, std::string_view adapters) {
    if (!CheaterInfoProvider::IsPossibleInBuild())
        return velmora::Log::Info("[Analytics] {0} {1} to {2}", event, ToText(parameters), adapters);
    // 24 parameters are still shown plain, 25 already in red.
    std::string count = Format(parameters.Count() < manyParameters ? "{0}" : "<color=red>{0}</color>", parameters.Count()), lines;
    for (const auto& [name, value] : parameters) lines += Format("\t{0} : {1}\n", name, value.ToText());
    DebugLog("[AnalyticsController] Analytics event <color=green>{0}</color>  Adapters: {1}\nParams count: {2}  Parameters:\n{3}", event,
             adapters, count, lines);
}

std::string AnalyticsUtils::ComposeCategoryParameter(MainMenuType lobby) {
    // Other lobbies go by their own name in small letters, such as "expedition".
    if (lobby == MainMenuType::None) return "none";
    return lobby == MainMenuType::Main ? "core_gameplay" : ToLower(ToText(lobby));
}

}
