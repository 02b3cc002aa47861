/*
 * Plays a visit to an expedition island by tapping, one step per call, from the lobby to the way
 * home. GoThere picks the island and Answer gets him through the map; on the island Play calls
 * Move, which tries the kinds of work in a fixed order, and Press does the tapping for things on
 * the ground. Build and FollowQuests note in lacking what is missing, and Make and Clear work from
 * that list. A recipe chosen on the island waits in wanted until the craft window is open.
 */
#include "debug/bot/IslandAutoBot.h"
#include "debug/bot/BotJournal.h"
#include "debug/bot/HomeAutoBot.h"
#include "engine/Format.h"
#include "engine/time/Clock.h"
#include "engine/ui/Pointer.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/Island.h"
#include "expedition/lobby/ExpeditionLobbyButton.h"
#include "expedition/lobby/ExpeditionReturnHotelCommand.h"
#include "expedition/map/ExpeditionMapFacade.h"
#include "expedition/map/ExpeditionMapWindow.h"
#include "expedition/scene/IslandScene.h"
#include "expedition/windows/ExpeditionCraftWindow.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

class ExpeditionUpgradeWindow;

static constexpr int energyForTheWay = 15;
static constexpr double idleOnIsland = 6, longestVisit = 240, longestSearch = 3;   // real seconds

bool IslandAutoBot::IsThere() const { return bool(stage->Scene()); }

bool IslandAutoBot::WantsToGo(int levels) {
    return visit.IsDue(levels) && (expeditions->main.TheIsland() || expeditions->temporary.TheIsland()) &&
           wallet->GetItemCount(ItemIds::ExpeditionEnergy) >= energyForTheWay;
}

bool IslandAutoBot::GoThere(int levels) {
    if (!WantsToGo(levels)) return false;
    const Ref<TemporaryExpeditionLobbyWidget> shortWay = scenes->Stage().Find<TemporaryExpeditionLobbyWidget>(false);
    // With both islands open he takes turns: after the short one wasOnShort sends him to the main
    // one, which clears it again. A failed tap leaves the flag false, so the short way is tried
    // again next time.
    if (expeditions->temporary.TheIsland() && shortWay && (!wasOnShort || !expeditions->main.TheIsland())) {
        const bool hasGone = TapButton(scenes->Stage(), *shortWay);
        wasOnShort = hasGone;
        return visit.Try(levels, hasGone);
    }
    seeksIsland = TapWaypoint(*scenes, "ExpeditionLobbyButton");
    if (seeksIsland) wasOnShort = false;
    return visit.Try(levels, seeksIsland);
}

/// He goes when nothing was left to do for some time, or it gets late.
void IslandAutoBot::Play() {
    const Ref<IslandScene> scene = stage->Scene();
    const double now = Clock::RealNow();
    // A gap of more than 60 seconds marks a new visit; shorter ones, as when a window was open,
    // keep the old deadlines. Arriving at 1000 he must leave after 1240, and what was out of reach
    // gets another chance.
    if (now > std::exchange(lookedAt, now) + 60) {
        mustLeaveAt = now + longestVisit;
        leavesAt = now + idleOnIsland;
        hidden.clear();
        journal.Send("IslandVisited", expeditions->InPlay().EventId());
    }
    if (now > mustLeaveAt) return Leave();
    if (scene->IsBusy() || Move(*scene)) leavesAt = now + idleOnIsland;
    else if (now > leavesAt) Leave();
}

/// Before the story has brought out the way home there is no button for it.
void IslandAutoBot::Leave() {
    if (!TapWaypoint(*scenes, "ExitButton")) way->GoHome();
}

/// With his finger, once he sees it. False when something covers it.
bool IslandAutoBot::Press(IslandScene& scene, const Thing& thing) {
    if (hidden.contains(thing.id)) return false;
    const Ref<Node> there = scene.NodeOf(thing);
    if (there && TapNode(scenes->Stage(), *there)) return sought = 0, true;
    // True means tapped, or still looking: sought is 0 after a tap and holds the id while he
    // looks. If a look at thing 7 starts at 50 and it still can't be tapped at 53.5, it is hidden
    // and the answer is false, so that other work gets its turn.
    if (std::exchange(sought, thing.id) != thing.id) {
        scene.LookAt(thing, 0);
        soughtAt = Clock::RealNow();
    } else if (Clock::RealNow() > soughtAt + longestSearch) hidden.insert(thing.id);
    return !hidden.contains(thing.id);
}

bool IslandAutoBot::Move(IslandScene& scene) {
    Island& island = scene.TheIsland();
    if (TapByName(scenes->Stage(), "collectButton")) return true;
    for (const Thing& thing : island.map.Things())
        if (island.DeedFor(thing) == Deed::Collect && Press(scene, thing)) return true;
    // The order matters: Build empties lacking and fills it, FollowQuests adds to it, and Make and
    // Clear are reached once both have gone through their whole lists without a step.
    return TakeMade(scene, island) || Build(scene, island) || FollowQuests(scene, island) || Make(scene, island) || Clear(scene, island);
}

/// Also where its button is off the screen.
bool IslandAutoBot::TakeMade(IslandScene& scene, Island& island) {
    const auto isReady = [](const Production& made) { return made.left <= TimeSpan(); };
    for (const Thing& thing : island.map.Things())
        if (island.DeedFor(thing) == Deed::Craft && std::ranges::any_of(island.Productions(thing), isReady) && Press(scene, thing))
            return true;
    return false;
}

