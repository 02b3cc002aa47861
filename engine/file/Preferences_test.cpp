/*
 * Checks preferences by writing them with one object and reading the same file with another, both
 * for values that are hard to store and for a file cut off in the middle. Each test works in its
 * own temporary folder, declared first so that it outlives the preferences that save into it.
 */
#include "engine/file/Preferences.h"
#include "engine/file/TemporaryFolder.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(Preferences, AreThereAgainNextTime) {
    TemporaryFolder folder;
    std::string file = folder / "preferences.json";
    {
        Preferences preferences(file);
        preferences.SetInt("Least", -2147483647 - 1);
        preferences.SetText("Language", "say \"日本語\"\n\\");
        preferences.SetText("Number", "7");
        preferences.SetInt("Gone", 1);
        EXPECT_TRUE(preferences.Save());
        // Deleted after Save, so only the destructor at the end of this block can bring it to the
        // disk.
        preferences.Delete("Gone");
    }
    Preferences preferences(file);
    EXPECT_EQ(preferences.GetInt("Least"), -2147483647 - 1);
    EXPECT_EQ(preferences.GetText("Language"), "say \"日本語\"\n\\");
    EXPECT_EQ(preferences.GetInt("Number", 5), 5) << "a text is no number";
    EXPECT_FALSE(preferences.Has("Gone"));
    EXPECT_EQ(preferences.GetText("Gone", "default"), "default");
    preferences.DeleteAll();
    preferences.Save();
    EXPECT_FALSE(Preferences(file).Has("Least"));
}

TEST(Preferences, BeginAnewWhenTheirFileIsDamaged) {
    TemporaryFolder folder;
    WriteWhole(folder / "preferences.json", "{\"a\": 1, ");
    Preferences preferences(folder / "preferences.json");
    // The entry stands complete before the damage, yet nothing of a broken file is taken over.
    EXPECT_FALSE(preferences.Has("a"));
    preferences.SetInt("a", 2);
    EXPECT_TRUE(preferences.Save());
    EXPECT_EQ(Preferences(folder / "preferences.json").GetInt("a"), 2);
    EXPECT_EQ(ReadWhole(folder / "preferences.json.bad"), "{\"a\": 1, ") << "it may be of use to someone yet";
}

}
