#include "state/files/ProtobufMessageSerialization.h"
#include "engine/Log.h"
#include "engine/file/Base64.h"

namespace velmora {

namespace {

/// Each attempt has a message of its own: what a failed one left behind must not mix with the next.
AnyRecord ReadBinary(std::string_view bytes, Message* (*make)()) {
    AnyRecord message(make());
    try {
        message.Get()->MergeFrom(bytes);
        return message;
    } catch (const BadMessage&) { return {}; }
}

AnyRecord ReadJson(std::string_view text, Message* (*make)()) {
    AnyRecord message(make());
    try {
        message.Get()->MergeFromJson(text);
        return message;
    } catch (const BadJson&) { return {}; }
}

/// Enough to tell what came; a whole save has no place in a log.
std::string Beginning(std::string_view text) {
    std::string shown(text.substr(0, 40));
    for (char& c : shown)
        if (c < ' ' || c > '~') c = '.';
    return shown;
}

}

AnyRecord UniversalProtobufMessageParser::ReadBytes(std::string_view bytes, MakeMessage make) {
    if (AnyRecord message = ReadBinary(bytes, make)) return message;
    if (AnyRecord message = ReadJson(bytes, make)) return message;
    return ReadText(bytes, make);
}

AnyRecord UniversalProtobufMessageParser::ReadText(std::string_view text, MakeMessage make) {
    std::optional<std::string> decoded = FromBase64(text);
    if (decoded && !decoded->empty())
        if (AnyRecord message = ReadBinary(*decoded, make)) return message;
    if (AnyRecord message = ReadJson(text, make)) return message;
    if (decoded)
        if (AnyRecord message = ReadJson(*decoded, make)) return message;
    Log::Error("Failed to parse protobuf message. Input: {0} ({1} bytes)", Beginning(text), text.size());
    return {};
}

}
