/*
 * Shows one chapter of the tour as a bar in the lobby and opens the road on a press. The bar draws
 * progressBarLevel, the level it last showed, and not the real score. The difference between the
 * two makes the lobby step want its turn, and Open then lets the bar grow and stores the new
 * level. Entering a hotel sets both equal at once. When the tour is over and nothing waits, the
 * ticket button takes the car's place.
 */
#include "hotels/tour/HotelTourChestWidget.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/SceneEvents.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "hotels/tour/HotelTourFacade.h"
#include "hotels/tour/HotelTourRoad.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

// The declaration is enough, since OfferTicket names the window by its type alone.
class HotelTourPurchaseTicketWindow;

template struct Components<HotelTourChestWidgetPreloader>;

void HotelTourChestWidgetView::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(waiting, bar, car, ticketButton));
}

void HotelTourChestWidgetView::OnCreate() {
    LobbyButton::OnCreate();
    Listen<&HotelTourChestWidgetView::OfferTicket>(ticketButton->OnClick);
}

void HotelTourChestWidgetView::OnEnable() {
    Listen<LoadingHotelComplete, &HotelTourChestWidgetView::OnHotel>();
    Listen<&HotelTourChestWidgetView::RefreshDot>(tours.StateRefreshed);
    UpdateView();
    LobbyButton::OnEnable();
}

/// What was won here before is no news.
void HotelTourChestWidgetView::OnHotel() {
    const HotelTour* tour = tours.Visible();
    if (!tour) return;
    // The bar takes over the score without growing, so CanShowBarAnim stays false until another
    // level is won.
    tours.seen.Data().progressBarLevel[tour->Hotel()] = tour->Score();
    tours.seen.SaveData();
    UpdateView();
}

void HotelTourChestWidgetView::UpdateView() {
    const HotelTour* tour = tours.Visible();
    if (!tour) return;
    // Drawn from the stored level, so levels just won stay invisible until Open has run. At level
    // 12 in a chapter that starts from 10 with marks at 13, 16 and 20, the milestones stand at 3,
    // 6 and 10, and the bar is filled to 2.
    const int level = tours.seen.Data().progressBarLevel.Get(tour->Hotel(), 0), next = tour->ReachedMarks(level);
    const int chapter = tour->ChapterOf(next), start = tour->FirstLevelOfChapter(next);
    // The range grows both ways from the next mark until the chapter changes, and forward also
    // stops at the end of the tour.
    int first = next, end = next + 1;
    while (first > 0 && tour->ChapterOf(first - 1) == chapter) --first;
    while (tour->ChapterOf(end) == chapter && !tour->Mark(end).IsEnd()) ++end;
    std::vector<RewardMilestone> presents;
    // Marks with nothing in the free row get no milestone, though the last of them still sets the
    // bar's length.
    for (int mark = first; mark < end; ++mark)
        if (const PassMark at = tour->Mark(mark); !at.free.reward.IsEmpty())
            presents.push_back({float(at.target - start),
                                at.target <= level,
                                at.target <= level ? "Tooltips/Chest/Gained" : "Tooltips/Chest/Next",
                                {{"LEVEL", at.target}}});
    // Behind a road with no repeated chapter the list is empty, and the bar keeps what it showed.
    if (!presents.empty()) bar->RefreshView(std::move(presents), float(tour->Mark(end - 1).target - start), float(level - start));
}

bool HotelTourChestWidgetView::CanShowBarAnim() {
    const HotelTour* tour = tours.Visible();
    return tour && tours.seen.Data().progressBarLevel.Get(tour->Hotel(), 0) != tour->Score();
}

/// What it reaches is handed out on the road.
static Task<> GoOn(int) { co_return; }

/// Up to the end of its chapter; then the next one begins.
Task<> HotelTourChestWidgetView::Open() {
    const HotelTour* tour = tours.Visible();
    if (!tour) co_return;
    // This is a reference into the persistent data, so assigning to it changes what will be saved.
    int& seen = tours.seen.Data().progressBarLevel[tour->Hotel()];
    // The start has to be taken from the old level before the score overwrites it, because the bar
    // still shows the old chapter. From level 12 to 15 with start 10, it grows from 2 to 5.
    const int start = tour->FirstLevelOfChapter(tour->ReachedMarks(seen)), level = seen = tour->Score();
    // Saved before the animation, so one that is interrupted does not play again.
    tours.seen.SaveData();
    co_await bar->ShowProgressChange(float(level - start), GoOn);
    // The widget may have been switched off while the bar was growing.
    if (IsRunning()) UpdateView();
}

Task<> HotelTourChestWidgetView::Answer() {
    const HotelTour* tour = tours.Visible();
    if (!tour) co_return;
    // A tour that is over still opens the road as long as presents wait. The ticket is offered
    // only after that, and only while on sale.
    if (!tour->IsOver() || tours.HasWaitingPresents()) co_await ShowHotelTour("lobby");
    else if (tours.IsTicketOnSale(*tour)) OfferTicket();
}

bool HotelTourChestWidgetView::HasPresent() {
    const HotelTour* tour = tours.Visible();
    // Presents that need a film count as waiting too.
    const int count = tour ? tour->Count(PassState::Ready) + tour->Count(PassState::NeedsAd) : 0;
    waiting->SetText(std::to_string(count));
    // Besides answering, this call switches between car and ticket button, so each refresh of the
    // dot also updates them.
    const bool isForTicket = tour && tour->IsOver() && !count && tours.IsTicketOnSale(*tour);
    ticketButton->SetActive(isForTicket);
    car->SetActive(!isForTicket);
    return count > 0;
}

void HotelTourChestWidgetView::OfferTicket() { windows.ShowWindow(windowType<HotelTourPurchaseTicketWindow>, "offer_widget"); }

// Its place

void HotelTourChestWidgetPreloader::Describe(Fields& f) { f(FIELDS(chapterChest)); }

void HotelTourChestWidgetPreloader::OnEnable() {
    Listen<&HotelTourChestWidgetPreloader::Refresh>(tours.StateRefreshed);
    Refresh();
}

void HotelTourChestWidgetPreloader::Refresh() {
    // The chapter's chest gives way to any current tour, while the widget itself asks for a
    // visible one.
    chapterChest->SetActive(!tours.Current());
    CheckWidgetLoad();
}

bool HotelTourChestWidgetPreloader::IsFeatureActive() const { return tours.Visible(); }
std::string HotelTourChestWidgetPreloader::CurrentSkinId() const { return "hotel_tour_ui"; }
Node& HotelTourChestWidgetPreloader::CreateInstance() { return *Templates::MakeView<HotelTourChestWidgetView>(*node).node; }

// When it grows

namespace {

class HotelTourChestWidgetActivity : public LobbyStep {
    // The widget is tested first, because the lobby may have none.
    bool IsWanted() const override { return widget && widget->CanShowBarAnim(); }
    Task<> Show() override { return widget->Open(); }
    SceneSingleton<HotelTourChestWidgetView> widget;
};
const Installer hotelTourChestWidgetActivityInstaller("HotelTourChestWidgetActivity",
                                                      [](Container& c) { c.Single<HotelTourChestWidgetActivity>().As<LobbyStep>(); });
}

}
