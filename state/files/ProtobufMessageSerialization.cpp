#include "state/files/ProtobufMessageSerialization.h"
#include "engine/Log.h"
#include <memory>
#include <openssl/evp.h>
#include <optional>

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

std::optional<std::string> FromBase64(std::string_view text) {
    std::string bytes(text.size() / 4 * 3 + 3, '\0');
    auto* to = reinterpret_cast<unsigned char*>(bytes.data());
    int length = 0, rest = 0;
    std::unique_ptr<EVP_ENCODE_CTX, decltype(&EVP_ENCODE_CTX_free)> decoder(EVP_ENCODE_CTX_new(), EVP_ENCODE_CTX_free);
    EVP_DecodeInit(decoder.get());
    if (EVP_DecodeUpdate(decoder.get(), to, &length, reinterpret_cast<const unsigned char*>(text.data()), int(text.size())) < 0) return {};
    if (EVP_DecodeFinal(decoder.get(), to + length, &rest) < 0) return {};
    bytes.resize(length + rest);
    return bytes;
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
