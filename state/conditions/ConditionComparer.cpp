/*
 * Compares a measured number, level or date with the texts that a condition carries, and takes the
 * argument strings of conditions apart. The three comparisons differ only in the reader that turns
 * a text into a value; CompareValues does the rest for them. A text that cannot be read does not
 * fit, so it fails a condition with Required and is passed over with Or.
 */
#include "state/conditions/ConditionComparer.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/time/DateTime.h"
#include "state/progress/LevelId.h"
#include "state/wallet/ItemIds.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

namespace velmora {

namespace {

std::optional<double> ReadNumber(std::string_view text) {
    double number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be a number: "100" is one, "100 " and "+100" are not.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

std::optional<LevelId> ReadLevel(std::string_view text) {
    // Text with fewer than two dashes, such as "1-2", is refused before LevelId parses it.
    if (std::ranges::count(text, '-') < 2) return {};
    return LevelId().LoadFromString(text);
}

std::optional<DateTime> ReadDate(std::string_view text) {
    for (std::string_view pattern : {"yyyy-MM-ddTHH:mm:ssZ", "yyyy-MM-dd HH:mm:ss", "yyyy-MM-dd", "O"})
        if (std::optional<DateTime> date = DateTime::Parse(text, pattern)) return date;
    return {};
}

template <class T> bool IsEqual(const T& a, const T& b) { return a == b; }
// Chosen over the template for doubles, so that 0.1 + 0.2 equals 0.3. It must stand before Fits,
// since for a built-in type only overloads declared by then are found there.
bool IsEqual(double a, double b) { return std::abs(a - b) <= 0.0001f; }

template <class T> bool Fits(std::string_view comparison, const T& measured, const T& value) {
    if (comparison == ">=") return measured >= value;
    if (comparison == "<=") return measured <= value;
    if (comparison == ">") return measured > value;
    if (comparison == "<") return measured < value;
    // An unknown or empty operator fits nothing.
    return comparison == "==" && IsEqual(measured, value);
}

template <class T> bool CompareValues(const ConditionData& condition, const T& measured, std::optional<T> (*read)(std::string_view)) {
    // Without this check all_of would be true for an empty list, and a Required condition without
    // values would be met.
    if (condition.comparisonValues.empty()) {
        Log::Error("ComparisonValues array is invalid.");
        return false;
    }
    auto fits = [&](const std::string& text) {
        std::optional<T> value = read(text);
        return value && Fits(condition.comparisonOperator, measured, *value);
    };
    return condition.comparisonType == ComparisonType::Or ? std::ranges::any_of(condition.comparisonValues, fits)
                                                          : std::ranges::all_of(condition.comparisonValues, fits);
}

}

bool ConditionComparer::Compare(const ConditionData& condition, double measured) { return CompareValues(condition, measured, ReadNumber); }
bool ConditionComparer::LevelCompare(const ConditionData& condition, LevelId measured) {
    return CompareValues(condition, measured, ReadLevel);
}
bool ConditionComparer::DateTimeCompare(const ConditionData& condition, DateTime now) { return CompareValues(condition, now, ReadDate); }

double ConditionComparer::GetTargetAmount(const ConditionData& condition) {
    return condition.comparisonValues.empty() ? 0 : ReadNumber(condition.comparisonValues[0]).value_or(0);
}

static std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    while (!text.empty()) {
        std::string_view piece = text.substr(0, text.find(separator));
        if (!piece.empty()) pieces.emplace_back(piece);
        // The last piece has no separator behind it, so the cut is held to what is left. Empty
        // pieces are skipped: "a||b" gives "a" and "b".
        text.remove_prefix(std::min(text.size(), piece.size() + 1));
    }
    return pieces;
}

std::vector<std::string> ConditionStringUtils::ParseReasons(std::string_view text, char separator) { return Split(text, separator); }

static std::string Trimmed(std::string_view text) {
    const std::size_t begin = text.find_first_not_of(' ');
    // Text of nothing but spaces must be caught first, because substr throws when it starts at
    // npos.
    return begin == text.npos ? "" : std::string(text.substr(begin, text.find_last_not_of(' ') + 1 - begin));
}

OrderedMap<std::string, std::string> ConditionStringUtils::ParseSettings(std::string_view text, char separator) {
    OrderedMap<std::string, std::string> settings;
    // Only the first colon divides: "Time:18:30" gives "Time" the value "18:30". A key that comes
    // again replaces the earlier value.
    for (const std::string& setting : Split(text, separator))
        if (std::size_t colon = setting.find(':'); colon != setting.npos)
            settings[Trimmed(std::string_view(setting).substr(0, colon))] = Trimmed(std::string_view(setting).substr(colon + 1));
    return settings;
}

bool ConditionStringUtils::IsSameName(std::string_view a, std::string_view b) { return ToLower(a) == ToLower(b); }
// Anything else is false, "1" and "yes" included.
bool ConditionStringUtils::ParseBool(std::string_view text) { return IsSameName(text, "true"); }

}
