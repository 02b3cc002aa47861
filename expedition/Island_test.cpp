/*
 * Plays the island through IslandPlayer and checks what the player has and what is open
 * afterwards. One test replays a written plan, one taps at random until the end is reached, and
 * the others look closely at blocked ways, payments, crafting queues, a clock set back and a
 * recipe for a quest. Each play has its own temporary folder as its save, and a second player on
 * the same folder stands for a later start of the game.
 */
#include "engine/Random.h"
#include "engine/file/File.h"
#include "expedition/TestIsland.h"
#include <sstream>

namespace velmora {

/// A whole play, as the script that plans the islands has played it: what was tapped, and what the player had after each twenty taps.
TEST(Island, BringsWhatItsPlanSays) {
    // Declared before the player so that it is destroyed after it; the player's files lie in it.
    TemporaryFolder folder;
    IslandPlayer player(folder / "");
    ASSERT_TRUE(player.Main().TheIsland());
    // Each line has deeds, then "=", then pairs of resource and amount. In "w2006 +30 c1409:rope =
    // grass 10", thing 2006 is worked on after the usual 7, rope is started at 1409 after 30, and
    // then there must be 10 grass.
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
            // A wait from a "+" word is for the next deed only; exchange sets it back to 7 at
            // once.
            player.Pass(std::exchange(wait, 7));
            // The number ends at the colon: "1409:rope" gives 1409 here and "rope" below. Without
            // a colon, find gives npos, adding 1 makes it 0, and recipe is the whole text, which
            // the deeds without a recipe don't use.
            const std::uint64_t id = std::stoull(what);
            const std::string recipe = what.substr(what.find(':') + 1);
            bool isDone = true;
            if (word[0] == 'w') isDone = player.Work(id);
            if (word[0] == 'h') isDone = player.Here().Collect(player.At(id));
            if (word[0] == 'r') isDone = player.Here().Read(player.At(id));
            if (word[0] == 'c') isDone = player.Here().Start(player.At(id), player.Recipe(recipe));
            if (word[0] == 't') isDone = player.Take(id, recipe);
            if (word[0] == 'd') player.Here().story.EndDialog(id);
            // Here the number is an amount of energy, not the id of a thing.
            if (word[0] == 'l') player.Pay({{ItemIds::ExpeditionEnergy, int(id)}});
            ASSERT_TRUE(isDone) << word << " in line " << lines + 1;
            player.Listen();
        }
        int amount = 0;
        while (words >> word >> amount)
            EXPECT_EQ(player.Count(ExpeditionStock::ItemOf(word)), amount) << word << " after line " << lines + 1;
    }
    EXPECT_TRUE(player.Here().IsFinished(*player.Here().map.Named(player.Here().map.End()).at(0)));
}

namespace {

/// Whoever taps anything, also what is of no use. What scripts tell he is told when it is time.
struct Wanderer {
    IslandPlayer& player;
    Random random;

