#pragma once
#include "engine/object/Object.h"
#include "engine/task/Task.h"

namespace velmora {

class HouseScene;

/// Explains what comes next in the house. False: nothing does now.
Task<bool> PlayHouseLesson(Ref<HouseScene> scene);

/// Those that nothing starts by itself.
Task<> PlayCalendarLesson();
Task<> PlayFloorLesson();
Task<> PlayStaffLesson();

}
