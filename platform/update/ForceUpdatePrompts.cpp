/*
 * Brings the answers of ForceUpdateInfoProvider to the player. In the start menu a demanded update
 * opens a window and hides the buttons; in the lobby an offered one lets a widget appear. Both
 * wait in a task of their own, the menu with its buttons hidden and the widget with canShow false.
 * The installer at the end registers the widget, the provider, the analytics and the update
 * reward.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/task/TaskGroup.h"
#include "engine/ui/ComponentTypes.h"
#include "platform/update/AppUpdateRewardController.h"
#include "platform/update/ForceUpdateAnalytics.h"
#include "platform/update/ForceUpdateInfoProvider.h"
#include "platform/update/ForceUpdateWindowController.h"
#include "ui/external/ExternalWidgets.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// Holds the way out of the start menu until it is known whether this version may still be played, but not for long.
class StartMenuForceUpdateController : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(buttonsRoot)); }

protected:
    void OnStart() override {
        buttonsRoot->SetActive(false);
        Run(CheckHardUpdateRequired());
    }

private:
    Task<> CheckHardUpdateRequired() {
        // Kept in a variable because it is awaited twice: first within the limit, then to its end.
        const Task<bool> isRequired = info.GetIsHardUpdateRequiredAsync();
        if (!co_await InTime(isRequired, timeout)) {
            Log::Info("[ForceUpdate] Start menu force timeout reached!");
            // The buttons come back after five seconds, but the answer is still awaited; if an
            // update is demanded, they are hidden again below.
            buttonsRoot->SetActive(true);
        }
        const bool mustUpdate = co_await isRequired;
        buttonsRoot->SetActive(!mustUpdate);
        if (mustUpdate) windows.ShowWindow<ForceUpdateWindowController>("StartMenu", ForceUpdateWindowController::Mode::Hard);
    }

    static constexpr double timeout = 5;   // seconds
    Ref<Node> buttonsRoot;
    ForceUpdateInfoProvider& info = Inject();
    WindowManager& windows = Inject();
};

template struct Components<StartMenuForceUpdateController>;

/// In the lobby a parcel stands for a new version that the player may fetch.
class ForceUpdateWidgetController : public Object, public IExternalWidget {
public:
    ForceUpdateWidgetController() { UpdateVisibility(); }
    std::string_view WidgetType() const override { return "ForceUpdate"; }
    bool CheckCanBeShowed(WidgetPlace place) override { return canShow && place == WidgetPlace::LobbyCoreLeftWidgets; }
    std::string GetTemplate(WidgetPlace) override { return "widgets/ForceUpdateWidget"; }

private:
    Task<> UpdateVisibility() {
        canShow = co_await info.GetIsSoftUpdateRequiredAsync();
        // Called after canShow is set, so that a new check sees the answer; a check made earlier
        // found no widget.
        OnNeedCheckDisplayWidget();
    }

    bool canShow = false;
    ForceUpdateInfoProvider& info = Inject();
};

static const Installer forceUpdateInstaller("ForceUpdateInstaller", [](Container& c) {
    c.Single<ForceUpdateInfoProvider>();
    c.Single<ForceUpdateAnalytics>();
    c.Single<ForceUpdateWidgetController>().As<IExternalWidget>();
    c.Single<AppUpdateRewardController>();
    // Both subscribe to State_Loaded in their constructors, so they have to exist before the save
    // is loaded.
    AtStart<ForceUpdateAnalytics, AppUpdateRewardController>(c);
});
}
