#pragma once
#include "level/goals/Objectives.h"

namespace velmora {

class HotelLocationInfosFacade;
class ProgressControllerFacade;
class Ticker;

/// What the level that comes next, or is being played, wants from the player.
class ObjectivesController : public Object {
public:
    ObjectivesController();

    IScoreObjective ScoreObjective;
    INoTrashObjective NoTrash;
    INoBanished NoBanished;
    INoExpiredObjective NoExpired;
    IGuestObjective GuestsObjective{ScoreObjective};
    ITimeObjective TimeObjective{ScoreObjective};
    const std::vector<ILevelObjective*> Objectives{&ScoreObjective, &NoTrash, &NoBanished, &NoExpired, &GuestsObjective, &TimeObjective};

    /// For the level that the player has reached. With `force` also without what he wanted besides.
    void Reload(bool force = false);

    /// What the won level earned, by its objectives.
    const OrderedMap<ObjectiveType, int>& GetEarnedCoins();
    static int GetLevelWinTotalCoins(const OrderedMap<ObjectiveType, int>& earned, bool isHard);

private:
    void Tick();

    OrderedMap<ObjectiveType, int> EarnedCoinsOnLevel;
    ProgressControllerFacade& progress = Inject();
    Lazy<HotelLocationInfosFacade> locations = Inject();
    Ticker& ticker = Inject();
};

}
