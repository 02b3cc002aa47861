#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class CashData;
class ExpeditionBattlePassModel;
class GuestBoosterController;
class PassRoadView;

/// Points at the first present of a logbook that brings one of the guests whom one can call.
class GuestBoosterExpeditionTutorial : public Object {
public:
    Task<> Play(const ExpeditionBattlePassModel& logbook, Ref<PassRoadView> road);

private:
    bool BringsGuest(const CashData& reward) const;

    GuestBoosterController& guests = Inject();
};

}
