#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"

namespace velmora {

class Achievement;
class AchievementsProgressController;
class Button;
class Image;
class ScreenTapTracker;
class ShowAchievements;
class Text;
struct DebugPanelsRootVisibilityChanged;
struct Window_Show;

/// Tells in the lobby that a stage of an achievement is complete. It goes by itself or with the next tap; a tap on it opens the trophies.
class AchievementNotificationController : public Component {
public:
    void Describe(Fields& f) override;
    bool HasNews() const;
    Task<> Show();

protected:
    void OnCreate() override;

private:
    void OnAchievementStageCompleted(const Ref<Achievement>& achievement, int stage);
    void OnWindowShow(const Window_Show& event);
    void OnDebugPanelVisibilityChanged(const DebugPanelsRootVisibilityChanged& event);
    void OnClick();
    Task<> HideLater();
    Task<> Hide();

    Ref<Achievement> achievementToShow;   // of several at once only the first is told
    bool debugPanelVisible = false;       // a tester's taps there leave it where it is
    Ref<Button> notificationView;
    Ref<Text> achievementNameLabel;
    Ref<Image> achievementIcon;
    AchievementsProgressController& achievements = Inject();
    ScreenTapTracker& taps = Inject();
    ShowAchievements& show = Inject();
};

}
