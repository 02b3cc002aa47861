/*
 * Runs the tour's window from the lobby call to the car's departure. ShowHotelTour opens it, then
 * pays what is still unclaimed and may offer a ticket. Inside, Follow is the one loop that decides
 * what plays next: the lesson, the drive to newly won levels, the handing out, and at last the
 * drive away, which hides the window. Other changes reach it through the state of the tour, so a
 * ticket bought or a level won meanwhile is picked up on a later round. Films run beside it in
 * their own coroutine.
 */
#include "hotels/tour/HotelTourBattlePassWindow.h"
#include "core/sound/Sound.h"
#include "engine/asset/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "hotels/tour/HotelTourFacade.h"
#include "hotels/tour/HotelTourRoad.h"
#include "hotels/tour/HotelTourWindows.h"
#include "meta/lessons/Lesson.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/PassRoadView.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<HotelTourBattlePassWindowView> window;

static constexpr float untilOutOfSight = 1.2f;   // seconds

Task<> ShowHotelTour(std::string source) {
    HotelTourFacade& tours = Inject();
    WindowManager& windows = Inject();
    GivingOutAwardsController& awards = Inject();
    HotelTour* tour = tours.Visible();
    if (!tour) co_return;
    // Remembered before the window opens, to tell a tour that ends during this visit from one that
    // had ended earlier. The latter skips the window and pays directly what is left.
    const bool wasOver = tour->IsOver();
    if (!wasOver) {
        co_await windows.ShowWindowCoroutine<HotelTourBattlePassWindowView>(source);
        tour->SetShown(tour->Now());   // who closes it at once has seen enough
    }
    CashData came = tour->ClaimAll();
    // The first claim may take the last free present and so end the tour. Presents that cost a
    // film until then become free, and this second claim collects them.
    if (!wasOver && tour->IsOver()) came.Add(tour->ClaimAll());   // what films were asked for
    if (!came.IsEmpty())
        co_await awards.GivingOutAwardAsync(
            {.CashData = came, .NeedSkipChest = true, .ComesByItself = true, .AnalyticsSource = "hotel_tour"});
    // The ticket is offered on the visit in which the tour ends, not on later ones.
    if (!wasOver && tour->IsOver() && tours.IsTicketOnSale(*tour))
        co_await windows.ShowWindowCoroutine<HotelTourPurchaseTicketWindow>("hotel_tour_battle_pass");
}

void HotelTourBattlePassWindowView::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(road, title, car, buyTicketBtn, ticketNoVidsState));
}

void HotelTourBattlePassWindowView::Setup() {
    tour = tours.Current();
    // The other methods use the tour without a check, so the window must not open without one.
    if (!tour) throw std::runtime_error("this hotel has no tour");
    Texts& texts = Inject();
    title->SetTerm("HotelTour/Window/Title", {{"hotel_name", texts.Get("Hotels/" + tour->Hotel() + "/Name")}});
}

void HotelTourBattlePassWindowView::OnCreate() {
    WindowController::OnCreate();
    Listen<&HotelTourBattlePassWindowView::OnAdWanted>(road->OnAdWanted);
}

void HotelTourBattlePassWindowView::OnEnable() {
    Listen<&HotelTourBattlePassWindowView::Refresh>(tours.StateRefreshed);
    // DriveAway leaves the car out of sight, so it is put back each time the window is enabled.
    car->position = {};
    road->Show(*tour, tour->MarksCount());
    Refresh();
    Run(Follow());
}

void HotelTourBattlePassWindowView::Refresh() {
    buyTicketBtn->SetActive(tours.IsTicketOnSale(*tour));
    ticketNoVidsState->SetActive(tours.AreAdsOffered(*tour));
}

bool HotelTourBattlePassWindowView::IsInFront() const {
    return windows.IsWindowOpenedAndShown(Kind()) && !windows.HasWindowLoadingInCoroutine() && !awards.IsShowingRewards();
}

