/*
 * Computes digests as raw bytes through OpenSSL, and writes bytes as hexadecimal text.
 */
#include "engine/file/Digest.h"
#include <openssl/evp.h>

namespace velmora {

static std::string DigestOf(std::string_view bytes, const EVP_MD* kind) {
    // The kind tells its own length, so the buffer fits whichever digest is asked for.
    std::string digest(std::size_t(EVP_MD_get_size(kind)), '\0');
    EVP_Digest(bytes.data(), bytes.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr, kind, nullptr);
    return digest;
}

std::string Sha256(std::string_view bytes) { return DigestOf(bytes, EVP_sha256()); }
std::string Md5(std::string_view bytes) { return DigestOf(bytes, EVP_md5()); }

std::string ToHex(std::string_view bytes) {
    std::string text;
    // Unsigned, since a negative char would index before the digits; 0xAF becomes "af".
    for (unsigned char byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

}
