#include "ui/lobby/PlayButtonAnimationActivity.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/lobby/PlayButtonWidgetControllerProvider.h"

namespace velmora {

void PlayButtonAnimationActivity::OnEnabledActivity() {
    Watch(provider.LevelJustCompletedChangedEvent);
    UpdateShowStateActivity();
}

void PlayButtonAnimationActivity::UpdateShowStateActivity() {
    UpdateShowState(provider.PlayButtonWidget && provider.IsLevelJustCompleted());
}

Task<> PlayButtonAnimationActivity::RunActivity() {
    if (provider.PlayButtonWidget) provider.PlayButtonWidget->Animate();
    co_await Seconds(1);
}

}
