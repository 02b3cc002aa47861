#pragma once
#include "engine/object/Object.h"

namespace velmora {

class PlayButtonWidget;

/// The play button as others see it, also while no lobby stands.
class PlayButtonWidgetControllerProvider {
public:
    Ref<velmora::PlayButtonWidget> PlayButtonWidget;   // the one that is shown

    CallbackList<> OnPlay;                         // pressed: what would open by itself steps back

    /// A level was won, and the button has not shown it yet.
    bool IsLevelJustCompleted() const { return isLevelJustCompleted; }
    void SetLevelJustCompleted(bool value) {
        if (std::exchange(isLevelJustCompleted, value) != value) LevelJustCompletedChangedEvent();
    }
    CallbackList<> LevelJustCompletedChangedEvent;

private:
    bool isLevelJustCompleted = false;
};

}
