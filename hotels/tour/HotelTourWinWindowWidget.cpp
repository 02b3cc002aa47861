/*
 * Shows a hint in the win window when presents of the tour are ready, and leads from there to the
 * road. The controller decides whether the widget appears and names its template; the view's
 * button asks HotelTourWindowsActivity for the road and then opens the lobby, where that step is
 * carried out.
 */
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/settings/FtueService.h"
#include "engine/object/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "hotels/tour/HotelTourFacade.h"
#include "hotels/tour/HotelTourWindowsActivity.h"
#include "state/configs/LocksController.h"
#include "state/progress/DeliveryInfoProvider.h"
#include "ui/external/ExternalWidgets.h"
#include "ui/lobby/GameController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

/// After a won level: presents wait on the tour. Its button leads back into the lobby, and to them.
class HotelTourWinWindowWidget : public ExternalWidgetView {
public:
    void Describe(Fields& f) override { f(FIELDS(bubble, receiveButton)); }

private:
    void OnEnable() override {
        bubble->SetActive(!deliveries.HasAvailableDelivery());   // that speaks for itself
        Listen<&HotelTourWinWindowWidget::ReceiveButtonClickedHandler>(receiveButton->OnClick);
    }
    void ReceiveButtonClickedHandler() {
        // Comes before the lobby is started, so that the step is already wanted when the lobby
        // looks for what to do.
        road.Require(true);
        windows.HideAllWindows();
        // The scene may have no GameController; the windows are closed then, and the request for
        // the road remains.
        if (game) game->StartMenu();
    }

    Ref<Node> bubble;
    Ref<Button> receiveButton;
    DeliveryInfoProvider& deliveries = Inject();
    HotelTourWindowsActivity& road = Inject();
    WindowManager& windows = Inject();
    SceneSingleton<GameController> game;
};
// Registers the view's type while the program starts. The constant itself is there just to run the
// call.
const bool hotelTourWinWindowWidgetIsKnown = (ComponentTypes::Add<HotelTourWinWindowWidget>(), true);

/// Where one level follows the other, the player would pass them by.
class HotelTourWinWindowWidgetController : public IExternalWidget {
    std::string_view WidgetType() const override { return "HotelTour"; }
    bool CheckCanBeShowed(WidgetPlace place) override {
        // HasWaitingPresents comes last and counts ready presents; those that still need an ad or
        // a ticket don't bring up the widget.
        return place == WidgetPlace::WinWindow && ftue.IsEnabled() && !locks.IsLocked("FastLevel") && tours.HasWaitingPresents();
    }
    std::string GetTemplate(WidgetPlace) override { return "widgets/tour/WinWidget"; }

    FtueService& ftue = Inject();
    HotelTourFacade& tours = Inject();
    LocksController& locks = Inject();
};
const Installer hotelTourWinWindowWidgetControllerInstaller("HotelTourWinWindowWidgetController", [](Container& c) {
    c.Single<HotelTourWinWindowWidgetController>().As<IExternalWidget>();
});
}

}
