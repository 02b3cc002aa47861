#pragma once
#include "engine/time/DateTime.h"
#include "state/progress/LevelId.h"
#include <memory>
#include <pugixml.hpp>

namespace velmora {

using XmlDocument = std::shared_ptr<pugi::xml_document>;

/// The document in which the first games kept all: plain, or in base64. What makes no sense in it counts as missing.
namespace XmlUtils {

/// Nothing for what is no such document, is nested too deep, or brings a grammar of its own.
XmlDocument LoadXmlDocumentFromText(std::string_view text);
/// The file, else its backup.
XmlDocument LoadXmlDocumentFromSave(const std::string& path);

/// "1,000", "2.0" and "(3)" are whole numbers too.
template <class T> std::optional<T> TryParse(std::string_view text) = delete;
template <> std::optional<bool> TryParse(std::string_view text);
template <> std::optional<std::int64_t> TryParse(std::string_view text);
template <> std::optional<int> TryParse(std::string_view text);
template <> std::optional<DateTime> TryParse(std::string_view text);   // seconds since 1970, or a date that someone wrote

template <class T> std::optional<T> TryGetAttrValue(pugi::xml_node node, const char* name) {
    const pugi::xml_attribute attribute = node.attribute(name);
    return attribute ? TryParse<T>(attribute.value()) : std::nullopt;
}
inline int GetInt(pugi::xml_node node, const char* name) { return TryGetAttrValue<int>(node, name).value_or(0); }
template <class T> void SetAttrValue(pugi::xml_node node, const char* name, T value) {
    pugi::xml_attribute attribute = node.attribute(name);
    (attribute ? attribute : node.append_attribute(name)).set_value(value);
}
void AddToAttrValue(pugi::xml_node node, const char* name, double amount);   // stops at the ends of an int

/// From "region", "location" and "level".
LevelId GetLevelId(pugi::xml_node node);

}

}
