#pragma once
#include "engine/record/OrderedMap.h"
#include "state/conditions/ConditionData.h"

namespace velmora {

class DateTime;
class LevelId;

/// What was measured against the values of a condition: with Required each of them must fit, with Or one.
namespace ConditionComparer {

bool Compare(const ConditionData& condition, double measured);
bool LevelCompare(const ConditionData& condition, LevelId measured);
/// Dates are written "2026-12-23" or "2026-12-23T18:30:00Z", in UTC.
bool DateTimeCompare(const ConditionData& condition, DateTime now);
/// What is shown as the aim: the first value, 0 where that is no number.
double GetTargetAmount(const ConditionData& condition);

}

/// Reading the arguments of conditions.
namespace ConditionStringUtils {

std::vector<std::string> ParseReasons(std::string_view text, char separator = '|');   // "a|b"
/// "Marks:Guitar|Vud;RequireInSuite:true" by its keys. What is no setting is passed over.
OrderedMap<std::string, std::string> ParseSettings(std::string_view text, char separator = ';');
bool ParseBool(std::string_view text);

template <class E> bool TryParseEnum(std::string_view text, E& value);
/// Names that are none are passed over.
template <class E> std::vector<E> ParseEnumList(std::string_view text) {
    std::vector<E> values;
    E value{};
    for (const std::string& name : ParseReasons(text))
        if (TryParseEnum(name, value)) values.push_back(value);
    return values;
}

bool IsSameName(std::string_view a, std::string_view b);   // whatever the case of the letters

template <class E> bool TryParseEnum(std::string_view text, E& value) {
    if (text.empty()) return false;
    if (FromText(text, value)) return true;
    for (int number = 0; number < 256; ++number)
        if (IsSameName(text, ToText(E(number)))) return value = E(number), true;
    return false;
}

}

}
