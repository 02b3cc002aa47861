#pragma once
#include "engine/Format.h"
#include "engine/record/OrderedMap.h"
#include <cstdint>
#include <variant>

namespace velmora {

/// A text, a whole number, a real one, or a yes or no. Enumerations, dates and lengths of time go as their texts.
class EventValue : public std::variant<std::string, std::int64_t, double, bool> {
public:
    EventValue() = default;
    EventValue(const TextArgument& value);
    template <class T>
    requires std::is_convertible_v<T, TextArgument> EventValue(const T& value) : EventValue(TextArgument(value)) {}

    std::string ToText() const;
};

/// What is told about an event: `EventParameters{{"source", "lobby"}, {"amount", 5}}`.
using EventParameters = OrderedMap<std::string, EventValue>;

/// `{"source":"lobby","amount":5}`
std::string ToText(const EventParameters& parameters);

}
