#pragma once
#include "core/Lent.h"
#include "core/kinds/ObjectiveType.h"
#include "engine/object/Object.h"

namespace velmora {

class ILevelObjective;
class IOrder;
class CashData;
class LevelId;
class OrderReward;
struct LevelInfo;

struct Level_Prepare { bool IsRetryLevel = false; };   // started again without passing through the lobby
struct Level_Started {
    Lent<velmora::LevelInfo> LevelInfo;
    Lent<velmora::LevelId> LevelId;
};
struct Level_End {
    bool Win = false;
    bool Forced = false;   // the player left
    Lent<velmora::LevelInfo> LevelInfo;
    Lent<CashData> WinReward;   // only on a win
    int FailCount = 0;                   // losses at this location since its last win, without this one
    int SuiteCleanCount = 0;
    bool IsOnLastLocation = false;   // before the result moves the progress on
    bool EarlyLevelCompletion = false;
};
struct Level_Complete {};   // it was won; the progress has it already
struct Level_Inited {};
struct Level_Out {};
struct Level_Reset {};
struct HotelInitialized {};
struct Game_MainMenuControllerEnabled {};
struct Game_Paused { bool isPaused = false; };

struct Objective_Update { ObjectiveType Type{}; };   // None: any of them
struct Objective_Failed { ObjectiveType Type{}; };
struct Objective_CountChanged {
    ObjectiveType Type{};
    int OldCount = 0, NewCount = 0;
};
struct Objective_OrderExpired { Ref<IOrder> Order; };
struct Objective_GuestArrived {};
struct Objective_GuestServed {};
struct Objective_TimeTick {};
struct Objective_TimeForceReset {};
struct ObjectivesRewardController_OrderReward_Recieved {
    Lent<OrderReward> Reward, TotalReward;
    Lent<velmora::LevelInfo> LevelInfo;
    bool IsExtraBonus = false;   // of an early victory
};

struct Game_SecondChanceUsed {
    int FailNum = 0;   // 1 for the first in this level
    Ref<ILevelObjective> StoppingObjective;
};
struct Game_SecondChanceRejected {};
struct DontGiveUpWindow_LoseConfirmedEvent {};

// Points are whole numbers; milestone -1 lies below the first threshold.
struct ComboMeter_PointsChanged { float Previous = 0, Current = 0; };
struct ComboMeter_MilestoneChanged { int Previous = -1, Current = -1; };
struct ComboMeter_RewardEarned { Lent<velmora::CashData> CashData; };
struct ComboMeter_Changed {};

}
