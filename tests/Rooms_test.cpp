/*
 * Checks two rules of the source tree by searching its text: a folder includes only from its own
 * floor or lower ones, and a data file's name appears in one place. The search visits the listed
 * folders beside the assets, skips tests, and returns pairs of a file and what the expression's
 * first group caught. It therefore needs the sources to lie next to the assets folder.
 */
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include <gtest/gtest.h>
#include <map>
#include <regex>
#include <set>

namespace velmora {

/// The folders of docs/architecture.md, from the ground up.
static const std::string floors[] = {"engine",     "core",        "state",  "content",      "ui",     "meta",
                                     "shop",       "hotels",      "merge",  "platform",     "people", "level",
                                     "expedition", "tournaments", "events", "headquarters", "debug",  "app"};

/// Includes that still point up. They may only become fewer.
static const std::set<std::pair<std::string, std::string>> stillUp = {
    {"hotels/coins/HotelsSoftMigrationFacade.cpp", "level/streak/WinStreakController.h"},
    {"people/unions/windows/ChatContentManager.cpp", "events/season/BattlePassModel.h"},
    {"people/vote/CustomTriggers.cpp", "expedition/Expedition.h"},
    {"people/vote/CustomTriggers.cpp", "expedition/Island.h"},
    {"people/unions/windows/UnionsMainWindow.cpp", "tournaments/contest/UnionContests.h"},
    {"people/unions/windows/UnionEntrance.cpp", "tournaments/contest/UnionContests.h"},
    {"people/unions/windows/UnionsMainWindow.h", "tournaments/contest/ContestState.h"},
    {"people/unions/windows/UnionsLobbyButtonWidget.cpp", "tournaments/contest/UnionContests.h"},
    {"shop/adorder/AdOrderWindow.h", "level/comments/CharacterCommentsController.h"},
    {"shop/TicketWindow.cpp", "people/wardrobe/Wardrobe.h"},
};

// The index is the height: "core/x.h" gives 1 and "state/x.h" gives 2. The added slash keeps a
// folder from matching a longer name that begins alike.
static std::size_t FloorOf(const std::string& path) {
    for (std::size_t i = 0; i < std::size(floors); ++i)
        if (path.starts_with(floors[i] + "/")) return i;
    // The same height as "engine", so such an include never points up.
    return 0;   // a library, or a message
}

static bool IsOfATest(const std::string& file) {
    return file.ends_with("_test.cpp") || file.ends_with("Fixture.h") || file.find("/Test") != file.npos;
}

/// What the expression finds in the game's own sources: each with its file.
static std::vector<std::pair<std::string, std::string>> FindInSources(const std::string& expression) {
    const std::regex wanted(expression);
    const std::string root = Folders::Assets() + "/../";
    std::vector<std::pair<std::string, std::string>> all;
    for (const std::string& room : floors)
        for (const std::string& name : FilesIn(root + room)) {
            // A file that cannot be read counts as empty and adds nothing.
            const std::string file = room + "/" + name, text = ReadWhole(root + file).value_or("");
            if (IsOfATest(file)) continue;
            // The expression must have a group, because group 1 is what is kept.
            for (std::sregex_iterator found(text.begin(), text.end(), wanted), end; found != end; ++found)
                all.emplace_back(file, (*found)[1]);
        }
    // Without this a wrong root or a mistyped expression would find nothing, and the tests would
    // pass unseen.
    EXPECT_FALSE(all.empty());
    return all;
}

TEST(Rooms, UseOnlyThoseBelowThem) {
    // "people" is floor 10 and "expedition" 12, so that include points up and passes only because
    // it is listed. Equal floors are allowed.
    for (const auto& [file, included] : FindInSources("#include \"([^\"]+)\""))
        if (FloorOf(included) > FloorOf(file) && !stillUp.contains({file, included})) ADD_FAILURE() << file << " includes " << included;
    // The list is checked the other way round as well: an exception whose include is gone, or
    // whose file is, fails until it is removed.
    for (const auto& [file, included] : stillUp)
        EXPECT_TRUE(ReadWhole(Folders::Assets() + "/../" + file).value_or("").find("#include \"" + included + "\"") != std::string::npos)
            << "Leave out: " << file;
}

TEST(Rooms, KeepTheirDataInFilesOfTheirOwn) {
    std::map<std::string, std::string> owners;
    // No slash may stand between the line's start and the name, which leaves out commented lines.
    // The same name twice in one file fails too, as emplace refuses any second entry.
    for (const auto& [file, data] : FindInSources("\\n[^/\\n]*[Ff]ile = \"(\\w+)\""))
        EXPECT_TRUE(owners.emplace(data, file).second) << file << " and " << owners[data] << " both write " << data;
}
}
