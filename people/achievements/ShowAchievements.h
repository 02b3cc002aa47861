#pragma once
#include "engine/object/Inject.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

class AchievementsProgressController;

/// Opens the cabinet of trophies; the first time the staff hands over its key.
class ShowAchievements : public RequiredStep {
public:
    bool IsWanted() const override;
    /// At once, for a button.
    Task<> Open(std::string source);

protected:
    Task<> Activity() override { return Open("notification"); }

private:
    AchievementsProgressController& achievements = Inject();
};

}
