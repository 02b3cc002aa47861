/*
 * Hides texts and numbers by XOR with pseudo-random bits grown from a key, so the same step with
 * the same key brings the original back. Text is turned from UTF-8 into UTF-16 before it is
 * scrambled, and Decrypt turns it back afterwards. A number is stored beside its key, and that key
 * may be scrambled in its turn.
 */
#include "core/files/EncryptionUtils.h"
#include <boost/locale/encoding_utf.hpp>
#include <random>

namespace velmora {

using boost::locale::conv::utf_to_utf;

namespace {

/// Its own inverse.
std::int32_t Scramble(std::int32_t value, std::int32_t key) { return value ^ std::int32_t(std::minstd_rand(key)()); }

/// Its own inverse. Changes only the ten low bits of a unit, so that pairs of surrogates stay pairs and the text stays text.
std::u16string Scramble(std::u16string text, std::u16string_view key) {
    std::seed_seq seed(key.begin(), key.end());
    // The standard fixes what seed_seq and mt19937 yield, so a stored text reads back on another
    // platform; a different generator would make it unreadable.
    std::mt19937 random(seed);
    for (char16_t& unit : text) unit ^= random() & 0x3ff;
    return text;
}

std::u16string KeyText(std::int32_t key, bool useExtraKey) {
    std::u16string text = utf_to_utf<char16_t>(std::to_string(key));
    return useExtraKey ? Scramble(text, utf_to_utf<char16_t>(std::to_string(EncryptionUtils::StateValuesKeys))) : text;
}

}

ObscuredInt::ObscuredInt(std::int32_t value, std::int32_t key) : value(Scramble(value, key)), key(key) {}

std::u16string EncryptionUtils::Encrypt(std::string_view value, std::int32_t key, bool useExtraKey) {
    return Scramble(utf_to_utf<char16_t>(value.data(), value.data() + value.size()), KeyText(key, useExtraKey));
}

std::string EncryptionUtils::Decrypt(std::u16string_view value, std::int32_t key, bool useExtraKey) {
    return utf_to_utf<char>(Scramble(std::u16string(value), KeyText(key, useExtraKey)));
}

std::int32_t EncryptionUtils::Decrypt(std::int32_t value, std::int32_t key, bool useExtraKey) {
    // The stored key must be unscrambled first, because the value was scrambled with the plain
    // one.
    return Scramble(value, useExtraKey ? Scramble(key, StateValuesKeys) : key);
}

std::int32_t EncryptionUtils::GetExtraKeyEncryptedData(ObscuredInt obscured, std::int32_t& key) {
    key = Scramble(obscured.key, StateValuesKeys);
    // Already scrambled by the constructor, so it goes out as it is; Decrypt with the new key
    // gives the first number again.
    return obscured.value;
}

}
