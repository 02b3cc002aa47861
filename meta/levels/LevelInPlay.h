#pragma once
#include "core/kinds/ObjectiveType.h"
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/record/OrderedMap.h"

namespace velmora {

class ProgressControllerFacade;
class ProgressStrategy;
class SuperHardLevelController;
struct Level_End;
struct Level_Started;
struct ObjectivesRewardController_OrderReward_Recieved;

/// Whose levels a feature counts. A house that stands only as long as an event is in none of these.
enum class Hotels {
    Core,                   // the main line
    NewestOfCore,           // the last one that is open there
    NewestOfItsLine,        // that one, and each special hotel: none of those comes after another
    NewestAndNotRenovated   // the same, without old hotels that are only rebuilt
};

/// The level that is played: does it count, and what has it brought? It answers until the next one is prepared, so that windows and the
/// lobby can still ask.
///
/// Whoever has it as a member hears of a level after it: what it says in Level_Started and Level_End is true.
class LevelInPlay : public Object {
public:
    LevelInPlay();

    bool IsPlaying() const { return isPlaying; }
    /// Whatever opens meanwhile: what a level was at its start, it remains.
    bool IsIn(Hotels which) const;
    /// Of hotels; those of an event have one of their own.
    const std::string& Line() const { return line; }
    /// The next one, here where the player is.
    bool IsNextIn(Hotels which) const;
    bool IsSuperHard() const { return isSuperHard; }
    /// Smiles, likes or keys; twice as many in a super-hard one.
    int Earned(ObjectiveType type) const;
    /// Whether it was won. One that never came to its end was lost.
    CallbackList<bool> OnEnd;

private:
    void Note();
    void OnLevelStarted();
    void OnOrderReward(const ObjectivesRewardController_OrderReward_Recieved& order);
    void OnLevelEnd(const Level_End& level);
    void End(bool isWon);
    void Forget() { isPlaying = false; }

    std::string line;
    bool isNewest = false, isSuperHard = false, isPlaying = false;
    OrderedMap<ObjectiveType, int> earned;
    ProgressControllerFacade& progress = Inject();
    SuperHardLevelController& superHard = Inject();
};

}
