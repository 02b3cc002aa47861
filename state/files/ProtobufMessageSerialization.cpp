#include "state/files/ProtobufMessageSerialization.h"
#include "engine/Log.h"
#include <memory>
#include <openssl/evp.h>
#include <optional>

namespace velmora {

namespace {

/// What a failed attempt left behind must not mix with the next one.
bool ReadBinary(std::string_view bytes, Message& message) {
    try {
        message.OverwriteFrom(bytes);
        return true;
    } catch (const BadMessage&) { return false; }
}

bool ReadJson(std::string_view text, Message& message) {
    try {
        message.Clear();
        message.MergeFromJson(text);
        return true;
    } catch (const BadJson&) { return false; }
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

bool UniversalProtobufMessageParser::ReadBytes(std::string_view bytes, Message& message) {
    return ReadBinary(bytes, message) || ReadJson(bytes, message) || ReadText(bytes, message);
}

bool UniversalProtobufMessageParser::ReadText(std::string_view text, Message& message) {
    std::optional<std::string> decoded = FromBase64(text);
    if (decoded && !decoded->empty() && ReadBinary(*decoded, message)) return true;
    if (ReadJson(text, message) || (decoded && ReadJson(*decoded, message))) return true;
    Log::Error("Failed to parse protobuf message. Input: {0} ({1} bytes)", Beginning(text), text.size());
    return false;
}

}
