/*
 * Runs the main window of the merge board, between its widgets and the models of board, orders and
 * progress. OnCreate ties the widgets' callbacks to handlers, and OnEnable adds those of orders
 * and model. Setup fills the window; after that a change of orders goes through OnOrdersChanged,
 * which seats guests, marks wanted chips on the board and redraws the storage, while a change of
 * the model goes to ShowChest. A coroutine started when the window shows waits for pending rewards
 * and opens the progress window for them.
 */
#include "merge/DizerUzuzaMainWindow.h"
#include "core/sound/Sound.h"
#include "core/time/TimeController.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "merge/BoardViewController.h"
#include "merge/ChipHintWidget.h"
#include "merge/ChipStorageWidget.h"
#include "merge/MergeBoard.h"
#include "merge/MergeOffer.h"
#include "merge/MergeWindows.h"
#include "meta/lessons/ScreenLock.h"
#include "state/wallet/WalletController.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<DizerUzuzaMainWindow> dizerUzuzaMainWindow;
static constexpr int eveningHour = 20, morningHour = 7;   // between them it rains on the roof

void DizerUzuzaMainWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(boardView, hint, customers, storageButton, chestButton, chestText, chestReward, storeButton, progressButton));
}

void DizerUzuzaMainWindow::OnCreate() {
    WindowController::OnCreate();
    hint->Init(*boardView);
    Listen<&DizerUzuzaMainWindow::ShowInfo>(hint->OnInfo);
    Listen<&DizerUzuzaMainWindow::OnNotice>(boardView->OnNotice);
    Listen<&DizerUzuzaMainWindow::OnIngredientsEnd>(boardView->OnIngredientsEnd);
    for (const Ref<MergeOrderWidget>& customer : customers) {
        Listen<&DizerUzuzaMainWindow::Serve>(customer->OnServeClick);
        Listen<&DizerUzuzaMainWindow::ShowInfo>(customer->OnTaskClick);
        // A guest's wishes are marked on the board only once he has arrived, so the marks are
        // worked out again at that moment.
        Listen<&DizerUzuzaMainWindow::OnOrdersChanged>(customer->OnArrived);
    }
    Listen<&DizerUzuzaMainWindow::Unpack>(storageButton->OnClick);
    Listen<&DizerUzuzaMainWindow::OpenChest>(chestButton->OnClick);
    Listen<&DizerUzuzaMainWindow::OpenStore>(storeButton->OnClick);
    Listen<&DizerUzuzaMainWindow::OpenProgress>(progressButton->OnClick);
}

void DizerUzuzaMainWindow::OnEnable() {
    MergeWindow::OnEnable();
    Listen<&DizerUzuzaMainWindow::OnOrdersChanged>(orders.OnUpdateStatus);
    Listen<&DizerUzuzaMainWindow::ShowChest>(model.OnDataUpdated);
    Sound::PlayMusic(AudioEvent::SwmBackgroundMusic);
    const int hour = time.DateTimeNowUtc().ToLocal().Hour();
    // The night goes over midnight, so one side is enough: at 23 and at 3 it rains, at 12 it
    // doesn't. The hour is the player's local one.
    if (hour >= eveningHour || hour < morningHour) Sound::StartLoop(AudioEvent::AtticRain, this);
}

void DizerUzuzaMainWindow::OnDisable() {
    // The loop was started with this window as its owner, and is stopped by the same one.
    Sound::StopLoop(this);
    MergeWindow::OnDisable();
}

void DizerUzuzaMainWindow::Setup() {
    boardView->Setup();
    // All seats are emptied first, so that ShowCustomers fills them anew from the active orders.
    for (const Ref<MergeOrderWidget>& customer : customers) customer->SetActive(false);
    // Taken over before ShowChest compares it, or the first showing could announce stairs that
    // aren't new.
    shownStairs = model.RewardLineIndex();
    // Seats the guests who are already there as not new; OnOrdersChanged would otherwise bring
    // them in as newcomers.
    ShowCustomers(false);
    OnOrdersChanged();
    ShowChest();
}

