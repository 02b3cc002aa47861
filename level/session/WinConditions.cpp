#include "core/events/HotelPlayEvents.h"
#include "core/events/LevelEvents.h"
#include "level/stations/Suite.h"
#include "state/conditions/ConditionBase.h"
#include "state/progress/SuperHardLevelController.h"
#include <algorithm>

namespace velmora {

namespace {

bool IsAllClean() { return std::ranges::all_of(Suite::EnabledSuites(), &Suite::IsClean); }

/// Levels that were won, and without a flaw where the kind knows one. What breaks a streak begins it anew.
class WinLevelsConditionBase : public AccumulatingConditionBase {
public:
    explicit WinLevelsConditionBase(bool isStreak = false) : isStreak(isStreak) {
        Listen<Level_Prepare, &WinLevelsConditionBase::OnPrepare>();
        Listen<&WinLevelsConditionBase::OnLevelEnd>();
    }

protected:
    void Fail() {
        if (std::exchange(failed, true) || !isStreak) return;
        ClearProgress();
    }
    virtual bool IsFlawless() { return true; }

private:
    void OnPrepare() { failed = false; }
    void OnLevelEnd(const Level_End& e) {
        if (!e.Win || !IsFlawless()) Fail();
        if (!failed) RecordAmount(1);
    }

    const bool isStreak;
    bool failed = false;   // this level does not count
};

template <bool inRow> struct WinLevels : WinLevelsConditionBase {
    WinLevels() : WinLevelsConditionBase(inRow) {}
};
template <bool inRow> struct WinWithoutLosingGuests : WinLevels<inRow> {
    WinWithoutLosingGuests() { this->template Listen<Game_GuestBanished, &WinWithoutLosingGuests::Fail>(); }
};
template <bool inRow> struct WinWithCleanRooms : WinLevels<inRow> {
    bool IsFlawless() override { return IsAllClean(); }
};
struct WinWithoutItemDrop : WinLevels<false> {
    WinWithoutItemDrop() { Listen<Game_DropItem, &WinWithoutItemDrop::Fail>(); }
};

/// Only the super-hard ones count.
class WinSuperHardLevelCondition : public AccumulatingConditionBase {
public:
    WinSuperHardLevelCondition() { Listen<&WinSuperHardLevelCondition::OnLevelEnd>(); }

private:
    void OnLevelEnd(const Level_End& e) {
        if (e.Win && superHardLevelController.IsSuperHardLevelInfo(&*e.LevelInfo)) RecordAmount(1);
    }
    SuperHardLevelController& superHardLevelController = Inject();
};

const ConditionKind superHard("LevelEvent_WinSuperHardLevel", &ConditionKind::Make<WinSuperHardLevelCondition>);
const ConditionKind wins("LevelEvent_WinLevels", &ConditionKind::Make<WinLevels<false>>);
const ConditionKind winsInRow("LevelEvent_WinLevelsInRow", &ConditionKind::Make<WinLevels<true>>);
const ConditionKind keptGuests("LevelEvent_WinLeveWithoutLosingGuests", &ConditionKind::Make<WinWithoutLosingGuests<false>>);
const ConditionKind keptGuestsInRow("LevelEvent_WinLevelsInRowWithoutLosingGuests", &ConditionKind::Make<WinWithoutLosingGuests<true>>);
const ConditionKind clean("LevelEvent_WinWithCleanRooms", &ConditionKind::Make<WinWithCleanRooms<false>>);
const ConditionKind cleanInRow("LevelEvent_WinCleanRoomsStreak", &ConditionKind::Make<WinWithCleanRooms<true>>);
const ConditionKind noDrop("LevelEvent_WinWithoutItemDrop", &ConditionKind::Make<WinWithoutItemDrop>);

class UsedSecondChangeCondition : public AccumulatingConditionBase {
public:
    UsedSecondChangeCondition() { Listen<Game_SecondChanceUsed, &UsedSecondChangeCondition::OnUsed>(); }

private:
    void OnUsed() { RecordAmount(1); }
};
const ConditionKind secondChance("Hotel_UsedSecondChange", &ConditionKind::Make<UsedSecondChangeCondition>);

}

}