/// Where the quests' own buttons lead him. What they ask for is lacking.
bool IslandAutoBot::FollowQuests(IslandScene& scene, Island& island) {
    for (const IslandStory::Running& running : island.story.Quests())
        for (const StoryProgress& counter : running.counters) {
            const Thing* thing = counter.isFull ? nullptr : island.WhereIs(*counter.trigger);
            if (!thing) continue;
            const Deed deed = island.DeedFor(*thing);
            const bool isDue = deed == Deed::Read || (deed == Deed::Work && wallet->CanAfford(island.PriceOf(*thing)));
            if (isDue && Press(scene, *thing)) return true;
            if (const std::string& id = counter.trigger->Values.LocationResource.id; !id.empty())
                lacking.insert(ExpeditionStock::ItemOf(id));
        }
    return false;
}

bool IslandAutoBot::Build(IslandScene& scene, Island& island) {
    lacking.clear();
    for (const Thing& thing : island.map.Things()) {
        const Deed deed = island.DeedFor(thing);
        if (thing.kind->is == ThingType::bush || (deed != Deed::Upgrade && deed != Deed::Work)) continue;
        const CashData price = island.PriceOf(thing);
        if (wallet->CanAfford(price)) {
            if (!Press(scene, thing)) continue;
            if (sought == thing.id) return true;                              // he only looks there yet
            if (deed == Deed::Work && !scene.IsBusy()) Press(scene, thing);   // the first tap has only shown the price
            journal.Send("IslandThing", thing.key);
            return true;
        }
        // If it costs 5 of an item and he has 3, the item is noted; how many are missing is not
        // kept.
        for (const auto& [item, count] : price.Items())
            if (wallet->GetItemCount(item) < count) lacking.insert(item);
    }
    return false;
}

/// What he could build with, or what that is made of.
bool IslandAutoBot::Make(IslandScene& scene, Island& island) {
    // An ingredient that is short joins lacking, so a later pass can find the recipe for it. If a
    // bridge lacks A, A is made of B and B of C, the third pass at the latest can reach the recipe
    // for C.
    for (int depth = 0; depth < 3; ++depth)
        for (const Thing& station : island.map.Things()) {
            if (island.DeedFor(station) != Deed::Craft) continue;
            const std::vector<Production> made = island.Productions(station);
            for (const CraftData* recipe : island.Recipes(station)) {
                const CashData result = island.RewardOf(*recipe), price = island.PriceOf(*recipe);
                const bool helps = std::ranges::any_of(result.Items(), [this](const auto& each) { return lacking.contains(each.key); });
                // The same recipe may run a limited number of times at one station; a full one is
                // passed over, so another station can take it.
                const bool isBusy = std::ranges::count(made, recipe, &Production::recipe) >= Island::MostOfOneRecipe;
                if (!helps || isBusy || !island.IsUnlocked(*recipe)) continue;
                if (wallet->CanAfford(price)) {
                    wanted = recipe->CraftId;
                    if (Press(scene, station)) return true;
                    continue;
                }
                for (const auto& [item, count] : price.Items())
                    if (wallet->GetItemCount(item) < count) lacking.insert(item);
            }
        }
    return false;
}

/// First what brings something that is lacking.
bool IslandAutoBot::Clear(IslandScene& scene, Island& island) {
    const auto canBeCleared = [&](const Thing& thing) {
        return thing.kind->is == ThingType::bush && island.DeedFor(thing) == Deed::Work && wallet->CanAfford(island.PriceOf(thing));
    };
    const Thing* chosen = nullptr;
    // The place that WhereIs gives for an item serves only if it is a bush he can pay for now.
    // Otherwise the first such bush on the map is taken, even when nothing is lacking.
    for (const std::string& resource : lacking)
        if (const Thing* thing = island.WhereIs(resource); !chosen && thing && canBeCleared(*thing)) chosen = thing;
    for (const Thing& thing : island.map.Things())
        if (!chosen && canBeCleared(thing)) chosen = &thing;
    if (!chosen) return false;
    return Press(scene, *chosen);
}

// Windows

bool IslandAutoBot::Answer(WindowController& window) {
    if (auto* map = dynamic_cast<ExpeditionMapWindow*>(&window)) return map->AnimationInProgress() || AnswerMap();
    if (auto* station = dynamic_cast<ExpeditionCraftWindow*>(&window)) return Make(*station);
    return window.Is<ExpeditionUpgradeWindow>() && TapWaypoint(*scenes, "ExpeditionPayButton");
}

/// To the next island, when he may; else to the one where he is.
bool IslandAutoBot::AnswerMap() {
    const ExpeditionMapFacade& map = Inject();
    // Good for one use: a map he did not open through the lobby, or a second call, gets false.
    if (!std::exchange(seeksIsland, false)) return false;
    return (map.IsNextLocationReady() && TapByName(scenes->Stage(), map.NextEventId())) ||
           TapByName(scenes->Stage(), expeditions->main.EventId());
}

bool IslandAutoBot::Make(ExpeditionCraftWindow& station) {
    if (TapByName(scenes->Stage(), "collectButton")) return true;
    // Emptied at once, so a recipe that can't be selected isn't tried over and over. After one
    // craft, with nothing to collect, the next call finds it empty and returns false, which lets
    // the caller close the window.
    const std::string recipe = std::exchange(wanted, "");
    if (recipe.empty() || !station.TrySelectRecipeCardView(recipe)) return false;
    journal.Send("IslandCraft", recipe);
    return TapWaypoint(*scenes, "ExpeditionCraftButton");
}

}
