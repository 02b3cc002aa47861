/*
 * Tests buying on an expedition with a player whose state lies in a temporary folder. The first
 * test buys grass with crystals and starts two ropes, dropping the IslandPlayer after each step
 * and opening a new one on the same folder, so that only what was saved carries over. The second
 * stays with one player, spends his crystals on energy until they run short, then fires film
 * events and compares the energy before and after.
 */
#include "core/EventManager.h"
#include "core/events/PurchaseEvents.h"
#include "expedition/ExpeditionAds.h"
#include "expedition/ExpeditionShop.h"
#include "expedition/TestIsland.h"

namespace velmora {

/// Clears what is in the way and puts up the workbench.
static const Thing& BuildWorkbench(IslandPlayer& player) {
    const Thing& bench = *player.Here().map.Named("workbench")[0];
    // SetLook doesn't ask whether a zone is open, so the bushes of the whole map go at once. It
    // ends in Island::Follow, which opens the zones that the finished things unlock.
    for (const Thing& thing : player.Here().map.Things())
        if (thing.kind->is == ThingType::bush) player.Here().SetLook(thing, thing.Steps());
    for (const char* built : {"campfire", "workbench"})
        player.Here().SetLook(*player.Here().map.Named(built)[0], player.Here().map.Named(built)[0]->Steps());
    return bench;
}

TEST(ExpeditionShop, KeepsWhatWasBoughtAndBegunWhenTheGameIsKilled) {
    TemporaryFolder folder;
    {
        IslandPlayer player(folder / "");
        BuildWorkbench(player);
        player.Pay({{ItemIds::Crystals, 50}});
        ASSERT_TRUE(player.game.Get<ExpeditionStock>().Buy({{"grass", 10}}));
        player.Play(1.5);
    }
    {
        IslandPlayer player(folder / "");
        const Thing& bench = *player.Here().map.Named("workbench")[0];
        EXPECT_EQ(player.Count("grass"), 10);
        // The two starts use up the 10 grass, 5 for each rope; the second is accepted right after
        // the first.
        EXPECT_TRUE(player.Here().Start(bench, player.Recipe("rope")));
        EXPECT_TRUE(player.Here().Start(bench, player.Recipe("rope")));
        EXPECT_EQ(player.Count("grass"), 0);
        player.Play(1.5);
    }
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromHours(1));
    IslandPlayer player(folder / "");
    const Thing& bench = *player.Here().map.Named("workbench")[0];
    // The bound of 5 ends the loop should Take go on succeeding.
    int ropes = 0;
    while (player.Take(bench.id, "rope") && ropes < 5) ++ropes;
    EXPECT_EQ(ropes, 2);
    EXPECT_EQ(player.Count("rope"), 2);
}

TEST(ExpeditionShop, SellsEnergyAndPaysForFilms) {
    TemporaryFolder folder;
    IslandPlayer player(folder / "");
    ExpeditionShop& shop = player.game.Get<ExpeditionShop>();
    player.wallet.Debit({{ItemIds::Crystals, player.Count(ItemIds::Crystals)}}, {"test"});
    const int begin = player.Count(ItemIds::ExpeditionEnergy);
    EXPECT_FALSE(shop.Buy("small"));
    // 12 crystals are too few for the large one but pay for the small one at 10; the 2 left don't
    // pay for another.
    player.Pay({{ItemIds::Crystals, 12}});
    EXPECT_FALSE(shop.Buy("large"));
    EXPECT_TRUE(shop.Buy("small"));
    EXPECT_FALSE(shop.Buy("small"));
    EXPECT_EQ(player.Count(ItemIds::Crystals), 2);
    EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), begin + 25);

    const struct {
        AdTypes film;
        int energy;
    } cases[] = {{AdTypes::ExpClock, 10}, {AdTypes::ExpShopOffer, 10}, {AdTypes::ExpGiftbox, 5}, {AdTypes::Televisor, 0}};
    for (const auto& each : cases) {
        const int before = player.Count(ItemIds::ExpeditionEnergy);
        EventManager::Fire(Ads_RewardedEvent{each.film});   // also when nobody has asked for it here
        EXPECT_EQ(player.Count(ItemIds::ExpeditionEnergy), before + each.energy) << ToText(each.film);
    }
}

}
