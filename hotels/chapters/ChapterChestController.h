#pragma once
#include "core/StateController.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

class HotelLocationInfosFacade;
class HotelTourFacade;
class ProgressControllerFacade;
class WalletController;
struct Level_End;

/// Chests stand along the levels of a chapter. The win that reaches one pays what is in it.
class ChapterChestController : public StateControllerBase {
public:
    ChapterChestController();

    /// A win leads to the number of levels won in its chapter, at which a chest may stand.
    int WonLevels(LevelId won) const;
    /// Nothing where no chest stands, as in a hotel that has a tour.
    CashData RewardAt(LevelId level, int wonLevels) const;

private:
    void OnLevelEnd(const Level_End& event);

    ProgressControllerFacade& progress = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    HotelTourFacade& tours = Inject();
    WalletController& wallet = Inject();
};

}
