#pragma once
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class AchievementsProgressController;
class ShowAchievements;

/// A small cup that leads to the trophies. Its dot tells that a present waits there, or something that the player has not seen.
class AchievementsWidgetView : public LobbyButton {
    Task<> Answer() override;
    bool HasPresent() override;

    AchievementsProgressController& achievements = Inject();
    ShowAchievements& show = Inject();
};

/// Shows it from the level on that opens the trophies.
class AchievementsWidgetController : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override { Run(Watch()); }

private:
    Task<> Watch();

    bool onlyWithNews = false;   // for a place where it would be one button too many
    Ref<AchievementsWidgetView> widgetView;
    AchievementsProgressController& achievements = Inject();
};

}
