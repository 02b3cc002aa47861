/*
 * Leads the player through the attic. TeachStart goes from the house to the first served guest in
 * rounds of dropping, merging and waiting for an order. Accompany begins when the attic window is
 * shown and looks every half second for a later lesson that is due. What has been learned is kept
 * as completed scenarios, so a lesson that was broken off can come again. In the teaching steps
 * false mostly means that the player has left, and true that the teaching may go on, even if there
 * was nothing to show.
 */
#include "headquarters/attic/AtticLessons.h"
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/events/WindowEvents.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "headquarters/Headquarters.h"
#include "headquarters/attic/AtticInSight.h"
#include "merge/BoardViewController.h"
#include "merge/DizerUzuzaMainWindow.h"
#include "merge/MergeWindows.h"
#include "meta/lessons/Lesson.h"
#include "state/wallet/WalletController.h"
#include "ui/scenes/Waypoint.h"
#include <algorithm>
#include <memory>

namespace velmora {

static const Installer atticLessonsInstaller("AtticLessons", [](Container& c) {
    c.Single<AtticLessons>();
    AtStart<AtticLessons>(c);
});

static constexpr const char* wayUp = "Merge_Widget";
static constexpr const char* decorLesson = "HQ_DecorTutor";
static constexpr const char* giftPaid = "Added_Bonus_MergeEnergy";
static constexpr const char* chipDropped = "Merge_Tutor_Chip_Dropped";
// The number of tries serves twice: for the drags in one round of merging, and for the starts of
// one later lesson during a visit.
static constexpr int firstIngredients = 15, mostRounds = 3, mostTries = 3;
static constexpr double longestSearch = 5, longestRest = 5;   // seconds
static constexpr int ordersUntilMarket = 26;
static constexpr const char* barrenTree = "Fruit_6";

AtticLessons::AtticLessons() { Listen<&AtticLessons::OnWindowShown>(); }

bool AtticLessons::IsLearned(const std::string& lesson) const {
    // Either record is enough, that of the house or that of the attic.
    return house.IsScenarioCompleted(lesson) || attic.IsTutorCompleted(lesson);
}

bool AtticLessons::IsStartDue() const {
    WalletController& wallet = Inject();
    // Before the gift is paid the player counts as able to cook, since TeachStart brings it.
    // Afterwards he needs some energy left, or the lesson would lead him to cupboards he can't
    // use.
    const bool canCook = !house.IsScenarioCompleted(giftPaid) || wallet.GetItemCount(ItemIds::HeadquartersMergeEnergy) > 0;
    return house.IsScenarioCompleted(decorLesson) && !IsLearned(startLesson) && canCook && !Waypoint::GetAll(wayUp).empty();
}

// The first guest

using LessonRef = std::shared_ptr<Lesson>;
static const WindowType& AtticWindow() { return windowType<DizerUzuzaMainWindow>; }

/// Something waits under a cobweb for its equal, and a cupboard can give that.
static bool NeedsDrop(const AtticInSight& here) {
    const int web =
        here.Find([&](int cell) { return here.board.StateOf(cell) == ChipState::Locked && here.board.ChipAt(cell)->id == here.firstChip; });
    // A pair already in sight needs no drop, and without room or a usable cupboard none can be
    // had.
    return here.FindPair().first < 0 && web >= 0 && !here.board.IsBoardFull() && here.FindCupboard() >= 0;
}

/// The cupboard gives what fits. On a full board something that nobody wants makes room.
static Task<bool> TeachCupboard(LessonRef lesson) {
    Headquarters& house = Inject();
    const AtticInSight here;
    // In later rounds the first drop is already recorded, and the cupboard is shown again only if
    // the board needs another.
    if (house.IsScenarioCompleted(chipDropped) && !NeedsDrop(here)) co_return true;
    // Nothing can drop on a full board. If nothing can be put aside either, the lesson goes on to
    // merging with what lies there.
    if (here.board.IsBoardFull() && !here.board.PutAside(here.FindUnwanted())) co_return true;
    const int cupboard = here.FindCupboard();
    if (cupboard < 0) co_return true;
    if (!co_await lesson->Step({.at = {{here.ChipNode(cupboard)}}, .window = AtticWindow()})) co_return false;
    // The forced chip holds for this single use and is cleared right after it, so later drops are
    // not bound to it.
    here.board.forcedDrop = here.firstChip;
    const bool isDropped = here.board.UseChip(cupboard) == MergeBoard::Use::Done;
    here.board.forcedDrop.clear();
    if (isDropped) house.SetScenarioCompleted(chipDropped);
    // After a drop the generators stay locked, so the player can't fill the board instead of
    // merging. TeachMerging lifts this when it finds no pair, and TeachStart at the latest when it
    // ends.
    here.board.areGeneratorsLocked = isDropped;
    co_return true;
}

static Task<bool> TeachMerging(LessonRef lesson) {
    const AtticInSight here;
    const double latest = Clock::RealNow() + longestSearch;
    // Waits at most 5 seconds for a pair, and less if the attic is closed or covered.
    co_await Until([&] { return here.FindPair().first >= 0 || !here.IsOpen() || Clock::RealNow() > latest; });
    if (here.FindPair().first < 0) here.board.areGeneratorsLocked = false;
    else co_await RealSeconds(1);   // it flies
    for (int attempt = 0; attempt < mostTries; ++attempt) {
        // Looked up again for each try, because the chips may lie elsewhere after a failed drag.
        const auto [free, web] = here.FindPair();
        if (free < 0) break;
        // A copy, since the chip in this cell is another one after a merge.
        const std::string twin = here.board.ChipAt(web)->id;
        const LessonStep drag{.says = attempt ? "" : "HQ/TutorialMergeHQ1/Rez/Step4",
                              .at = {{here.ChipNode(free)}, {here.ChipNode(web)}},
                              .stands = TalkerAnchor::TopLeft,
                              .tap = LessonTap::DragsIt,
                              .window = AtticWindow()};
        if (!co_await lesson->Step(drag)) co_return false;
        // The same id as before means that the drag merged nothing, so it is shown again, this
        // time without words.
        if (!here.board.ChipAt(web) || here.board.ChipAt(web)->id != twin) break;   // they have become something finer
        co_await RealSeconds(0.5);
    }
    co_return here.IsOpen();
}

/// He plays as he likes until somebody can be served. None: for some seconds there was nothing left to do.
static Task<Ref<Node>> WaitForOrder() {
    const AtticInSight here;
    // The 5 seconds count only rest. Whenever something can still be done the clock starts anew,
    // so a player who keeps merging is not hurried.
    for (double restsSince = Clock::RealNow(); here.window && Clock::RealNow() < restsSince + longestRest; co_await NextFrame()) {
        if (const Ref<Node> serve = here.ReadyServeButton()) co_return serve;
        // A complete order counts as busy even while its button can't be pressed yet.
        const bool isBusy =
            !here.IsOpen() || here.view->IsDragging() || here.FindPair().first >= 0 || here.orders.CompleteOrdersCount() > 0;
        if (isBusy) restsSince = Clock::RealNow();
        // Closing the attic also gives an empty node; the caller tells it from a rest by asking
        // for the window again.
        if (!here.windows.IsWindowOpened<DizerUzuzaMainWindow>()) co_return {};
    }
    co_return {};
}

Task<bool> AtticLessons::TeachStart() {
    const LessonRef lesson = std::make_shared<Lesson>(startLesson);
    isTeachingStart = true;
    // Resets the flag on each way out of the coroutine, also when the player leaves in the middle.
    const AtEnd taught([this] { isTeachingStart = false; });
    attic.SetCanShowLobbyWidget(true);   // also for who breaks off and goes up by himself
    if (!house.IsScenarioCompleted(giftPaid)) {
        WalletController& wallet = Inject();
        // The gift is marked as paid in the same go. A lesson that was broken off and begins again
        // finds the mark and doesn't pay the 15 a second time.
        house.SetScenarioCompleted(giftPaid);
        wallet.Payroll({{ItemIds::HeadquartersMergeEnergy, firstIngredients}}, {startLesson, giftPaid});
    }
    if (!co_await lesson->Play(
            {{.says = "HQ/TutorialMergeHQ1/Rez/Step1", .at = {wayUp}},
             {.says = "HQ/TutorialMergeHQ1/Rez/Step2", .window = AtticWindow()},
             {.says = "HQ/TutorialMergeHQ1/Rez/Step3", .at = {"ingredientsCounter"}, .tap = LessonTap::Anywhere, .window = AtticWindow()}}))
        co_return false;
    MergeBoard& board = Inject();
    // Whatever ends the rounds, the generators must not stay locked by the lesson.
    const AtEnd opened([&board] { board.areGeneratorsLocked = false; });
    for (int round = 0; round < mostRounds; ++round) {
        if (!co_await TeachCupboard(lesson) || !co_await TeachMerging(lesson)) co_return false;
        // Between the guided steps the player is free; the lesson takes over again as soon as the
        // wait is over.
        lesson->LetPlayerAct(true);
        const Ref<Node> serve = co_await WaitForOrder();
        lesson->LetPlayerAct(false);
        if (!windows.IsWindowOpened<DizerUzuzaMainWindow>()) co_return false;
        if (serve) {
            co_await RealSeconds(1);
            const bool isServed =
                co_await lesson->Step({.says = "HQ/TutorialMergeHQ1/Rez/Step6", .at = {{serve}}, .window = AtticWindow()});
            // A serving step that was broken off leaves the lesson without its end, and the caller
            // gets false.
            if (isServed) lesson->End();
            co_return isServed;
        }
        // Nobody could be served. Another round makes sense only if a cupboard can still give what
        // a web waits for.
        if (!NeedsDrop(AtticInSight())) break;
    }
    // After the last round, or with nothing left to teach, the lesson ends as if the guest had
    // been served, so that it doesn't hold the player up.
    lesson->End();
    co_return true;
}

// What comes up later

namespace {

struct LaterLesson {
    const char* id;
    bool (*isDue)(const AtticInSight& here);
    Task<bool> (*teach)(AtticInSight here, LessonRef lesson);
};

/// The first present lies on the stairs.
Task<bool> TeachStairs(AtticInSight here, LessonRef lesson) {
    co_await RealSeconds(2);   // the banknotes fly
    if (!co_await lesson->Step(
            {.says = "HQ/TutorialMergeHQ2/Rez/Step1", .at = {"banknotesCounter"}, .tap = LessonTap::Anywhere, .window = AtticWindow()}))
        co_return false;
    // Accompany keeps this window locked until the lesson comes, and it is waiting for this task
    // meanwhile, so it can't lock it again in between.
    here.model.isProgressWindowLocked = false;
    co_await here.windows.ShowWindowCoroutine<DizerUzuzaProgressWindow>("tutor");
    // If the first present was not taken, the lesson has failed; it uses up a try and may come
    // again.
    co_return here.model.IsReceived(0) &&
        co_await lesson->Step(
            {.says = "HQ/TutorialMergeHQ2/Rez/Step3", .at = {"coinsCounter"}, .tap = LessonTap::Anywhere, .window = AtticWindow()});
}

int FindResting(const AtticInSight& here) {
    return here.Find([&](int cell) { return here.board.StateOf(cell) == ChipState::Reloading; });
}

/// Once it is filled at once for nothing.
Task<bool> TeachRefilling(AtticInSight here, LessonRef lesson) {
    // The step points at a button in the hint of a chip, so the resting chip is selected first and
    // the hint gets half a second.
    here.view->Select(FindResting(here));
    co_await RealSeconds(0.5);
    co_return co_await lesson->Step({.says = "HQ/TutorialMergeHQ3/Rez/Step1",
                                     .at = {"ChipHint/crystalButton"},
                                     .stands = TalkerAnchor::BottomRight,
                                     .window = AtticWindow()});
}

Task<bool> TeachMarket(AtticInSight here, LessonRef lesson) {
    if (!co_await lesson->Step({.says = "HQ/TutorialMergeHQ4/Rez/Step1", .at = {"storeButton"}, .window = AtticWindow()})) co_return false;
    // The second step belongs to the store window, which the first one led to.
    co_return co_await lesson->Step({.says = "HQ/TutorialMergeHQ4/Rez/Step2",
                                     .at = {"updateButton"},
                                     .tap = LessonTap::Anywhere,
                                     .window = windowType<DizerUzuzaStoreWindow>});
}

Task<bool> TeachBin(AtticInSight here, LessonRef lesson) {
    // The bin is in the hint of the selected chip. The lesson is due only while FindUnwanted finds
    // a cell.
    here.view->Select(here.FindUnwanted());
    co_await RealSeconds(1);
    co_return co_await lesson->Step({.says = "HQ/TutorialMergeHQ5/Rez/Step1",
                                     .at = {"ChipHint/buttonTrash"},
                                     .stands = TalkerAnchor::BottomRight,
                                     .tap = LessonTap::Anywhere,
                                     .window = AtticWindow()});
}

int FindTree(const AtticInSight& here) {
    // A tree that can't be dragged, such as one still under a web, doesn't count.
    return here.Find([&](int cell) { return here.board.CanBeDragged(cell) && here.board.ChipAt(cell)->id == barrenTree; });
}

Task<bool> TeachTree(AtticInSight here, LessonRef lesson) {
    co_await RealSeconds(1);
    co_return co_await lesson->Step({.says = "HQ/TutorialMergeHQ6/Rez/Step1",
                                     .at = {{here.ChipNode(FindTree(here))}},
                                     .stands = TalkerAnchor::TopLeft,
                                     .tap = LessonTap::Anywhere,
                                     .window = AtticWindow()});
}

/// In their order. All wait for the first.
const LaterLesson laterLessons[] = {
    {AtticLessons::progressLesson, [](const AtticInSight& here) { return here.model.IsAvailableToReceive(0); }, &TeachStairs},
    {"HQ_MergeGeneratorCooldownTutor",
     [](const AtticInSight& here) { return !here.model.WasFirstFreeReloadSpeedUpUsed() && FindResting(here) >= 0; }, &TeachRefilling},
    {"HQ_MergeShopTutor",
     [](const AtticInSight& here) {
         // Goes by the number of an order, not by how many were served: an active order 25 is too
         // early, 26 is enough.
         return std::ranges::any_of(here.orders.ActiveOrders(),
                                    [](const OrderSaveData& order) { return order.uniqueId >= ordersUntilMarket; });
     },
     &TeachMarket},
    {"HQ_MergeBoardFullTutor", [](const AtticInSight& here) { return here.board.IsBoardFull() && here.FindUnwanted() >= 0; }, &TeachBin},
    {"HQ_MergeDisappearingGeneratorTutor", [](const AtticInSight& here) { return FindTree(here) >= 0; }, &TeachTree}};

}

void AtticLessons::OnWindowShown(const Window_Show& shown) {
    // The window may be shown again while the loop still runs; the flag keeps a second loop from
    // starting beside it.
    if (shown.Window->Is<DizerUzuzaMainWindow>() && !isAccompanying) Accompany();
}

/// As long as he is up there.
Task<> AtticLessons::Accompany() {
    isAccompanying = true;
    // When the visit ends, both the flag and the lock of the progress window are taken back.
    const AtEnd gone([this] { isAccompanying = attic.isProgressWindowLocked = false; });
    // Counted per visit: who goes away and comes back has three tries for each lesson again.
    OrderedMap<std::string, int> tries;
    for (; windows.IsWindowOpened<DizerUzuzaMainWindow>(); co_await RealSeconds(0.5)) {
        // Made anew each round, as it holds the window and view it found when it was made.
        const AtticInSight here;
        // After three failed tries the lock opens, so the player can get at his presents without
        // the lesson.
        attic.isProgressWindowLocked = !IsLearned(progressLesson) && tries.Get(progressLesson) < mostTries;
        // Each continue still runs the half-second wait in the head of the loop, so it never
        // spins.
        if (!IsLearned(startLesson) || !here.IsOpen() || here.view->IsDragging()) continue;
        // Who has taken the first present by himself knows the stairs.
        if (!IsLearned(progressLesson) && !here.model.Marks().empty() && here.model.IsReceived(0))
            house.SetScenarioCompleted(progressLesson);
        // The first in the list that is not learned, has tries left and fits the moment; the order
        // of the list is the order of rank.
        const auto due = std::ranges::find_if(laterLessons, [&](const LaterLesson& each) {
            return !IsLearned(each.id) && tries.Get(each.id) < mostTries && each.isDue(here);
        });
        // Later lessons wait until the one about progress is learned, even if its tries are used
        // up. Taking the first present unaided settles that too.
        if (due == std::end(laterLessons) || (due != std::begin(laterLessons) && !IsLearned(progressLesson))) continue;
        // Counted before the teaching, so that a lesson broken off costs a try as well.
        ++tries[due->id];
        const LessonRef lesson = std::make_shared<Lesson>(due->id);
        // A failed lesson is not recorded and stays due for the next round.
        if (!co_await due->teach(here, lesson)) continue;
        house.SetScenarioCompleted(due->id);
        lesson->End();
    }
}

}
