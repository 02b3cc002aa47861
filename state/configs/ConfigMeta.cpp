/*
 * Reads a place from JSON and carries it to and from its message. FindMistake looks at the text
 * before the parser does, so that common mistakes get a plain message; a parser's error is logged
 * with the text. Both end in an empty result, not in an exception.
 */
#include "state/configs/ConfigMeta.h"
#include "engine/Log.h"
#include "messages/ConfigMeta.h"
#include <algorithm>

namespace velmora {

// ABGroup isn't carried over; parsing has copied it to TestGroup where that was empty.
void ConfigMeta::ConvertToProto(state::configs::ConfigMetaProto& proto) const {
    proto.link = Link;
    proto.priority = Priority;
    proto.testGroup = TestGroup;
    proto.group = Group;
    proto.aBName = ABName;
}

ConfigMeta ConfigMeta::ConvertToConfigMeta(const state::configs::ConfigMetaProto& proto) {
    return {.Link = proto.link, .Priority = proto.priority, .TestGroup = proto.testGroup, .Group = proto.group, .ABName = proto.aBName};
}

static std::string_view FindMistake(std::string_view json) {
    if (json.empty()) return "Meta json is empty.";
    if (json.find_first_not_of(" \t\r\n") == json.npos) return "Meta json is whitespace.";
    // In UTF-8 each byte of a character beyond ASCII has its top bit set, so "é" is refused.
    if (std::ranges::any_of(json, [](char c) { return c & 0x80; })) return "Meta json has unsupported characters.";
    return "";
}

std::optional<ConfigMeta> ParseJsonToConfigMeta(std::string_view json, std::string_view errorPrefix) {
    if (std::string_view mistake = FindMistake(json); !mistake.empty()) return Log::Error("{0}{1}", errorPrefix, mistake), std::nullopt;
    ConfigMeta meta;
    try {
        FromJson(json, meta);
    } catch (const std::exception& error) {
        Log::Error("{0}Can't parse config meta Json from json:'{1}'. e:'{2}'", errorPrefix, json, error.what());
        return {};
    }
    if (meta.TestGroup.empty()) meta.TestGroup = meta.ABGroup;
    return meta;
}

}
