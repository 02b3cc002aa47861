/*
 * Keeps a time shift as a decimal count of ticks in the preferences: the constructor reads it
 * back, SetOffset writes it.
 */
#include "core/utils/TimeOffsetHelper.h"
#include "core/debug/CheaterInfoProvider.h"
#include "engine/file/Preferences.h"
#include <charconv>
#include <utility>

namespace velmora {

TimeOffsetHelper::TimeOffsetHelper(std::string playerPrefsKey) : playerPrefsKey(std::move(playerPrefsKey)) {
    if (!CheaterInfoProvider::IsPossibleInBuild()) return;
    // The parameter of the same name has been moved from, so the member must be read.
    std::string saved = preferences.GetText(this->playerPrefsKey);
    std::int64_t ticks = 0;
    // The whole text has to be a number: "12x" stops before the end and leaves the offset at its
    // default, as empty text does.
    auto [end, error] = std::from_chars(saved.data(), saved.data() + saved.size(), ticks);
    if (error == std::errc() && end == saved.data() + saved.size()) offset = TimeSpan(ticks);
}

void TimeOffsetHelper::SetOffset(TimeSpan moved) {
    if (std::exchange(offset, moved) != moved) preferences.SetText(playerPrefsKey, std::to_string(moved.Ticks()));
}

}
