#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <concepts>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace velmora {

class Assets;

/// What stands in a text for "{NAME}".
struct TextParameter {
    TextParameter(std::string name, std::string value) : name(std::move(name)), value(std::move(value)) {}
    template <std::integral T> TextParameter(std::string name, T value) : TextParameter(std::move(name), std::to_string(value)) {}
    std::string name, value;
};
using TextParameters = std::vector<TextParameter>;

/// What the player reads: a text for each term ("Windows/Play/Title"), from the files in assets/texts/LANGUAGE.
class Texts : public Object {
public:
    Texts();

    CallbackList<> OnLanguageChanged;   // or there are new texts in it

    std::vector<std::string> Languages() const;
    const std::string& Language() const { return language; }
    /// False, and nothing changes, when there are no texts in it.
    bool SetLanguage(const std::string& name);
    /// After more of them have arrived.
    void Reload();
    /// For testers: what is not translated yet begins with a mark.
    void MarkUntranslated(bool isMarked);
    bool IsUntranslatedMarked() const { return isUntranslatedMarked; }
    /// Other words for some terms, laid over those of each language: assets/localizations/NAME/LANGUAGE. Empty: none.
    void SetVariant(std::string name);

    bool Has(std::string_view term) const { return texts.contains(term); }
    /// The term itself when it has no text.
    std::string Get(std::string_view term) const;
    /// `texts.Get("Windows/Play/Title", {{"LEVEL", 5}})` fills "Level {LEVEL}".
    std::string Get(std::string_view term, const TextParameters& parameters) const { return Fill(Get(term), parameters); }
    static std::string Fill(std::string_view text, const TextParameters& parameters);

private:
    void Read(const std::string& itsLanguage);
    void ReadFolder(const std::string& folder);

    Assets& assets = Inject();
    std::string language = "English", variant;
    bool isUntranslatedMarked = false;
    std::map<std::string, std::string, std::less<>> texts;
    mutable std::set<std::string, std::less<>> missing;
};

}
