/*
 * Fills the window that shows the way to a special branch: a row of hotels with their progress and
 * a tooltip naming the goal. Setup must run before the window is enabled, because OnEnable starts
 * the delayed tooltip only if Setup has left the button interactable. The delayed showing and the
 * player's own press share one tooltip, so a press cancels the delay.
 */
#include "hotels/map/HotelPreviewWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hotels/map/HotelMapsContentController.h"
#include "hotels/map/HotelPreviewFacade.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>

namespace velmora {

static const WindowClass<HotelPreviewWindow> window;

static constexpr float autoShowDelay = 3, tooltipVisible = 5;   // seconds
static constexpr Color asleep{112, 118, 178}, awake{255, 255, 255};

void HotelPreviewHotelProgressWidget::Describe(Fields& f) {
    f(FIELDS(hotelIcon, progressBarImage, nameText, progressText, lockMarkIcon, checkMarkIcon));
}

void HotelPreviewHotelProgressWidget::Set(const HotelUnlockProgress& hotel) {
    // Without a content entry the icon keeps the sprite it has; the rest of the row is still
    // filled in.
    if (const HotelsMapHotelContentInfo* look = content.TryGetContentConfig(hotel.LocationName)) hotelIcon->SetSprite(look->hotel);
    hotelIcon->SetInk(hotel.State == HotelUnlockProgressState::Locked ? asleep : awake);
    lockMarkIcon->SetActive(hotel.State == HotelUnlockProgressState::Locked);
    checkMarkIcon->SetActive(hotel.State == HotelUnlockProgressState::Completed);
    nameText->SetTerm("Hotels/" + hotel.LocationName + "/Name");
    progressText->SetText(Format("{0}/{1}", hotel.CurrentProgress, hotel.RequiredProgress));
    // A requirement below 1 gives an empty bar and avoids dividing by zero. 30 of 40 gives 0.75,
    // and progress beyond the requirement is held at a full bar.
    const float share = hotel.RequiredProgress < 1 ? 0 : float(hotel.CurrentProgress) / float(hotel.RequiredProgress);
    progressBarImage->SetFill(std::min(1.f, share));
}

void HotelPreviewWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(title, text, hotelProgressWidgets, tooltipButton, tooltip, tooltipText));
}

/// The last hotels of the way, as many as there is room for.
void HotelPreviewWindow::Setup(std::string branch) {
    // Checked before anything is changed, so callers have to ask the facade first or be ready for
    // the exception.
    if (!preview.IsAvailableForBranch(branch))
        throw std::invalid_argument("HotelPreviewWindow: Progress branch " + branch + " is not available");
    title->SetTerm("HotelsMap/Tabs/" + branch);
    text->SetTerm("HotelsMap/Preview/" + branch);
    const std::vector<HotelUnlockProgress> way = preview.GetUnlockProgress(branch);
    const std::size_t shown = std::min(way.size(), hotelProgressWidgets.size());
    for (std::size_t i = 0; i < hotelProgressWidgets.size(); ++i) {
        hotelProgressWidgets[i]->SetActive(i < shown);
        // The end of the way is what counts, so the start is cut off. With 7 hotels and 4 widgets,
        // widget 0 gets hotel 3 and widget 3 gets hotel 6. Widgets left over are hidden.
        if (i < shown) hotelProgressWidgets[i]->Set(way[way.size() - shown + i]);
    }
    tooltip->FastHide();
    // The goal is the last hotel of the way. With no way, or with that hotel completed, the button
    // is switched off and the tooltip text is left alone.
    const bool hasGoal = !way.empty() && way.back().State != HotelUnlockProgressState::Completed;
    tooltipButton->SetInteractable(hasGoal);
    if (!hasGoal) return;
    Texts& texts = Inject();
    tooltipText->SetTerm("HotelsMap/Preview/Goal", {{"GOAL", Format("{0}", way.back().RequiredProgress)},
                                                    {"Hotel", texts.Get("Hotels/" + way.back().LocationName + "/Name")}});
}

void HotelPreviewWindow::OnEnable() {
    Listen<&HotelPreviewWindow::ToggleTooltip>(tooltipButton->OnClick);
    if (tooltipButton->IsInteractable()) Run(autoShow = AutoShow());
}

Task<> HotelPreviewWindow::AutoShow() {
    co_await RealSeconds(autoShowDelay);
    tooltip->Show(tooltipVisible);
}

void HotelPreviewWindow::ToggleTooltip() {
    // Without this the waiting task could open the tooltip again just after the player had closed
    // it.
    autoShow.Stop();
    tooltip->Toggle(tooltipVisible);
}

}
