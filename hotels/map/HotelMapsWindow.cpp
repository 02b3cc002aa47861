/*
 * Runs the map window: chooses which branch of hotels is on view and draws the land behind its
 * road. Setup readies the tabs first and only then switches, because FindTab and Switch pass over
 * a tab that is not unlocked. The id of the current tab is the shared state: the active screen,
 * tab clicks and the search for a hotel all go through it. Teaching and closing run as tasks that
 * wait until the window has settled before they act.
 */
#include "hotels/map/HotelMapsWindow.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/ScrollList.h"
#include "hotels/map/HotelsMapDataProvider.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "meta/lessons/ScreenLock.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/activities/LobbyTutor.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static const WindowClass<HotelMapsWindow> map;
template struct Components<HotelsMapRoad>;

void HotelMapsWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(tabs, keyCounter, closeButton));
}

void HotelMapsWindow::Setup(std::function<void()> whenClosed, std::string branch) {
    onIntentionalClose = std::move(whenClosed);
    const std::vector<std::string> unlocked = progress.GetAllUnlockStrategiesId();
    // A tab opens only when its branch is both unlocked in the progress and has something to show,
    // so an unlocked branch without ready hotels stays shut.
    for (const Ref<HotelMapsTab>& tab : tabs)
        tab->Init(std::ranges::count(unlocked, tab->Id()) && provider.IsProgressBranchAvailableToShown(tab->Id()));
    if (branch.empty()) branch = progress.CurrentProgress().Id();
    // A branch whose tab is missing or locked falls back to the core hotels. Tabs must have had
    // their Init by now, since FindTab asks them whether they are unlocked.
    Switch(FindTab(branch) ? branch : HotelsId::CoreHotelId);
    // At most one tooltip appears: that of the first tab with news, in tab order, leaving out the
    // one just opened.
    const auto news = std::ranges::find_if(tabs, [this](const Ref<HotelMapsTab>& tab) { return tab != CurrentTab() && tab->HasNews(); });
    if (news != tabs.end() && !ScreenLock::IsAny()) (*news)->ShowTooltip();
}

Ref<HotelMapsTab> HotelMapsWindow::FindTab(std::string_view branch) const {
    const auto found =
        std::ranges::find_if(tabs, [branch](const Ref<HotelMapsTab>& tab) { return tab->IsUnlocked() && tab->Id() == branch; });
    return found == tabs.end() ? nullptr : *found;
}

// The id must belong to one of the tabs, as the result of the search is used without a check.
// Switch keeps to this by storing an id only after FindTab has found it.
const Ref<HotelMapsTab>& HotelMapsWindow::CurrentTab() const { return *std::ranges::find(tabs, currentTabId, &HotelMapsTab::Id); }

void HotelMapsWindow::Switch(std::string_view branch) {
    if (!FindTab(branch)) return;
    currentTabId = branch;
    for (const Ref<HotelMapsTab>& tab : tabs) tab->Switch(tab->Id() == branch);
    keyCounter->Init(ExternalBranchHotelFacadeBase::Find(branch));
}

/// Also while the map still appears.
void HotelMapsWindow::OnTabClicked(const HotelMapsTab& tab) {
    if (IsInteractable() && !GetActiveScreen()->IsAnimating()) Switch(tab.Id());
}

Ref<Node> HotelMapsWindow::FindHotel(std::string_view hotel) const {
    Ref<HotelsMapHotelLotBase> lot = GetActiveScreen()->TryGetLotView(hotel);
    return lot ? lot->Center() : Ref<Node>();
}

void HotelMapsWindow::OnEnable() {
    Listen<&HotelMapsWindow::TryClose>(closeButton->OnClick);
    Run(Teach());
}

/// What is to be learnt here comes from those who give lessons.
Task<> HotelMapsWindow::Teach() {
    co_await Until([this] { return CanInteract(); });
    if (const auto* lesson = LobbyTutor::Find("HotelMapsBundlesTutor")) (*lesson)();
}

std::function<void()> HotelMapsWindow::CreateCommand() {
    return [this] { TryClose(); };
}

/// A quick press counts as soon as the map is there. Nobody has to watch how a hotel opens.
Task<> HotelMapsWindow::Close() {
    co_await Until([this] { return IsShown(); });
    Hide();
    // The callback is taken out before it is called, so a second press on the close button finds
    // it empty and it runs once at most.
    if (auto action = std::exchange(onIntentionalClose, {})) action();
}

void HotelsMapRoad::Describe(Fields& f) { f(FIELDS(pictures, beyond, size)); }

void HotelsMapRoad::OnDraw(Canvas& canvas) {
    Ref<Node> hotels = node->FindNode("Items");
    if (!hotels || pictures.empty() || size.x <= 0) return;
    const Rect seen = node->rect;
    const float start = hotels->rect.x;
    // Picture numbers count from the left edge of the hotels and may be negative. With a width of
    // 100, a start of 0 and a view from 250 to 650, first is 2 and last is 7, so pictures 2 to 6
    // fill the view.
    const int first = int(std::floor((seen.x - start) / size.x)), last = int(std::ceil((seen.x + seen.w - start) / size.x));
    const int count = int(pictures.size()), known = int(std::round(hotels->rect.w / size.x));
    auto place = [&](int index, float margin) {
        return Rect{start + float(index) * size.x - margin, seen.Centre().y - size.y / 2, size.x + 2 * margin, size.y};
    };
    // The double remainder keeps the choice in range left of the start too: with 3 pictures, index
    // -1 gives -1, then 2, then 2. The margin of 1 makes neighbours overlap a little.
    for (int index = first; index < last; ++index) canvas.Sprite(place(index, 1), pictures[std::size_t((index % count + count) % count)]);
    // Drawn after the land so that it covers it, from the first place past the hotels onward. A
    // quarter of the width is added on either side, so these pictures overlap widely.
    for (int index = std::max(first, known); index <= last; ++index) canvas.Sprite(place(index, size.x / 4), beyond);
}

}
