#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class ExpeditionBattlePassModel;
class GuestBoosterController;
class PassRoadView;

/// Points at the first present of a logbook that brings closer one of the guests whom one can call.
class GuestBoosterExpeditionTutorial : public Object {
public:
    Task<> Play(const ExpeditionBattlePassModel& logbook, Ref<PassRoadView> road);

private:
    GuestBoosterController& guests = Inject();
};

}
