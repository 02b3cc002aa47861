#pragma once
#include "debug/bot/Errand.h"
#include "engine/object/Inject.h"
#include <set>
#include <string>

namespace velmora {

class BotJournal;
class ExpeditionCraftWindow;
class ExpeditionReturnHotelCommand;
class Expeditions;
class Island;
class IslandScene;
class IslandStage;
class Scenes;
class WalletController;
class WindowController;
struct CraftData;
struct Thing;

/// Goes to the island when he has energy, and in turn to the short one. He collects, builds, follows the quests, makes what is lacking,
/// clears bushes, and goes home.
class IslandAutoBot : public Object {
public:
    explicit IslandAutoBot(BotJournal& journal) : journal(journal) {}

    bool IsThere() const;
    /// Once after some levels, when it is worth the way.
    bool WantsToGo(int levels);
    bool GoThere(int levels);
    /// One step, while no window is open.
    void Play();
    /// One of the island's windows, or of the map on the way.
    bool Answer(WindowController& window);

private:
    bool Press(IslandScene& scene, const Thing& thing);
    bool Move(IslandScene& scene);
    bool TakeMade(IslandScene& scene, Island& island);
    bool FollowQuests(IslandScene& scene, Island& island);
    bool Build(IslandScene& scene, Island& island);
    bool Make(IslandScene& scene, Island& island);
    bool Clear(IslandScene& scene, Island& island);
    bool AnswerMap();
    bool Make(ExpeditionCraftWindow& station);
    void Leave();

    BotJournal& journal;
    Errand visit{3};
    double lookedAt = -1000, leavesAt = 0, mustLeaveAt = 0, soughtAt = 0;   // real
    bool seeksIsland = false, wasOnShort = false;
    std::uint64_t sought = 0;         // the thing that he looked for last
    std::set<std::uint64_t> hidden;   // those that he can't reach on this visit
    std::string wanted;               // the recipe that he makes next
    std::set<std::string> lacking;    // for what he could build
    Lazy<ExpeditionReturnHotelCommand> way = Inject();
    Lazy<Expeditions> expeditions = Inject();
    Lazy<IslandStage> stage = Inject();
    Lazy<Scenes> scenes = Inject();
    Lazy<WalletController> wallet = Inject();
};

}
