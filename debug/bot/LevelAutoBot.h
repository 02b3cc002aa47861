#pragma once
#include "core/SceneSingleton.h"
#include "debug/bot/BotHint.h"
#include "level/people/Servant.h"
#include <vector>

namespace velmora {

class Guest;
class HotelConfig;
class Interactable;
class ObjectivesController;
class Suite;

/// Plays a level as somebody who knows how: looks again and again at what the guests want, and taps what leads there. He sees what a
/// player sees, and does nothing that a player couldn't.
class LevelAutoBot : public Object {
public:
    float ReactionSpeed = 0;   // seconds that he thinks before each tap

    ~LevelAutoBot() override;
    void Update();
    /// The level begins, or goes on: he looks around first.
    void Reset();
    /// The most urgent thing that can be done now. False when there is none.
    bool TapSomething();
    /// Those of the hotel. The next level makes them anew.
    void DestroyHints();

private:
    bool TakeHints(ExecOrder when);
    bool ChooseRoom();
    bool BanishGhost();
    bool ServeOrders();
    bool BringLuggage();
    bool CleanRoom();

    /// Does what this station needs first, or taps it.
    bool Work(Interactable& station);
    bool Fetch(const ItemType& wanted, Servant& servant, std::vector<Interactable*>& asked);
    bool FreeAHand(Servant& servant);
    bool CookWhatIsLeft();
    bool Tap(const Ref<Node>& thing);

    double nextTime = 0;   // of the level
    SceneSingleton<HotelConfig> hotel;
    Ref<Node> hintsRoot;   // in that hotel
    Lazy<ObjectivesController> objectives = Inject();
    Lazy<Scenes> scenes = Inject();
};

}