    void Listen() {
        IslandStory& story = player.Here().story;
        // Asked after each tap; EndDialog ignores those that have been told, so nothing has to be
        // remembered here.
        for (const auto& [dialog, region] : {std::pair(3, "region_01"), {4, "region_1_2"}, {17, "region_2_3_1"}})
            if (player.Here().IsRegionOpen(region)) story.EndDialog(dialog);
        player.Listen();
    }
    /// False: there is nothing to do.
    bool Tap() {
        Island& island = player.Here();
        // Gathers whatever is possible now and then does one of them. Since only deeds that the
        // island itself offers and the wallet can pay for get in, the chosen one has to succeed,
        // which is expected below.
        std::vector<std::function<bool()>> deeds;
        for (const Thing& thing : island.map.Things()) {
            const Deed deed = island.DeedFor(thing);
            if ((deed == Deed::Work || deed == Deed::Upgrade) && player.wallet.CanAfford(island.PriceOf(thing)))
                deeds.push_back([&] { return island.Pay(thing) && island.Change(thing); });
            if (deed == Deed::Collect) deeds.push_back([&] { return island.Collect(thing); });
            if (deed == Deed::Read && !island.IsFinished(thing)) deeds.push_back([&] { return island.Read(thing); });
            if (deed != Deed::Craft) continue;
            // The index is copied into the deed, because the list of productions is gone by the
            // time the deed runs.
            for (const Production& made : island.Productions(thing))
                if (made.left <= TimeSpan()) deeds.push_back([&, i = made.index] { return island.Take(thing, i); });
            // The recipe pointer is copied too, as it changes with each turn of the loop. A recipe
            // that already has MostOfOneRecipe productions at this thing is not offered.
            for (const CraftData* recipe : island.Recipes(thing)) {
                const auto all = island.Productions(thing);
                if (player.wallet.CanAfford(island.PriceOf(*recipe)) &&
                    std::ranges::count(all, recipe, &Production::recipe) < Island::MostOfOneRecipe)
                    deeds.push_back([&, recipe] { return island.Start(thing, *recipe); });
            }
        }
        if (deeds.empty()) return false;
        EXPECT_TRUE(random.ElementOf(deeds)());
        Listen();
        return true;
    }
};

}

/// FUZZ=300 lets so many play.
TEST(Island, ComesToItsEndWhateverOneTaps) {
    const char* more = std::getenv("FUZZ");
    // The seed decides all choices of a play, so one that fails can be repeated by its number.
    // Without FUZZ only seed 1 plays.
    for (int seed = 1; seed <= (more ? std::atoi(more) : 1); ++seed) {
        TemporaryFolder folder;
        IslandPlayer player(folder / "");
        Wanderer wanderer{player, Random(seed)};
        wanderer.Listen();
        const Thing& end = *player.Here().map.Named(player.Here().map.End()).at(0);
        int levels = 0;
        // The 400 ends a play that gets nowhere. Only turns in which there was nothing to do count
        // towards it, not the taps.
        for (; !player.Here().IsFinished(end) && levels < 400; player.Pass(7)) {
            // Odd seeds change the multiplier before each tap, even ones leave it alone. A new
            // number is drawn at each comparison, so the loop ends when the draw and the current
            // multiplier meet.
            if (seed % 2)
                while (player.Here().Multiplier() != Island::Multipliers[wanderer.random.Int(0, 4)]) player.Here().NextMultiplier();
            if (wanderer.Tap()) continue;
            // With a high multiplier the player may be unable to pay for anything, so a second try
            // is made with it reset. Only if that fails too does he get 3 energy and a wait of
            // 1200, which lets productions finish.
            player.Here().ResetMultiplier();
            if (wanderer.Tap()) continue;
            player.Pay({{ItemIds::ExpeditionEnergy, 3}});
            player.Pass(1200);
            ++levels;
        }
        EXPECT_TRUE(player.Here().IsFinished(end)) << "seed " << seed;
        for (const auto& [letter, zone] : player.Here().map.Zones())
            EXPECT_EQ(player.Here().Status(letter), MapObjectStatusEnum::Open) << zone.name;
    }
}

TEST(Island, NamesWhatStandsInTheWay) {
    TemporaryFolder folder;
    IslandPlayer player(folder / "");
    Island& island = player.Here();
    int cleared = 0;
    for (const Thing& thing : island.map.Things())
        for (; island.DeedFor(thing) == Deed::NoWay; ++cleared) {
            const Thing* first = island.InTheWay(thing);
            ASSERT_TRUE(first) << thing.key;
            const Deed deed = island.DeedFor(*first);
            ASSERT_TRUE(deed == Deed::Work || deed == Deed::Upgrade) << first->key << " on the way to " << thing.key;
            island.SetLook(*first, first->Steps());
        }
    // Without a single blocked thing the loops would check nothing and the test would still pass.
    EXPECT_GT(cleared, 0);
}