/// Whatever changes while it is open is played as soon as nothing covers it.
Task<> HotelTourBattlePassWindowView::Follow() {
    // One thing is played per round, and the conditions are read afresh afterwards. The order
    // matters: the car first drives up to the present level, then the presents are handed out, and
    // it leaves only when nothing is ready any more.
    for (;; co_await NextFrame()) {
        co_await Until([this] { return IsInFront(); });
        // isExplained is set before the lesson starts. A lesson that cannot be played is therefore
        // not tried again on each frame, while isTutorialShown stays false and lets a newly made
        // window try once more.
        if (!tours.seen.Data().isTutorialShown && !std::exchange(isExplained, true)) co_await Explain();
        else if (tour->Shown() != tour->Now()) co_await road->Advance(tour->Shown(), tour->Now());
        else if (tour->Count(PassState::Ready) > 0) co_await HandOut();
        else if (tour->IsOver()) co_return co_await DriveAway();
    }
}

Task<> HotelTourBattlePassWindowView::Explain() {
    Lesson lesson("hotel_tour");
    const auto says = [](int step, LessonPlace at) {
        return LessonStep{.says = Format("TourDeHotel/TourDeHotel/Tutorial/Bellboy_{0}", step),
                          .at = {std::move(at)},
                          .who = TalkerPortrait::Rez,
                          .stands = TalkerAnchor::BottomRight,
                          .tap = LessonTap::Anywhere};
    };
    LessonStep ticket = says(4, buyTicketBtn->node);
    // The button is hidden when no ticket is on sale, and the lesson must not depend on it then.
    ticket.mayBeMissing = !tours.IsTicketOnSale(*tour);
    if (!co_await lesson.Play(
            {says(1, car), says(2, road->RewardAt(0, PassLine::Free)->node), says(3, road->RewardAt(0, PassLine::Paid)->node), ticket}))
        co_return;
    tours.seen.Set(&HotelTourPersistentData::isTutorialShown, true);
    lesson.End();
}

/// Without a ticket he also sees what it would bring, once.
Task<> HotelTourBattlePassWindowView::HandOut() {
    const auto take = [tour = tour] { tour->ClaimAll(); };
    // The plain way: the paid row was previewed before, or there is no ticket to offer.
    if (tours.seen.Data().isPaidRowShown || !tours.IsTicketOnSale(*tour)) {
        co_await awards.GivingOutAwardAsync(
            {.CashData = tour->Sum(PassState::Ready), .NeedSkipChest = true, .AnalyticsSource = "hotel_tour_battle_pass_window"}, take);
        co_return;
    }
    FreeOrPaidRewardDisplayingModel presents{.PaidRewardPreview = true, .AnalyticsSource = "hotel_tour_battle_pass_window"};
    for (int mark = 0; mark < tour->ReachedMarks(); ++mark) {
        // Just the marks whose free present is ready are listed, each followed by the paid present
        // of the same mark, so that the two can be compared.
        if (tour->State(mark, PassLine::Free) != PassState::Ready) continue;
        presents.Rewards.push_back({tour->Mark(mark).free.reward, FreeOrPaidRewardType::Free});
        presents.Rewards.push_back({tour->Mark(mark).paid.reward, FreeOrPaidRewardType::Paid});
    }
    // Noted before the preview opens, so closing it early does not bring it back.
    tours.seen.Set(&HotelTourPersistentData::isPaidRowShown, true);
    // The callback holds the window manager rather than this window.
    const auto askForTicket = [windows = Ref(&windows)] { windows->ShowWindow<HotelTourPurchaseTicketWindow>("reward_window"); };
    co_await awards.GivingOutFreeOrPaidRewardAsync(std::move(presents), take, askForTicket);
}

/// The road is over.
Task<> HotelTourBattlePassWindowView::DriveAway() {
    auto driving = Sound::Loop(AudioEvent::LPCarMove, this);
    // The car moves by the full width of the window, slowly at first and then faster.
    co_await Tween::Move(car, {node->rect.w, 0}, untilOutOfSight).Ease(Ease::InQuad).Play().Ended();
    Hide();
}

/// It is the player's before it shows.
Task<> HotelTourBattlePassWindowView::Watch(int mark) {
    // The reward is copied before the film or popup runs, for the animation afterwards.
    const CashData reward = tour->Mark(mark).free.reward;
    if (tours.ShowAdsPopup()) co_await windows.ShowWindowCoroutine<HotelTourAdsRewardPopup>("HotelTourRewardAdsButton", mark);
    else co_await tours.StartWatchingAdForReward(tour->Hotel(), mark);
    // A film that was broken off leaves the present untaken, and then nothing is shown.
    if (tour->IsTaken(mark, PassLine::Free)) road->ShowComing(*road->RewardAt(mark, PassLine::Free), reward);
}

}
