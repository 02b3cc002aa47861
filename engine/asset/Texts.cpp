/*
 * Keeps one map from term to text and fills it in layers, where a later layer replaces the terms
 * it shares with an earlier one. English comes first, then the chosen language, and each is
 * followed by its variant if one is set. A change of language, variant, mark or catalogs goes
 * through Reload, which rebuilds the map and then tells the listeners.
 */
#include "engine/asset/Texts.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"
#include "engine/record/Json.h"
#include <algorithm>

namespace velmora {

Texts::Texts() {
    Read(language);
    Listen<&Texts::Reload>(assets.OnCatalogsChanged);
}

std::vector<std::string> Texts::Languages() const {
    std::vector<std::string> names;
    for (const std::string& address : assets.Find("texts/")) {
        // In "texts/German/windows.json" begin is 6 and end is 12, which gives "German"; an
        // address without a second slash names no language.
        std::size_t begin = address.find('/') + 1, end = address.find('/', begin);
        if (end != address.npos) names.push_back(address.substr(begin, end - begin));
    }
    std::ranges::sort(names);
    names.erase(std::ranges::unique(names).begin(), names.end());
    return names;
}

bool Texts::SetLanguage(const std::string& name) {
    if (name == language) return true;
    if (!assets.Has("texts/" + name + "/")) return Log::Error("There are no texts in {0}", name), false;
    language = name;
    Reload();
    return true;
}

void Texts::Reload() {
    texts.clear();
    missing.clear();
    Read("English");   // for what is not translated yet
    if (language != "English") {
        // Marks what is there before the language is read over it, so the mark stays on
        // untranslated terms alone.
        if (isUntranslatedMarked)
            for (auto& [term, text] : texts) text = "[en] " + text;
        Read(language);
    }
    OnLanguageChanged();
}

void Texts::MarkUntranslated(bool isMarked) {
    if (std::exchange(isUntranslatedMarked, isMarked) != isMarked) Reload();
}

void Texts::SetVariant(std::string name) {
    if (std::exchange(variant, std::move(name)) != variant) Reload();
}

void Texts::Read(const std::string& itsLanguage) {
    ReadFolder("texts/" + itsLanguage + "/");
    if (!variant.empty()) ReadFolder("localizations/" + variant + "/" + itsLanguage + "/");
}

void Texts::ReadFolder(const std::string& folder) {
    for (const std::string& address : assets.Find(folder, true)) {
        AssetRef file = assets.LoadNow(address);
        if (!file) continue;
        try {
            JsonDocument document(file->bytes);
            for (Json text : document.Root()) texts[std::string(text.GetKey())] = text.GetText();
        } catch (const std::exception& e) { Log::Error("{0}: {1}", address, e.what()); }
    }
}

std::string Texts::Get(std::string_view term) const {
    auto found = texts.find(term);
    if (found != texts.end()) return found->second;
    // The set remembers what was reported, so a term asked for repeatedly is logged once until the
    // next Reload.
    if (missing.emplace(term).second) Log::Warning("The term \"{0}\" has no text", term);
    return std::string(term);
}

std::string Texts::Fill(std::string_view text, const TextParameters& parameters) {
    std::string filled;
    while (!text.empty()) {
        // In "Level {LEVEL}" open is 6 and close is 12. An unknown name keeps its braces, and a
        // value is appended without being searched, so braces in it stay too.
        std::size_t open = text.find('{'), close = text.find('}', open);
        if (close == text.npos) break;
        std::string_view name = text.substr(open + 1, close - open - 1);
        auto parameter = std::ranges::find(parameters, name, &TextParameter::name);
        filled += text.substr(0, open);
        filled += parameter == parameters.end() ? text.substr(open, close - open + 1) : parameter->value;
        text.remove_prefix(close + 1);
    }
    return filled.append(text);
}

}