TEST(Island, KeepsWhatWasPaidForWorkThatWasNotDone) {
    TemporaryFolder folder;
    const std::uint64_t first = 2006, second = 2005;   // bushes
    {
        IslandPlayer player(folder / "");
        ASSERT_TRUE(player.Main().TheIsland());
        EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), 25);
        EXPECT_FALSE(player.Here().Pay(player.At(1706))) << "the fire is under clouds";
        while (player.Here().Multiplier() != 5) player.Here().NextMultiplier();
        // At multiplier 5 each of the two payments takes 5 energy, 25 - 5 - 5 = 15. The refused
        // one above has taken nothing.
        EXPECT_TRUE(player.Here().Pay(player.At(first)));
        EXPECT_TRUE(player.Here().Pay(player.At(second)));
        EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), 15);
        EXPECT_FALSE(player.Here().Change(player.At(2104))) << "nobody has paid";
        player.Play(1.5);
    }
    // The first player is gone, and this one knows only what is in the folder: both bushes are
    // paid for, neither is done.
    IslandPlayer player(folder / "");
    EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), 15);
    player.Here().CallOff(player.At(second));
    // Calling off again must not give anything back a second time: 15 + 5 = 20, not 25.
    player.Here().CallOff(player.At(second));
    EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), 20);
    // The first bush is still paid for, so its price is empty and working on it leaves the 20
    // energy as they are.
    EXPECT_TRUE(player.Here().PriceOf(player.At(first)).IsEmpty());
    EXPECT_TRUE(player.Work(first));
    EXPECT_FALSE(player.Work(first));
    EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), 20) << "paid before";
    EXPECT_EQ(player.Count("grass"), 10);
    EXPECT_TRUE(player.Here().IsRegionOpen("region_01"));
    EXPECT_EQ(player.Here().WhereIs("passion_fruit"), nullptr) << "under clouds";
    player.Here().story.EndDialog(3);
    const StoryProgress stones = player.Here().story.Quests().at(0).counters.at(0);
    EXPECT_EQ(player.Here().WhereIs(*stones.trigger)->key, "stone_small");
    player.Here().SetLook(player.At(first), 0);   // by a story
    // A second island on the same save, with the bush standing again. The region has to stay open
    // because it was opened once, not because the bush is gone.
    Island atNextVisit(player.Main(), player.Here().data);
    atNextVisit.Follow();
    EXPECT_TRUE(atNextVisit.IsRegionOpen("region_01")) << "clouds don't come back";
    EXPECT_FALSE(player.Here().IsRegionOpen("region_1_2"));
}

TEST(Island, CountsNothingTwiceThatWasGivenBack) {
    TemporaryFolder folder;
    IslandPlayer player(folder / "");
    player.Work(2006);
    player.Here().SetLook(player.At(1409), 1);   // the workbench
    player.Here().SetLook(player.At(1607), 1);   // and what leads there
    player.Here().SetLook(player.At(1608), 1);
    player.Here().SetLook(player.At(1609), 1);
    const Thing& workbench = player.At(1409);
    ASSERT_EQ(player.Here().DeedFor(workbench), Deed::Craft);
    player.Pay({{"grass", 30}});
    const CraftData& rope = player.Recipe("rope");
    // Everything that quests and tasks have counted, as text, so that a change in any counter is
    // noticed.
    const auto total = [&] { return player.Main().Current().quests->ToJson() + player.Main().Current().eventQuest->ToJson(); };
    // This one stays at index 0, so the one started and cancelled in the loop is at index 1 each
    // time. Its grass comes back, but must not count as newly found.
    ASSERT_TRUE(player.Here().Start(workbench, rope));
    const std::string before = total();
    const int grass = player.Count("grass");
    for (int i = 0; i < 10; ++i) {
        ASSERT_TRUE(player.Here().Start(workbench, rope));
        EXPECT_LT(player.Count("grass"), grass);
        ASSERT_TRUE(player.Here().CancelProduction(workbench, 1));
    }
    EXPECT_EQ(player.Count("grass"), grass);
    EXPECT_EQ(total(), before);

    EXPECT_TRUE(player.Here().Take(workbench, 0)) << "the first one takes no time";
    for (int i = 0; i < 2; ++i) ASSERT_TRUE(player.Here().Start(workbench, rope));
    // Long enough for one rope but not for two, as they are made one after the other. Once the
    // first is taken, the second moves up to index 0 with time left.
    player.Pass(rope.CraftTimer + 1);
    EXPECT_FALSE(player.Here().Take(workbench, 1)) << "it waits for the first";
    EXPECT_TRUE(player.Here().Take(workbench, 0));
    EXPECT_GT(player.Here().Productions(workbench).at(0).left, TimeSpan());
    // Makes sure that there is energy for Hurry to spend, so that crystals aren't touched.
    player.Pay({{ItemIds::ExpeditionEnergy, 1}});
    const int energy = player.Count(ItemIds::ExpeditionEnergy), crystals = player.Count(ItemIds::Crystals);
    EXPECT_TRUE(player.Here().Hurry(workbench, 0));
    EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), energy - 1);
    EXPECT_EQ(player.Count(ItemIds::Crystals), crystals) << "those are for what brings energy";
    EXPECT_TRUE(player.Here().Take(workbench, 0));
}

