/*
 * Gives the Play button its turn among the lobby's steps after a win, and holds that turn for one
 * second.
 */
#include "ui/lobby/PlayButtonAnimationActivity.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/lobby/PlayButtonWidgetControllerProvider.h"

namespace velmora {

bool PlayButtonAnimationActivity::IsWanted() const { return provider.PlayButtonWidget && provider.IsLevelJustCompleted(); }

Task<> PlayButtonAnimationActivity::Show() {
    if (provider.PlayButtonWidget) provider.PlayButtonWidget->Animate();
    co_await Seconds(1);
}

}
