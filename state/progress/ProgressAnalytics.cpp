#include "state/progress/ProgressAnalytics.h"
#include "state/progress/IProgressControllerFacade.h"
#include "state/progress/ProgressBranchAnalyticsUtility.h"

namespace velmora {

EventParameters ProgressAnalytics::ProgressParameters() {
    IProgressStrategy& current = progress.CurrentProgress();
    LevelId level = current.CurrentLevelId();
    return {{"branch", GetProgressBranchIndex(current.Id())},
            {"level", ComposeLevelParameter(level, current.Id())},
            {"level_type", current.IsCycledLevel(level) ? "cyclic" : "main"}};
}

}