void DizerUzuzaMainWindow::OnStartShowWindow() {
    model.SetCanShowLobbyWidget(true);   // who has been here knows the way
    Run(HandOutPresents());
}

Task<> DizerUzuzaMainWindow::HandOutPresents() {
    for (std::size_t refused = 0;;) {
        // The window waits until nothing is dragged, flying or locked and no other window is in
        // front. `refused` is copied into the test, so each round compares with the count of its
        // own time.
        co_await Until([this, refused] {
            return IsShown() && manager.CurrentWindow() == this && !boardView->IsDragging() && !flying.IsFlying() && !ScreenLock::IsAny() &&
                   !model.isProgressWindowLocked && model.GetAllPendingRewards().size() > refused;
        });
        co_await manager.ShowWindowCoroutine<DizerUzuzaProgressWindow>("merge");
        // What is still pending now doesn't open the window again by itself: with 2 left over, it
        // waits for a third. If all were taken, the next single reward is enough.
        refused = model.GetAllPendingRewards().size();
    }
}

// Guests

/// Whoever has no place at the counter waits outside until somebody leaves.
void DizerUzuzaMainWindow::ShowCustomers(bool areNew) {
    for (const OrderSaveData& order : orders.ActiveOrders()) {
        auto isHis = [&](const Ref<MergeOrderWidget>& customer) {
            return customer->node->IsActiveSelf() && customer->OrderId() == order.uniqueId;
        };
        // Whoever sits already keeps his seat, so this may be called again at any change.
        if (std::ranges::any_of(customers, isHis)) continue;
        auto isFree = [](const Ref<MergeOrderWidget>& customer) { return !customer->node->IsActiveSelf(); };
        auto place = std::ranges::find_if(customers, isFree);
        const bool isPlace = order.position >= 0 && order.position < int(customers.size());
        // The order's own position goes before the first free seat: with seats 0 and 2 free,
        // position 2 gets seat 2, while position 1 gets seat 0.
        if (isPlace && isFree(customers[order.position])) place = customers.begin() + order.position;
        if (place == customers.end()) return;
        (*place)->SetActive(true);
        (*place)->Show(order, areNew);
    }
}

void DizerUzuzaMainWindow::OnOrdersChanged() {
    ShowCustomers(true);
    std::vector<std::string> ready;
    for (const Ref<MergeOrderWidget>& customer : customers) {
        if (!customer->node->IsActiveSelf()) continue;
        customer->Refresh();
        if (!customer->IsArrived()) continue;
        const OrderSaveData* order = orders.Find(customer->OrderId());
        // A guest who is leaving still has his seat, though his order may be gone; then there is
        // nothing to ask about. A chip wanted by two guests is listed twice.
        for (int task = 0; order && task < int(orders.ConfigOf(*order).taskConfigs.size()); ++task)
            if (orders.IsTaskReady(*order, task)) ready.push_back(orders.ConfigOf(*order).taskConfigs[task].chipId);
    }
    boardView->SetWanted(std::move(ready));
    storageButton->Refresh();
}

/// All of it is done at the press; then things and banknotes fly.
void DizerUzuzaMainWindow::Serve(int order) {
    if (boardView->IsDragging()) return;
    const auto customer =
        std::ranges::find_if(customers, [&](auto& each) { return each->node->IsActiveSelf() && each->OrderId() == order; });
    if (customer == customers.end() || !orders.Find(order)) return;
    // The guest and his banknotes are taken down before Serve, since the order may not be there to
    // ask afterwards.
    const Ref<MergeOrderWidget> served = *customer;
    const int banknotes = orders.ConfigOf(*orders.Find(order)).banknotsReward;
    boardView->servedTo = served->PlatePlaces();
    Run(SeeOff(served));
    const bool isServed = orders.Serve(order);
    // The plate places are meant for this one serving, so they are cleared whether it succeeded or
    // not.
    boardView->servedTo.clear();
    if (!isServed) return served->Refresh();
    Sound::Play(AudioEvent::SwmOrderComplete);
    if (flying.Launch(ItemIds::HeadquartersMergeBanknote, banknotes, Layout::OnScreen(*served->rewardIcon).Centre()))
        Sound::Play(AudioEvent::SwmBanknotesFly);
}

