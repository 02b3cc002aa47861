/*
 * Shows either the rooms or the finished hotel in the scene, and runs the visit in which the
 * player buys new looks. Visit hides the lobby through Away, moves the camera out, and lets the
 * place call PlayNext until the player leaves. PlayNext takes what is waiting in a fixed order:
 * the bar, the presents, the lesson, the farewell and the praise. It compares shownProgress, what
 * the bar has shown, with the progress that HotelDesign reports. When Visit ends, Away brings
 * everything back.
 */
#include "hotels/decor/HotelDesignEditMode.h"
#include "core/EventManager.h"
#include "core/events/ProgressEvents.h"
#include "core/events/TutorialEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "hotels/decor/HotelDesign.h"
#include "hotels/decor/HotelDesignLobby.h"
#include "meta/lessons/Lesson.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "state/wallet/WalletController.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<HotelDesignEditMode>;

static constexpr float cameraZoomDuration = 0.5f;
static constexpr int milestonesPerPage = 3;
static constexpr const char* allDone = "HotelDesignDone";

void HotelDesignEditMode::Describe(Fields& f) {
    f(FIELDS(place, renovationRoot, readyHotelRoot, hiddenInEditMode, screen, bar, exitButton));
}

void HotelDesignEditMode::OnEnable() {
    Listen<&HotelDesignEditMode::Refresh>(design.OnChanged);
    Listen<&HotelDesignEditMode::ExplainBrushes>(place->OnCannotPay);
    screen->SetActive(false);
    place->SetBubblesShown(false);
    Refresh();
}

/// The rooms follow the feature's setting, which may come late.
void HotelDesignEditMode::Refresh() {
    const bool isActive = design.Here();
    renovationRoot->SetActive(isActive);
    readyHotelRoot->SetActive(!isActive);
    // During a visit the place is left as it is, although each purchase fires the event that leads
    // here.
    if (isActive && !isVisiting) place->Show(design);
}

void HotelDesignEditMode::ExplainBrushes() { windows.ShowWindow<HotelDesignBrushInfoWindow>("hotel_design"); }

/// Lobby and people are away for as long as this lives. They go on: the lobby would end the visit otherwise.
class HotelDesignEditMode::Away {
public:
    explicit Away(HotelDesignEditMode& mode) : mode(&mode) {
        mode.isVisiting = true;
        // The old values are kept for each node, because some may have been faint or disabled
        // before. Bringing them all back to full would change those.
        for (const Ref<Node>& each : mode.hiddenInEditMode)
            if (each) hidden.emplace_back(each, std::pair(std::exchange(each->alpha, 0.f), std::exchange(each->isInteractable, false)));
        if (mode.lobby) mode.lobby->Hide(false, true);
        Tell(true);
    }
    // Runs at the end of the visit, and also if its coroutine is destroyed halfway, so the lobby
    // can't stay hidden. The scene may be gone by then: each node is checked, and so is the mode
    // itself, but the events are fired either way.
    ~Away() {
        for (const auto& [each, before] : hidden)
            if (each) std::tie(each->alpha, each->isInteractable) = before;
        Tell(false);
        if (!mode) return;
        mode->isVisiting = false;
        mode->lesson = nullptr;
        mode->screen->SetActive(false);
        mode->place->SetBubblesShown(false);
        if (mode->lobby) mode->lobby->Show();
    }

private:
    static void Tell(bool isOpen) {
        EventManager::Fire(HotelDesign_EditModeChanged{isOpen});
        EventManager::Fire(CameraSizeChanged{});
    }
    Ref<HotelDesignEditMode> mode;
    std::vector<std::pair<Ref<Node>, std::pair<float, bool>>> hidden;
};

Task<> HotelDesignEditMode::Visit(std::shared_ptr<Lesson> begun) {
    const HotelDesignInfo* hotel = design.Here();
    if (!hotel) co_return;
    // Made before the lesson is stored, since its end clears the lesson. When there is nothing to
    // make new, the visit is over before anything is hidden.
    const Away away(*this);
    lesson = std::move(begun);
    camera->AutoZoom(camera->OuterBounds(), cameraZoomDuration, false);
    co_await RealSeconds(cameraZoomDuration);
    // What was new before the visit counts as shown, so the bar grows just for looks that come
    // during it.
    shownProgress = design.Progress(*hotel);
    place->Show(design);
    screen->SetActive(true);
    place->SetBubblesShown(true);
    ShowPage();
    co_await place->Stay([this] { return PlayNext(); });
    screen->SetActive(false);
    place->SetBubblesShown(false);
    camera->AutoZoom(camera->LobbyBoundsSampled(), cameraZoomDuration, true);
    co_await RealSeconds(cameraZoomDuration);
}

