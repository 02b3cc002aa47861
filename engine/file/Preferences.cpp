/*
 * Keeps named numbers and texts in a sorted map that is filled from a JSON file once, in the
 * constructor, and written back whole. Changes touch only the map and raise hasChanged; Save
 * writes when that flag is up, and the destructor calls it for whatever is left. A file that can't
 * be read or parsed is put aside, and the object starts empty.
 */
#include "engine/file/Preferences.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/record/Json.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

Preferences::Preferences() : Preferences(Folders::Persistent() + "/preferences.json") {}

Preferences::Preferences(std::string path) : file(std::move(path)) {
    DeleteUnfinished(file);
    try {
        Read();
    } catch (const std::exception& e) {
        Log::Error("{0}: {1}", file, e.what());
        PutAside(file);
    }
}

Preferences::~Preferences() { Save(); }

void Preferences::Read() {
    std::optional<std::string> text = ReadWhole(file, 16 << 20);   // some names and numbers
    // A file that is missing is a normal first start; one that is there but gives no text must
    // throw, or the next Save would replace it.
    if (!text && IsThere(file)) throw std::runtime_error("it can't be read");
    if (!text) return;
    JsonDocument document(std::move(*text));
    if (!document.Root().IsRecord()) throw std::runtime_error("there are no names in it");
    for (Json value : document.Root()) {
        // With a name that occurs twice the first value stays, since emplace does not overwrite.
        // Other kinds of value are passed over.
        if (value.IsText()) values.emplace(value.GetKey(), std::string(value.GetText()));
        else if (value.GetKind() == Json::Whole)
            values.emplace(value.GetKey(), int(std::clamp(value.GetNumber(), -2147483648.0, 2147483647.0)));
    }
}

int Preferences::GetInt(std::string_view key, int otherwise) const {
    auto found = values.find(key);
    const int* number = found == values.end() ? nullptr : std::get_if<int>(&found->second);
    return number ? *number : otherwise;
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) const {
    auto found = values.find(key);
    const std::string* text = found == values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return text ? *text : std::string(otherwise);
}

void Preferences::Set(std::string_view key, Value value) {
    auto found = values.find(key);
    // The variant compares the type as well, so the number 7 and the text "7" count as different.
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(key), std::move(value));
    hasChanged = true;
}

void Preferences::Delete(std::string_view key) {
    auto found = values.find(key);
    if (found == values.end()) return;
    values.erase(found);
    hasChanged = true;
}

void Preferences::DeleteAll() {
    hasChanged |= !values.empty();
    values.clear();
}

bool Preferences::Save() {
    if (!hasChanged) return true;
    std::string text = "{";
    for (const auto& [key, value] : values) {
        text += text.size() == 1 ? "\n" : ",\n";
        AppendJsonText(text, key);
        text += ": ";
        if (const int* number = std::get_if<int>(&value)) text += std::to_string(*number);
        else AppendJsonText(text, std::get<std::string>(value));
    }
    // A failed write leaves the flag up, so a later Save or the destructor tries again.
    hasChanged = !WriteWhole(file, text + "\n}\n");
    return !hasChanged;
}

}
