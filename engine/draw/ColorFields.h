/*
 * Each colour is written as text, handed to the fields and parsed back, so one call serves both
 * reading and writing, and text that is no colour throws.
 */
#pragma once
#include "engine/draw/Geometry.h"
#include "engine/record/Fields.h"

namespace velmora {

/// Colours stand in data as "#RRGGBB" or "#RRGGBBAA".
inline void DescribeColor(Fields& f, std::string_view name, Color& color) {
    std::string text = ToText(color);
    f(name, text);
    color = ToColor(text);
}

inline void DescribeColors(Fields& f, std::string_view name, std::vector<Color>& colors) {
    std::vector<std::string> texts;
    for (Color color : colors) texts.push_back(ToText(color));
    f(name, texts);
    colors.clear();
    for (const std::string& text : texts) colors.push_back(ToColor(text));
}

}
