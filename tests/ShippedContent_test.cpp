/*
 * Reads the shipped assets and fails on names, conditions and values that the game could not use.
 * Some checks walk the raw JSON to any depth, whatever kind of file it is; others load files
 * through the game's own types while a recorder counts logged errors, since a problem need not
 * throw. The last test goes the other way and asks whether the configuration names each lobby step
 * that exists in the code.
 */
#include "app/GameServices.h"
#include "engine/LogRecorder.h"
#include "engine/asset/DataFile.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Skins.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/record/Json.h"
#include "level/goals/ObjectivesAssetProvider.h"
#include "level/orders/OrderAsset.h"
#include "level/people/GuestAsset.h"
#include "level/people/Mood.h"
#include "state/conditions/ConditionBase.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/LevelId.h"
#include "tests/LoadGameState.h"
#include "ui/activities/ActivitiesDataSet.h"
#include "ui/activities/LobbyStep.h"
#include "ui/items/CoinsResourcesAsset.h"
#include "ui/people/PersonLook.h"
#include <gtest/gtest.h>

namespace velmora {

// Cuts at the last dot, so "a.b.json" becomes "a.b". Each file must have a dot, as erase throws
// without one. An empty folder fails, because the loops over it would otherwise check nothing.
static std::vector<std::string> NamesIn(std::string_view folder) {
    std::vector<std::string> names = FilesIn(Folders::Assets() + "/" + std::string(folder));
    for (std::string& name : names) name.erase(name.rfind('.'));
    EXPECT_FALSE(names.empty()) << folder;
    return names;
}

// The type must name its own folder; one file that does not load fails without keeping the others
// from being read.
template <class T> static void ReadAll() {
    for (const std::string& name : NamesIn(T::folder)) EXPECT_TRUE(DataFile<T>(name)) << name;
}

/// Skins that are there, and no text that is too small for a phone.
static void CheckLooks(Json value, const std::string& file) {
    constexpr double leastFontSize = 30;
    // The result is dropped. An unknown skin can only be noticed through the error count at the
    // end of the calling test.
    if (std::string_view skin = value["skin"].GetText(); !skin.starts_with('$')) Skin::Find(skin);
    // A size that is missing or written as text is not judged; 30 passes and 29 fails.
    if (Json size = value["fontSize"]; size && !size.IsText()) EXPECT_GE(size.GetNumber(), leastFontSize) << file;
    for (Json inner : value) CheckLooks(inner, file);
}

/// A condition of a kind that nobody knows is passed over, which opens what it should lock.
static void CheckConditions(Json value, const std::string& file) {
    // Only a record with both a subtype and a comparison is taken for a condition. Its kind is
    // type and subtype joined by an underscore, as in "A_B".
    if (value["subtype"].IsText() && value["comparisonOperator"]) {
        const std::string kind = std::string(value["type"].GetText()) + "_" + std::string(value["subtype"].GetText());
        EXPECT_TRUE(ConditionKind::Find(kind)) << kind << " in " << file;
    }
    if (value.IsList() || value.IsRecord())
        for (Json inner : value) CheckConditions(inner, file);
}

TEST(ShippedContent, HasConditionsOfKnownKindsOnly) {
    for (const std::string& file : FilesIn(Folders::Assets()))
        if (file.ends_with(".json")) CheckConditions(JsonDocument(*ReadWhole(Folders::Assets() + "/" + file)).Root(), file);
}

/// The levels that open something in a file, counted from 0.
static void CollectUnlocks(Json value, std::vector<int>& levels) {
    // Levels are written in two ways: as text in a record that also has a name, and as a number
    // below either spelling of the unlock field.
    if (Json text = value["LevelId"]; value["Name"] && text.IsText()) levels.push_back(LevelId::TryLoadFromString(text.GetText()).level);
    for (const char* field : {"unlockLevel", "UnlockLevel"})
        if (Json level = value[field]["level"]) levels.push_back(int(level.GetNumber()));
    if (value.IsList() || value.IsRecord())
        for (Json inner : value) CollectUnlocks(inner, levels);
}

/// There the next hotel is the news.
TEST(ShippedContent, OpensNothingNewInAHotelsLastTwoLevels) {
    auto read = [](std::string_view name) { return *ReadWhole(Folders::Assets() + "/Configs/" + std::string(name) + ".json"); };
    const JsonDocument hotels(read("LocationsListDataSet"));
    int count = 0;
    // Each pass overwrites the count, so the last hotel in the list sets the limit.
    for (Json hotel : hotels.Root()["locationsMainDataList"]) count = int(hotel["ProgressLevelsCount"].GetNumber());
    for (const char* file : {"AvailabilityDataSet", "AutoLiveopsDataSet", "UnionsSettingsDataSet", "UnionsTournamentSettingsDataSet",
                             "RegataSettingsDataSet"}) {
        std::vector<int> levels;
        CollectUnlocks(JsonDocument(read(file)).Root(), levels);
        // A file without any levels would pass the loop below untested, for instance after a field
        // was renamed.
        EXPECT_FALSE(levels.empty()) << file;
        // With 40 levels, 38 and 39 are the last two when counted from 0, so 37 is the highest
        // allowed.
        for (int level : levels) EXPECT_LT(level, count - 2) << file;
    }
}

/// What a misspelt field or name would do is mostly not seen before someone misses it.
TEST(ShippedContent, NamesOnlyWhatTheGameKnows) {
    GameServices game;
    // Made after the services, so the errors counted are those of reading the content.
    LogRecorder log;
    ReadAll<CoinsResourcesAsset>();
    ReadAll<ObjectivesAsset>();
    ReadAll<MoodSettings>();
    ReadAll<PersonLook>();
    for (const std::string& name : NamesIn("orders")) {
        const std::string path = FindDataFile("orders", name);
        // Orders come in several kinds, so each is read through OneOf and not by ReadAll.
        OneOf<OrderAsset> order;
        EXPECT_NO_THROW(FromJson(*ReadWhole(path), order, UnknownFieldsIn(path))) << name;
    }
    GuestsAssetsList guests;
    for (const std::string& name : NamesIn("guests")) EXPECT_TRUE(guests.Get(name)) << name;
    for (const char* folder : {"hotels", "hud", "loading", "scenes", "widgets", "windows"})
        for (const std::string& name : NamesIn(folder))
            CheckLooks(JsonDocument(*ReadWhole(Folders::Assets() + "/" + folder + "/" + name + ".json")).Root(), name);
    // The picture is found by the name of the hotel's configuration alone, so both must be spelt
    // alike.
    for (const std::string& hotel : NamesIn("Configs/Locations")) EXPECT_GT(Pictures::SizeOf("pictures/hotels/" + hotel).x, 0) << hotel;
    // Stands last, to count also what the checks above have only logged.
    EXPECT_EQ(log.errors, 0) << log.faults;
}

/// One that no lobby names never shows.
TEST(ShippedContent, NamesEachStepOfTheLobby) {
    LogRecorder log;
    GameServices game;
    LoadGameState(game);
    const ActivitiesDataSet& lobbies = game.Get<ApplicationConfig<ActivitiesDataSet>>().DataSet();
    // One lobby that names the step is enough. An id in the configuration that belongs to no step
    // is not noticed here.
    for (LobbyStep& step : game.GetAll<LobbyStep>())
        EXPECT_TRUE(std::ranges::any_of(lobbies.placeActivitiesConfigs, [&](const auto& lobby) { return lobby.Find(step.ActivityId()); }))
            << step.ActivityId();
}

}
