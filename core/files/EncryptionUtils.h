#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace velmora {

/// A number that does not stand in memory or in a file as itself.
struct ObscuredInt {
    ObscuredInt(std::int32_t value, std::int32_t key);
    std::int32_t value;
    std::int32_t key;
};

/// Keeps stored values from being read and changed by hand. It hides, it does not protect.
class EncryptionUtils {
public:
    /// The second part of every key, the same in each build that reads the same files.
    static constexpr std::int32_t StateValuesKeys = (918'273 / (4'410 / 63)) * 1'607;

    static std::u16string Encrypt(std::string_view value, std::int32_t key, bool useExtraKey = true);
    static std::string Decrypt(std::u16string_view value, std::int32_t key, bool useExtraKey = true);
    static std::int32_t Decrypt(std::int32_t value, std::int32_t key, bool useExtraKey = true);
    /// The number as it is stored; `key` gets what stands beside it.
    static std::int32_t GetExtraKeyEncryptedData(ObscuredInt obscured, std::int32_t& key);
};

}