// The guest is passed by value, because the coroutine goes on after its caller has returned. His
// seat becomes free only when he has walked off, and then whoever waits outside may take it.
Task<> DizerUzuzaMainWindow::SeeOff(Ref<MergeOrderWidget> customer) {
    co_await customer->Leave();
    customer->SetActive(false);
    ShowCustomers(true);
}

void DizerUzuzaMainWindow::ShowInfo(const std::string& chipId) {
    if (!boardView->IsDragging()) manager.ShowWindow<DizerUzuzaChipInfoWindow>("merge", chipId);
}
void DizerUzuzaMainWindow::OnNotice(const std::string& term) { toasts.Invoke(term); }
void DizerUzuzaMainWindow::OnIngredientsEnd() {
    // The offer takes the place of the ingredients window when it opens for this reason, and is
    // told of its display before its window is shown.
    if (!offer.OpensForWantOfIngredients()) return void(manager.ShowWindow<DizerUzuzaIngredientsIncomeWindow>("merge"));
    offer.OnDisplayOffer();
    manager.ShowWindow<DizerUzuzaCyclicOfferWindow>("merge", std::string("auto_show"));
}
void DizerUzuzaMainWindow::OpenStore() { manager.ShowWindow<DizerUzuzaStoreWindow>("merge"); }
void DizerUzuzaMainWindow::OpenProgress() { manager.ShowWindow<DizerUzuzaProgressWindow>("merge"); }

// What waits beside the board

/// What came last comes out first.
void DizerUzuzaMainWindow::Unpack() {
    boardView->storagePlace = storageButton->Position();
    // An empty storage is passed over in silence, and no index of -1 is asked for. The notice
    // comes only when Unpack refuses.
    if (!board.Storage().empty() && !board.Unpack(int(board.Storage().size()) - 1)) OnNotice("Merge/MainWindow/Tips/NoSpace");
}

void DizerUzuzaMainWindow::ShowChest() {
    const int stairs = model.RewardLineIndex();
    // The exchange keeps the new number and hands back the old one, so each rise is told once, and
    // a number that stays or falls is not.
    if (std::exchange(shownStairs, stairs) < stairs) OnNotice("Merge/Progress/NewStairs");   // his banknotes are gone
    const MergeMilestoneConfig* chest = model.GetCurrentCyclicMilestone();
    const MergeMilestoneConfig* before = model.GetPreviousCyclicMilestone();
    chestButton->SetActive(chest);
    if (!chest) return;
    const int start = before ? before->targetScore : 0;
    const bool isOpen = model.Score() >= model.TargetProgressScore();
    chestText->SetActive(isOpen);
    // Counts from the chest before: with that one at 30, this one at 50 and a relative score of
    // 42, it reads 12/20. The cap stops it at 20/20.
    chestText->SetText(Format("{0}/{1}", std::min(model.RelativeCyclicScore(), chest->targetScore) - start, chest->targetScore - start));
    chestButton->node->alpha = isOpen ? 1 : 0.75f;
    // It pulses again with every update of the model as long as the reward waits.
    if (model.IsCyclicMilestoneRewardAvailable()) Tween::Punch(chestButton->node, 0.1f, 0.6f, 3).Play();
}

/// What is in it he is given on the stairs; before that he may look.
void DizerUzuzaMainWindow::OpenChest() {
    if (model.IsCyclicMilestoneRewardAvailable()) return OpenProgress();
    // Rests on ShowChest, which hides the button while there is no cyclic milestone.
    const MergeMilestoneConfig& chest = *model.GetCurrentCyclicMilestone();
    const bool isOpen = model.Score() >= model.TargetProgressScore();
    // Turns the target within the round into one of the whole score: at a score of 142, with 42 of
    // it in this round and a target of 50, the text names 150.
    chestReward->Set(chest.reward, texts.Get(isOpen ? "Merge/Chest/Progress" : "Merge/Chest/Locked",
                                             {{"amount", model.Score() + chest.targetScore - model.RelativeCyclicScore()}}));
    chestReward->ShowTooltip();
}

}
