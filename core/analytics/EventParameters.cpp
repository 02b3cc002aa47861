/*
 * Reduces a formatter argument to one of the four kinds that an event value can hold, and writes a
 * set of parameters as one JSON object in the map's own order.
 */
#include "core/analytics/EventParameters.h"
#include "engine/record/Json.h"

namespace velmora {

EventValue::EventValue(const TextArgument& value) {
    switch (value.kind) {
        case TextArgument::Bool: emplace<bool>(value.whole != 0); break;
        case TextArgument::Whole:
        case TextArgument::Unsigned: emplace<std::int64_t>(value.whole); break;
        case TextArgument::Real: emplace<double>(value.real); break;
        default: emplace<std::string>(FormatWith("{0}", {value}));
    }
}

std::string EventValue::ToText() const {
    return std::visit([](const auto& value) { return Format("{0}", value); }, static_cast<const variant&>(*this));
}

std::string ToText(const EventParameters& parameters) {
    std::string text = "{";
    for (const auto& [name, value] : parameters) {
        // Before the first pair the text is only the opening brace, so a size above 1 means that a
        // comma is due.
        if (text.size() > 1) text += ',';
        AppendJsonText(text, name);
        text += ':';
        if (std::holds_alternative<std::string>(value)) AppendJsonText(text, value.ToText());
        else text += ToLower(value.ToText());
    }
    return text + "}";
}

}
