#pragma once
#include "core/debug/DebugPage.h"
#include "expedition/IslandTasks.h"

namespace velmora {

/// A list of tasks, whoever has it: `rows.Open<IslandTasksDebugPage>("Tasks", Ref(&tasks));`
class IslandTasksDebugPage : public DebugPage {
public:
    void Setup(const Ref<IslandTasks>& shown) { tasks = shown; }

private:
    void List(DebugRows& rows) override;
    Ref<IslandTasks> tasks;
};

}
