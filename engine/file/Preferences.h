#pragma once
#include <map>
#include <string>
#include <string_view>
#include <variant>

namespace velmora {

/// What this device remembers apart from the player's saved game: numbers and texts by name.
/// They reach the disk with Save(), and when the game ends.
class Preferences {
public:
    Preferences();
    explicit Preferences(std::string file);
    Preferences(const Preferences&) = delete;
    ~Preferences();

    bool Has(std::string_view key) const { return values.contains(key); }
    int GetInt(std::string_view key, int otherwise = 0) const;
    std::string GetText(std::string_view key, std::string_view otherwise = "") const;

    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
    void Delete(std::string_view key);
    void DeleteAll();
    bool Save();

private:
    using Value = std::variant<int, std::string>;
    void Set(std::string_view key, Value value);
    void Read();

    std::string file;
    std::map<std::string, Value, std::less<>> values;
    bool hasChanged = false;
};

}
