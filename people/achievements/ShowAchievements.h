#pragma once
#include "engine/object/Inject.h"
#include "ui/activities/LegacyActivity.h"

namespace velmora {

class AchievementsProgressController;
class WindowManager;

/// Opens the cabinet of trophies; the first time the staff hands over its key.
class ShowAchievements : public RequirableActivityGenerator {
public:
    FocusActivity TryGetActivity() override;
    bool CanRunningActivityNow() override;
    /// At once, for a button.
    Task<> Open(std::string source);

protected:
    Task<> Activity() override { return Open("notification"); }

private:
    AchievementsProgressController& achievements = Inject();
    WindowManager& windows = Inject();
};

}
