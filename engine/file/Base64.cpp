/*
 * Turns bytes into Base64 text and back through OpenSSL, with decoding errors reported as an empty
 * optional.
 */
#include "engine/file/Base64.h"
#include <memory>
#include <openssl/evp.h>

namespace velmora {

std::string ToBase64(std::string_view bytes) {
    // Each three bytes begun take four characters, so 4 bytes give 8. The zero that
    // EVP_EncodeBlock adds falls on the string's own terminator.
    std::string text((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    std::string bytes(text.size() / 4 * 3 + 3, '\0');
    auto* to = reinterpret_cast<unsigned char*>(bytes.data());
    int length = 0, rest = 0;
    std::unique_ptr<EVP_ENCODE_CTX, decltype(&EVP_ENCODE_CTX_free)> decoder(EVP_ENCODE_CTX_new(), EVP_ENCODE_CTX_free);
    EVP_DecodeInit(decoder.get());
    if (EVP_DecodeUpdate(decoder.get(), to, &length, reinterpret_cast<const unsigned char*>(text.data()), int(text.size())) < 0) return {};
    // Text that stops in the middle of a group of four is only noticed here.
    if (EVP_DecodeFinal(decoder.get(), to + length, &rest) < 0) return {};
    bytes.resize(length + rest);
    return bytes;
}

}
