/*
 * Runs Texts on a small folder of English and German files and follows one switch of language.
 * German lacks some of the terms, so the lookups show which text wins and what is left when there
 * is none.
 */
#include "engine/asset/Texts.h"
#include "engine/asset/Assets.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include <gtest/gtest.h>

namespace velmora {

class Reader : public Object {
public:
    explicit Reader(Texts& texts) { Listen<&Reader::OnLanguageChanged>(texts.OnLanguageChanged); }
    void OnLanguageChanged() { ++changes; }
    int changes = 0;
};

TEST(Texts, SpeakTheChosenLanguage) {
    TemporaryFolder folder;
    WriteWhole(folder / "texts/English/windows.json", R"({"Play/Title": "Level {LEVEL}", "Play/Start": "Play"})");
    WriteWhole(folder / "texts/English/shop.json", R"({"Shop/Sale": "-{SALE}% until {0}"})");
    WriteWhole(folder / "texts/German/windows.json", R"({"Play/Title": "Stufe {LEVEL} von {MOST}"})");
    Assets assets(folder / "", folder / "cache");
    Container container;
    container.Single(assets);
    container.Single<Texts>();
    Texts& texts = container.Get<Texts>();
    Reader reader(texts);

    EXPECT_EQ(texts.Languages(), (std::vector<std::string>{"English", "German"}));
    EXPECT_EQ(texts.Get("Play/Title", {{"LEVEL", 5}}), "Level 5");
    // The value of SALE looks like a parameter that is also given; it has to come out unchanged,
    // as does {0}, which nobody filled.
    EXPECT_EQ(texts.Get("Shop/Sale", {{"SALE", "{LEVEL}"}, {"LEVEL", 0}}), "-{LEVEL}% until {0}") << "a value is not filled again";
    EXPECT_EQ(texts.Get("Play/None", {{"LEVEL", 5}}), "Play/None");

    EXPECT_FALSE(texts.SetLanguage("Klingon"));
    EXPECT_EQ(texts.Language(), "English");
    EXPECT_TRUE(texts.SetLanguage("German"));
    EXPECT_EQ(texts.Get("Play/Title", {{"LEVEL", 5}, {"MOST", 9}}), "Stufe 5 von 9");
    EXPECT_EQ(texts.Get("Play/Start"), "Play") << "not translated yet";
    EXPECT_TRUE(texts.SetLanguage("German"));
    // One change out of three calls: Klingon has no texts and the second German is already chosen,
    // so both return before Reload.
    EXPECT_EQ(reader.changes, 1);
}

}
