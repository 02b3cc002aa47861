#pragma once
#include "engine/record/Enum.h"
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

namespace velmora {

/// One value on its way into a text.
struct TextArgument {
    template <class T>
        requires std::is_integral_v<T>
    TextArgument(T v) : kind(std::is_same_v<T, bool> ? Bool : Whole), whole(v) {}
    template <class T>
        requires std::is_enum_v<T>
    TextArgument(T v) : kind(Text), text(ToText(v)) {}
    TextArgument(double v) : kind(Real), real(v) {}
    TextArgument(std::string_view v) : kind(Text), text(v) {}
    TextArgument(const std::string& v) : kind(Text), text(v) {}
    TextArgument(const char* v) : kind(Text), text(v) {}
    enum { Bool, Whole, Real, Text } kind;
    long long whole = 0;
    double real = 0;
    std::string_view text;
};

std::string FormatWith(std::string_view pattern, std::initializer_list<TextArgument> arguments);

/// "{0}" and "{0:D2}"; an argument that is missing leaves its mark in the text.
template <class... A> std::string Format(std::string_view pattern, const A&... a) { return FormatWith(pattern, {TextArgument(a)...}); }

}
