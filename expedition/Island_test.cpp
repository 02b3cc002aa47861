#include "engine/Random.h"
#include "engine/file/File.h"
#include "expedition/TestIsland.h"
#include <sstream>

namespace velmora {

/// A whole play, as the script that plans the islands has played it: what was tapped, and what the player had after each twenty taps.
TEST(Island, BringsWhatItsPlanSays) {
    TemporaryFolder folder;
    IslandPlayer player(folder / "");
    ASSERT_TRUE(player.Main().TheIsland());
    std::istringstream plan(*ReadWhole(Folders::Assets() + "/../expedition/RoomOne_play.txt"));
    int lines = 0;
    for (std::string line, word; std::getline(plan, line); ++lines) {
        std::istringstream words(line);
        double wait = 7;
        player.Listen();
        while (words >> word && word != "=") {
            const std::string what = word.substr(1);
            if (word[0] == '+') {
                wait = std::stod(what);
                continue;
            }
            player.Pass(std::exchange(wait, 7));
            const std::uint64_t id = std::stoull(what);
            const std::string recipe = what.substr(what.find(':') + 1);
            bool isDone = true;
            if (word[0] == 'w') isDone = player.Work(id);
            if (word[0] == 'h') isDone = player.Here().Collect(player.At(id));
            if (word[0] == 'r') isDone = player.Here().Read(player.At(id));
            if (word[0] == 'c') isDone = player.Here().Start(player.At(id), player.Recipe(recipe));
            if (word[0] == 't') isDone = player.Take(id, recipe);
            if (word[0] == 'd') player.Here().story.EndDialog(id);
            if (word[0] == 'l') player.Pay({{ItemIds::ExpeditionEnergy, int(id)}});
            ASSERT_TRUE(isDone) << word << " in line " << lines + 1;
            player.Listen();
        }
        int amount = 0;
        while (words >> word >> amount) EXPECT_EQ(player.Count(ExpeditionStock::ItemOf(word)), amount) << word << " after line " << lines + 1;
    }
    EXPECT_TRUE(player.Here().IsFinished(*player.Here().map.Named(player.Here().map.End()).at(0)));
}

}
