/*
 * Offers the journal on the win window when a delivery is available. The controller decides
 * whether the widget may appear; the view's button runs OpenJournal, which does its work only
 * while WinWindow is opened and shown.
 */
#include "level/upgrades/DeliveryWinWindowWidget.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/ShowJournal.h"
#include "level/windows/WinFlowSelector.h"
#include "shop/interstitial/InterstitialAdsController.h"
#include "state/progress/DeliveryInfoProvider.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class WinWindow;

template struct Components<DeliveryWinWindowWidget>;

void DeliveryWinWindowWidget::Describe(Fields& f) { f(FIELDS(button)); }
void DeliveryWinWindowWidget::OnEnable() { Listen<&DeliveryWinWindowWidget::OpenJournal>(button->OnClick); }

/// It stands in the lobby, where no level follows. That need not open it once more, and no ad gets in the way.
void DeliveryWinWindowWidget::OpenJournal() {
    WindowManager& windows = Inject();
    if (!windows.IsWindowOpenedAndShown<WinWindow>()) return;
    WinFlowSelector& flow = Inject();
    flow.LeadToLobby();
    ShowJournal& inLobby = Inject();
    inLobby.Cancel();
    InterstitialAdsController& interstitials = Inject();
    interstitials.Require(false);
    // Read before the journal is shown, because CurrentWindow may name the journal afterwards, and
    // it is the won window that has to be hidden.
    Ref<WindowController> won = windows.CurrentWindow();
    windows.ShowWindow<JournalWindow>("win_window", std::string());
    won->ForceHide();
}

bool DeliveryWinWindowWidgetController::CheckCanBeShowed(WidgetPlace place) {
    return place == WidgetPlace::WinWindow && deliveries.HasAvailableDelivery();
}

}
