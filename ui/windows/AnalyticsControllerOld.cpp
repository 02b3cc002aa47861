/*
 * Sends an event when the game starts and then one for each window that is shown or hidden, under
 * the name of the window's kind. Init() has to run before any window is reported.
 */
#include "ui/windows/AnalyticsControllerOld.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/object/Container.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ShopWindow;

static const Installer analyticsControllerOldInstaller("AnalyticsControllerOld", [](Container& c) {
    c.Single<AnalyticsControllerOld>().As<IStateControllerInterface>();
});

void AnalyticsControllerOld::Init() {
    // The flag's former value decides, so a second call neither sends the start again nor listens
    // twice.
    if (std::exchange(initialized, true)) return;
    analytics.SendEvent("GameStarted");
    Listen<&AnalyticsControllerOld::OnWindowShow>();
    Listen<&AnalyticsControllerOld::OnWindowHide>();
}

void AnalyticsControllerOld::OnWindowShow(const Window_Show& event) {
    if (!event.Window) return;
    EventParameters parameters{{"window", event.Window->Kind().Name()}};
    // Only the shop's event has this parameter, and its value is the same each time.
    if (event.Window->Is<ShopWindow>()) parameters["is_big_bank"] = false;
    analytics.SendEvent("WindowShow", std::move(parameters));
}

void AnalyticsControllerOld::OnWindowHide(const Window_Hide& event) {
    if (event.Window) analytics.SendEvent("WindowHide", {{"window", event.Window->Kind().Name()}});
}

}