/// After each new look: the bar, what it has reached, and what there is to learn.
Task<bool> HotelDesignEditMode::PlayNext() {
    // Asked again each time, because the feature can be switched off while he is here. The place
    // is then left.
    const HotelDesignInfo* hotel = design.Here();
    if (!hotel) co_return place->Leave(), false;
    // Each call shows one thing and then returns. The bar comes before the presents, so he sees it
    // reach the milestone first.
    if (design.Progress(*hotel) != shownProgress) {
        co_await GrowBar();
        co_return true;
    }
    // Taking them empties the list, so they are shown once. They are in the wallet already, and
    // this is just the showing.
    if (const CashData presents = design.TakePresents(); !presents.IsEmpty()) {
        if (lesson) lesson->LetPlayerAct(true);
        co_await awards.GivingOutAwardAsync({.CashData = presents, .NeedSkipChest = true, .AnalyticsSource = "hotel_design"});
        if (lesson) lesson->LetPlayerAct(false);
        // The milestones now count as received, and the next one may be on another page.
        ShowPage();
        co_return true;
    }
    if (!design.IsDone(tutorId) && design.CanAffordAny()) co_return co_await Teach();
    // Reached when the lesson has been learned or there is nothing he can pay for. What is left of
    // it is to show the way out.
    if (lesson) co_await TeachExit();
    if (!design.IsAllNew(*hotel) || design.IsDone(allDone, hotel->hotelId)) co_return false;
    // Saved before the praise is spoken, so that leaving in the middle doesn't bring it back.
    design.SetDone(allDone, hotel->hotelId);
    Lesson praise(allDone);
    co_await praise.Step({.says = "RenovationHotel/Design/Done", .who = TalkerPortrait::Elizabeth});
    praise.End();
    co_return true;
}

// The bar

/// Three presents at a time, among them the next one.
void HotelDesignEditMode::ShowPage() {
    const HotelDesignInfo* hotel = design.Here();
    if (!hotel || hotel->milestones.empty()) return;
    const std::vector<DesignMilestoneData>& all = hotel->milestones;
    const int count = int(all.size());
    // The first milestone beyond the shown progress, or the count of them when all are reached.
    const int next = int(std::ranges::find_if(all, [this](const auto& each) { return each.upgradesCount > shownProgress; }) - all.begin());
    // Whole division finds the start of the page: if the next is number 4, then 4 / 3 * 3 gives 3,
    // and the page holds 3, 4 and 5. The limit keeps the last page when nothing is left, so that 6
    // reached milestones show 3 to 5 and not an empty page.
    const int first = std::min(next, count - 1) / milestonesPerPage * milestonesPerPage;
    // The page begins where the one before ended, so its first stretch is measured from that
    // milestone's count.
    pageStart = first > 0 ? all[std::size_t(first - 1)].upgradesCount : 0;
    pageTargets.clear();
    std::vector<RewardMilestone> shown;
    for (int i = first; i < std::min(first + milestonesPerPage, count); ++i) {
        const DesignMilestoneData& each = all[std::size_t(i)];
        pageTargets.push_back(each.upgradesCount);
        // The targets stand at 1, 2 and 3, evenly spaced whatever their counts are. StepsAlong
        // gets the real counts to place the progress among them.
        shown.push_back({.targetScore = float(pageTargets.size()), .isReceived = design.IsReceived(*hotel, each), .reward = each.reward});
    }
    bar->RefreshView(std::move(shown), float(pageTargets.size()), StepsAlong(pageTargets, pageStart, shownProgress));
}

Task<> HotelDesignEditMode::GrowBar() {
    // PlayNext has just made sure that there is a hotel here. The exchange keeps the old value for
    // the gain: from 3 to 5 the bar is told 2.
    const int before = std::exchange(shownProgress, design.Progress(*design.Here()));
    co_await bar->ShowProgressChange(
        StepsAlong(pageTargets, pageStart, shownProgress), [](int) { return Task<>(); }, shownProgress - before);
}

// The lesson

/// The first room that he can pay for. He has learned it as soon as that is new.
Task<bool> HotelDesignEditMode::Teach() {
    WalletController& wallet = Inject();
    if (!lesson) lesson = std::make_shared<Lesson>(tutorId);
    // A copy of its own keeps the lesson alive through the wait, even if the member is cleared
    // meanwhile.
    const std::shared_ptr<Lesson> running = lesson;
    for (const PlacedThing& thing : design.Things()) {
        const Ref<PlaceBubble> bubble = place->BubbleOf(thing.id);
        // Skips rooms that have nothing to buy, no bubble to point at, or a price beyond his
        // purse.
        if (thing.next.empty() || !bubble || !wallet.CanAfford(thing.price)) continue;
        const bool isPressed = co_await running->Step({.says = "RenovationHotel/RenovationHotel3/Tutorial/Hostes_2",
                                                       .at = {{bubble->button->node}},
                                                       .who = TalkerPortrait::Elizabeth,
                                                       .stands = TalkerAnchor::BottomRight});
        // After the press the lesson is kept, and a later PlayNext goes on with it in TeachExit.
        // Without one it is dropped and not marked as learned, so it can begin anew.
        if (isPressed) design.SetDone(tutorId);
        else lesson = nullptr;
        co_return isPressed;
    }
    lesson = nullptr;
    co_return false;
}

Task<> HotelDesignEditMode::TeachExit() {
    // Taken out of the member first, so the way out is shown once and PlayNext finds no lesson
    // afterwards.
    const std::shared_ptr<Lesson> running = std::exchange(lesson, nullptr);
    if (co_await running->Step({.says = "RenovationHotel/RenovationHotel3/Tutorial/Hostes_3",
                                .at = {{exitButton->node}},
                                .who = TalkerPortrait::Elizabeth,
                                .stands = TalkerAnchor::BottomRight,
                                .isLast = true}))
        running->End();
}

}
