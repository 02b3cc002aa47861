/*
 * Turns JSON text into the bytes of a data file and back. Writing uses the form bound first, while
 * reading lets the first byte choose, so files in another bound form stay readable. The scrambled
 * form draws a new key for each write and carries it at its end.
 */
#include "core/files/PersistentDataSerializer.h"
#include "core/files/EncryptionUtils.h"
#include "engine/message/Writer.h"
#include <boost/locale/encoding_utf.hpp>
#include <cstring>
#include <stdexcept>

namespace velmora {

using boost::locale::conv::utf_to_utf;

std::string EncryptedSerializationProvider::Serialize(std::string_view json) {
    std::int32_t key = std::uniform_int_distribution<std::int32_t>(INT32_MIN, INT32_MAX - 1)(random);
    char keyBytes[sizeof key];
    std::memcpy(keyBytes, &key, sizeof key);
    return mark + utf_to_utf<char>(EncryptionUtils::Encrypt(json, key)) + std::string(keyBytes, sizeof key);
}

std::string EncryptedSerializationProvider::Deserialize(std::string_view bytes) const {
    std::int32_t key;
    // Five bytes are the least: one for the mark, four for the key. Without this check the
    // subtractions below would reach before the start.
    if (bytes.size() < 1 + sizeof key) throw std::runtime_error("a scrambled data file without its key");
    std::memcpy(&key, bytes.data() + bytes.size() - sizeof key, sizeof key);
    // Of 12 bytes, byte 0 is the mark, 1 to 7 are the text and 8 to 11 the key.
    return EncryptionUtils::Decrypt(utf_to_utf<char16_t>(bytes.data() + 1, bytes.data() + bytes.size() - sizeof key), key);
}

/// A text that a player or a server cut in the middle of a letter must not make the file unreadable.
std::string PersistentDataSerializer::Serialize(std::string_view json) const { return (*forms.begin()).Serialize(CleanUtf8(json)); }

std::string PersistentDataSerializer::Deserialize(std::string_view bytes) const {
    // Empty bytes match neither '{' nor the mark and end in the throw, so ReadFile does not pass
    // them here.
    for (const ISerializationProvider& form : forms)
        if (form.CheckFormat(bytes)) return form.Deserialize(bytes);
    throw std::runtime_error("neither JSON nor scrambled");
}

}
