/*
 * Checks the cleaning of names and the search for rude words, each with a table of cases. The
 * second test builds a container with just the texts, their assets and the filter, and runs every
 * case in two languages.
 */
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "people/names/AntimatFilter.h"
#include "people/names/NameHandlerHelper.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Names, CountOnlyLettersOfAnyScript) {
    using N = NameHandlerHelper;
    EXPECT_EQ(N::GetNameWithoutSpecialSymbols("Anna-Lena_•Müller!"), "AnnaLenaMüller");
    struct {
        const char* text;
        bool isAllowed, isAllowedWithSpaces;
    } cases[] = {{"Anna-Lena_2!", true, true}, {"", true, true},      {"~!?", true, true}, {"Frau Müller", false, true},
                 {"ホテル", true, true},       {"a@b", false, false}, {"😀", false, false}};
    for (const auto& each : cases) {
        EXPECT_EQ(N::HasOnlyAllowedSymbols(each.text), each.isAllowed) << each.text;
        EXPECT_EQ(N::HasOnlyAllowedSymbolsAndSpaces(each.text), each.isAllowedWithSpaces) << each.text;
    }
    // A union's name may have these signs, a user's may not.
    for (const char* sign : {"+", "(", ")", "!", "^", "=", "?"}) {
        EXPECT_NE(N::UserNameForbidden.find(sign), std::string_view::npos);
        EXPECT_EQ(N::UnionNameForbidden.find(sign), std::string_view::npos);
    }
}

TEST(Names, AreRefusedWhenTheyAreRudeInAnyLanguageThatThePlayerReads) {
    Container container;
    container.Single<Assets>();
    container.Single<Texts>();
    container.Single<AntimatFilter>();
    Texts& texts = container.Get<Texts>();
    AntimatFilter& filter = container.Get<AntimatFilter>();
    struct {
        const char* text;
        // English words count in both columns, as the English lists are searched whatever the
        // language. "Scunthorpe" must pass because only whole words are found, and "Dr.Anna"
        // because "anna" is not among the endings of addresses.
        bool isRudeInEnglish, isRudeInGerman;
    } cases[] = {{"Grand Hotel Anna", false, false}, {"Bitch", true, true},      {"a BITCH!", true, true},
                 {"Scunthorpe", false, false},       {"Arschloch", false, true}, {"visit hotel.com", true, true},
                 {"Dr.Anna", false, false},          {"", false, false}};
    for (const auto& each : cases) {
        // The language changes under the same filter object, so a filter that kept its first
        // choice of lists would fail here.
        texts.SetLanguage("English");
        EXPECT_EQ(filter.Contains(each.text), each.isRudeInEnglish) << each.text;
        texts.SetLanguage("German");
        EXPECT_EQ(filter.Contains(each.text), each.isRudeInGerman) << each.text;
    }
}

}
