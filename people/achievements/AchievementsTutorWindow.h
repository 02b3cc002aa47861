#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class AchievementsProgressController;

/// The staff hands over the key to the cabinet of trophies, and shows where it hangs from now on.
class AchievementsTutorWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void HandleWindowShown() override { Run(ShowTutor()); }

private:
    Task<> ShowTutor();
    void TakeKey() { isKeyTaken = true; }
    void Finish();
    TweenEnd Fly();

    Ref<Button> takeKeyButton, showAchievementsButton;
    AchievementsProgressController& achievements = Inject();
    bool isKeyTaken = false;
};

}
