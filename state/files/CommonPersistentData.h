/*
 * Keeps two persistent maps, one of numbers and one of texts, and lets callers read and change
 * single entries by key. The getters pass the caller's default along with the key, while the
 * setters change the map in memory first and then save the whole record.
 */
#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

/// Small values of this device by their keys.
struct CommonPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "CommonData";
    static constexpr int LocalVersion = 0;
    OrderedMap<std::string, int> IntValuesDictionary;
    OrderedMap<std::string, std::string> StringValuesDictionary;
    void Describe(Fields& f) { f(FIELDS(IntValuesDictionary, StringValuesDictionary)); }
};

class CommonPersistentDataProvider : public PersistentDataProvider<CommonPersistentData> {
public:
    int GetInt(std::string_view key, int defaultValue) { return Data().IntValuesDictionary.Get(key, defaultValue); }
    // Saves on each call, also when the key already holds this value.
    void SetInt(const std::string& key, int value) {
        Data().IntValuesDictionary[key] = value;
        SaveData();
    }
    std::string GetString(std::string_view key, std::string defaultValue) {
        return Data().StringValuesDictionary.Get(key, std::move(defaultValue));
    }
    void SetString(const std::string& key, std::string value) {
        Data().StringValuesDictionary[key] = std::move(value);
        SaveData();
    }
};

}
