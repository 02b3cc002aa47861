#pragma once
#include "engine/record/Enum.h"
#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

namespace velmora {

class DateTime;
class TimeSpan;

/// One value on its way into a text.
struct TextArgument {
    enum Kind { Bool, Whole, Unsigned, Real, Text, Date, Span };

    template <class T>
        requires std::is_integral_v<T>
    TextArgument(T v) : kind(std::is_same_v<T, bool> ? Bool
                             : std::is_signed_v<T>   ? Whole
                                                     : Unsigned),
                        whole((long long)(v)) {}
    template <class T>
        requires std::is_enum_v<T>
    TextArgument(T v) : kind(Text), text(ToText(v)) {}
    TextArgument(double v) : kind(Real), real(v) {}
    TextArgument(float v);
    TextArgument(std::string_view v) : kind(Text), text(v) {}
    TextArgument(const std::string& v) : kind(Text), text(v) {}
    TextArgument(const char* v) : kind(Text), text(v ? v : "") {}
    TextArgument(const DateTime& v);
    TextArgument(const TimeSpan& v);

    Kind kind;
    long long whole = 0;
    double real = 0;
    std::string_view text;
};

std::string FormatWith(std::string_view pattern, std::initializer_list<TextArgument> arguments);

/// A text with a place for each of so many arguments. One that stands in the code and has other places does not compile.
template <std::size_t arguments> struct Pattern {
    template <std::size_t size> consteval Pattern(const char (&literal)[size]) : text(literal) {
        for (std::size_t i = 0; i < arguments; ++i)
            if (!HasPlace(i)) throw "an argument has no place: the first one's is {0}";
        if (HasPlace(arguments)) throw "a place has no argument";
    }
    template <std::convertible_to<std::string_view> T>
        requires(!std::is_array_v<T>)
    constexpr Pattern(const T& text) : text(text) {}

    constexpr bool HasPlace(std::size_t index) const {
        for (std::size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1)) {
            std::size_t end = open + 1, number = 0;
            for (; end < text.size() && text[end] >= '0' && text[end] <= '9'; ++end) number = number * 10 + std::size_t(text[end] - '0');
            if (number == index && end > open + 1 && end < text.size() && (text[end] == '}' || text[end] == ':')) return true;
        }
        return false;
    }
    std::string_view text;
};
template <class... A> using PatternFor = std::type_identity_t<Pattern<sizeof...(A)>>;

/// "{0}", "{0:D2}", "{0:F1}", "{0:N0}", "{0:0.##}", "{0:dd/MM/yyyy}", the same in every country.
/// An argument that is missing leaves its mark in the text.
template <class... A> std::string Format(PatternFor<A...> pattern, const A&... a) { return FormatWith(pattern.text, {TextArgument(a)...}); }

/// The shortest text that reads back as the same number.
void AppendNumber(std::string& text, double number);
void AppendNumber(std::string& text, float number);

/// A whole number as people write it: with white space around it, or a sign.
bool TryParseWhole(std::string_view text, int& value);

/// For keys that are read whatever their case.
std::string ToLower(std::string_view text);

}
