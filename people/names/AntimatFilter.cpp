/*
 * Decides whether a text holds a listed word or a web address. The text and the listed words are
 * brought to the same plain form, so that a simple substring search finds whole words. Contains
 * chooses the lists by the current language of the texts; IsRude asks it a second time with the
 * special signs taken out.
 */
#include "people/names/AntimatFilter.h"
#include "core/Installer.h"
#include "core/device/DeviceInfo.h"
#include "engine/asset/DataFile.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "people/names/Letters.h"
#include "people/names/NameHandlerHelper.h"
#include <algorithm>
#include <map>

namespace velmora {

static const Installer antimatFilterInstaller("AntimatFilter", [](Container& c) { c.Single<AntimatFilter>(); });

namespace {

struct WordList {
    static constexpr std::string_view folder = "words";
    void Describe(Fields& f) { f(FIELDS(words, isAnywhere)); }

    std::vector<std::string> words;   // in small letters
    bool isAnywhere = false;          // for scripts that put no space between words; otherwise only whole words are found
};

using Names = std::vector<const char*>;

}

/// By the language's code. Each has the English lists; so has one without a row.
static const std::map<std::string_view, Names> filtersDict = {
    {"ru", {"russian", "briskrussian"}},
    {"fr", {"french"}},
    {"de", {"german"}},
    {"zh", {"chinese"}},
    {"zh-CN", {"chinese"}},
    {"zh-TW", {"chinese"}},
    {"pt", {"portuguese"}},
    {"pt-PT", {"portuguese"}},
    {"pt-BR", {"briskbrazilian"}},
    {"es", {"spanish"}},
    {"ar", {"arabic"}},
    {"ja", {"japanese"}},
    {"ko", {"korean"}},
    {"it", {"italian"}},
    {"th", {"thai"}},
    {"hi", {"hindi"}},
};

/// Small letters, and one space for whatever stands between words.
static std::string ToPlain(std::string_view text) {
    // The space at both ends gives the first and last word the same borders as the rest:
    // "Grand-Hotel!" becomes " grand hotel ". It also means that back() always has something to
    // look at.
    std::u32string plain = U" ";
    for (char32_t letter : ToLetters(text))
        if (IsLetterOrDigit(letter)) plain += ToSmall(letter);
        else if (plain.back() != U' ') plain += U' ';
    if (plain.back() != U' ') plain += U' ';
    return ToUtf8(plain);
}

static bool Finds(const char* listName, const std::string& plain) {
    const DataFile<WordList> list(listName);
    return list && std::ranges::any_of(list->words, [&](const std::string& word) {
               const std::string wanted = ToPlain(word);
               // With its spaces a word is not found inside a longer one. For isAnywhere the first
               // and last byte, which are those spaces, are cut off.
               return plain.find(list->isAnywhere ? wanted.substr(1, wanted.size() - 2) : wanted) != std::string::npos;
           });
}

/// "visit example.com": a word, a dot, and the end of an address.
static bool HasDomain(std::string_view text) {
    const DataFile<WordList> ends("domains");
    for (std::size_t dot = text.find('.'); ends && dot != text.npos; dot = text.find('.', dot + 1)) {
        // In "visit hotel.com now" the text before the dot ends in a letter, and the letters after
        // it run up to the space, giving " com ". A size above 2 means that something stands
        // between the two spaces, which "Dr. Anna" fails. The endings are compared as they are
        // listed, without ToPlain, so the list must have them in small letters.
        const std::u32string before = ToLetters(text.substr(0, dot)), after = ToLetters(text.substr(dot + 1));
        const auto length = std::ranges::find_if_not(after, IsLetterOrDigit) - after.begin();
        const std::string end = ToPlain(ToUtf8(std::u32string_view(after).substr(0, std::size_t(length))));
        if (!before.empty() && IsLetterOrDigit(before.back()) && end.size() > 2 &&
            std::ranges::find(ends->words, end.substr(1, end.size() - 2)) != ends->words.end())
            return true;
    }
    return false;
}

bool AntimatFilter::Contains(std::string_view text) const {
    Names lists = {"english", "briskenglish"};
    if (auto more = filtersDict.find(LanguageCode(texts.Language())); more != filtersDict.end())
        lists.insert(lists.end(), more->second.begin(), more->second.end());
    const std::string plain = ToPlain(text);
    // HasDomain needs the text as written, for the plain form has no dots left.
    return HasDomain(text) || std::ranges::any_of(lists, [&](const char* list) { return Finds(list, plain); });
}

bool AntimatFilter::IsRude(std::string_view text) const {
    // Both forms are needed. "b-a-d" is a word only once its dashes are gone, while "bad-guest"
    // would become "badguest" and hide the first word.
    return Contains(text) || Contains(NameHandlerHelper::GetNameWithoutSpecialSymbols(text));
}

}