TEST(Island, LetsNobodyWaitLongerBecauseTheClockWasAhead) {
    TemporaryFolder folder;
    IslandPlayer player(folder / "");
    Island& island = player.Here();
    for (const std::uint64_t thing : {2006, 1607, 1608, 1609, 1409}) island.SetLook(player.At(thing), 1);
    const Thing& workbench = player.At(1409);
    const CraftData& rope = player.Recipe("rope");
    player.Pay({{"grass", 30}});
    for (int i = 0; i < 3; ++i) ASSERT_TRUE(island.Start(workbench, rope));
    player.Pass(rope.CraftTimer);
    // Lets the game run while the clock is ahead, before it is set back by a million.
    player.Play(1.1);
    player.Pass(-1e6);
    EXPECT_TRUE(island.Take(workbench, 0)) << "it was done";
    // After the jump back, each remaining rope may take one CraftTimer at most, and not the
    // million on top.
    for (int i = 0; i < 2; ++i) {
        player.Pass(rope.CraftTimer);
        EXPECT_TRUE(island.Take(workbench, 0));
    }
}

TEST(Island, HasWhatCanBeMadeOnlyOnceWhenItIsCollected) {
    TemporaryFolder folder;
    IslandPlayer player(folder / "");
    Island& island = player.Here();
    for (const std::uint64_t bush : {2006, 1607, 1608, 1609}) island.SetLook(player.At(bush), 1);
    const Thing& workbench = player.At(1409);
    island.SetLook(workbench, 1);
    const IslandQuest& before = *std::ranges::find(island.data.expeditionQuestDates, 16, &IslandQuest::Id);
    // DebugComplete does nothing for a quest that isn't running, so it has to begin first. With 16
    // completed, 17 can begin, the one that the kit is for.
    island.story.DebugBegin(before);
    island.story.DebugComplete(before);
    const CraftData& kit = player.Recipe("firstaidkit");
    player.Pay(island.PriceOf(kit));
    ASSERT_TRUE(island.Start(workbench, kit));
    // Neither starting the kit nor its lying ready may complete the quest, only taking it. Until
    // then WhereIs has to point to the workbench, and afterwards to nothing.
    EXPECT_FALSE(island.story.IsQuestCompleted(17)) << "it is still being made";
    EXPECT_EQ(island.WhereIs("firstaidkit"), &workbench);
    player.Pass(kit.CraftTimer);
    EXPECT_EQ(island.WhereIs("firstaidkit"), &workbench) << "it lies ready";
    ASSERT_TRUE(island.Take(workbench, 0));
    EXPECT_TRUE(island.story.IsQuestCompleted(17));
    EXPECT_EQ(island.WhereIs("firstaidkit"), nullptr);
}

}
