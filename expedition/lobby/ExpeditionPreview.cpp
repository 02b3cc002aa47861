/*
 * Stands in for the first expedition until it opens. The facade works out from the schedule and
 * the player's progress whether there is something to announce, which island it is and which
 * hotels lie before it. The teaser door asks it for its picture and, when pressed, opens the
 * window that shows those hotels.
 */
#include "expedition/lobby/ExpeditionPreview.h"
#include "core/Installer.h"
#include "engine/record/Fields.h"
#include "engine/ui/Image.h"
#include "expedition/Expedition.h"
#include "expedition/lobby/ExpeditionLobbyButton.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<ExpeditionPreviewWindow> previewWindow;
static const Installer preview("ExpeditionPreviewInstaller", [](Container& c) { c.Single<ExpeditionPreviewFacade>(); });

const ExpeditionEventModelConfig& ExpeditionPreviewFacade::Config() const {
    ApplicationConfig<ExpeditionListDataSet>& config = Inject();
    return config.DataSet().modelConfig;
}

bool ExpeditionPreviewFacade::IsActive() const {
    const EventScheduler& scheduler = main.Scheduler();
    // The preview lives between two points: it starts at teaserLevel and ends when the scheduler
    // unlocks the feature. Until the scheduler is initialized, or while the feature is paused or
    // disabled, there is none.
    return scheduler.IsInitialized() && !scheduler.IsFeaturePaused() && !scheduler.IsFeatureDisabledHard() &&
           !scheduler.IsFeatureUnlocked() && !EventId().empty() && progress.IsLevelReached(Config().teaserLevel, "Core");
}

std::string ExpeditionPreviewFacade::EventId() const {
    const std::vector<std::string> ids = main.OrderedEventIds();
    return ids.empty() ? "" : ids.front();
}

std::string ExpeditionPreviewFacade::SkinId() const {
    // An id without event data gives no skin, and the window then leaves its picture as it is.
    const ExpeditionEventData* event = main.FindEvent(EventId());
    return event ? event->skinId : "";
}

std::vector<HotelUnlockProgress> ExpeditionPreviewFacade::GetUnlockProgress() const {
    HotelUnlockProgressCalculator way;
    return Config().eventsSchedule.empty() ? std::vector<HotelUnlockProgress>()
                                           : way.GetUnlockProgress(Config().eventsSchedule[0].unlockLevel);
}

void ExpeditionTeaserWidget::OnEnable() {
    node->box.sprite = "pictures/doors/" + DoorOf(preview.EventId());
    LobbyButton::OnEnable();
}

Task<> ExpeditionTeaserWidget::Answer() {
    // Asked again at the press, since the preview may have ended while the door stood there.
    if (preview.IsActive()) co_await windows.ShowWindowCoroutine<ExpeditionPreviewWindow>("lobby");
}

void ExpeditionPreviewWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(picture, hotelProgressWidgets));
}

/// The last ones, as many as there is room for.
void ExpeditionPreviewWindow::Setup() {
    if (const std::string skin = preview.SkinId(); !skin.empty()) picture->SetSprite("pictures/expedition/" + skin);
    const std::vector<HotelUnlockProgress> way = preview.GetUnlockProgress();
    const std::size_t shown = std::min(way.size(), hotelProgressWidgets.size());
    for (std::size_t i = 0; i < hotelProgressWidgets.size(); ++i) {
        hotelProgressWidgets[i]->SetActive(i < shown);
        // With 5 hotels and 3 widgets the first widget gets way[2] and the last way[4]. With 2
        // hotels they get way[0] and way[1], and the third is hidden.
        if (i < shown) hotelProgressWidgets[i]->Set(way[way.size() - shown + i]);
    }
}

}
