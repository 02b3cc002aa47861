/*
 * Declares the window that sets the merge board beside its guests, chest, store and storage.
 * Board, orders, model and the other services are injected as references, while the widgets are
 * Ref members that start out unassigned here. Handing out presents and seeing off a customer are
 * Tasks, so they can suspend while the rest of the window goes on.
 */
#pragma once
#include "merge/MergeWindow.h"
#include "merge/OrderWidget.h"

namespace velmora {

// Naming these is enough, because the window holds them only through Ref or a reference; code that
// calls into them must include their headers.
class BoardViewController;
class MergeChipHintWidget;
class MergeChipStorageWidget;
class MergeCyclicOfferController;
class ResourceFlyingController;
class Texts;
class TimeController;
class ToastNotificationsModel;
class TournamentPresentBubbleSummoner;
class WindowManager;

/// The attic: the merge board, the guests before it, and what lies beside it.
class DizerUzuzaMainWindow : public MergeWindow {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnCreate() override;
    void OnStartShowWindow() override;

private:
    /// What he has earned he gets without asking, as soon as nothing else moves.
    Task<> HandOutPresents();
    void ShowCustomers(bool areNew);
    void OnOrdersChanged();
    void Serve(int order);
    Task<> SeeOff(Ref<MergeOrderWidget> customer);
    void ShowInfo(const std::string& chipId);
    void OnNotice(const std::string& term);
    void OnIngredientsEnd();

    void Unpack();
    void ShowChest();
    void OpenChest();
    void OpenStore();
    void OpenProgress();

    Ref<BoardViewController> boardView;
    Ref<MergeChipHintWidget> hint;
    std::vector<Ref<MergeOrderWidget>> customers;   // a place each
    Ref<TournamentPresentBubbleSummoner> chestReward;
    Ref<MergeChipStorageWidget> storageButton;
    Ref<Button> chestButton, storeButton, progressButton;
    Ref<Text> chestText;
    int shownStairs = 0;
    // These references are bound once, at construction, and cannot be pointed elsewhere later.
    MergeBoard& board = Inject();
    MergeOrders& orders = Inject();
    MergeModel& model = Inject();
    ResourceFlyingController& flying = Inject();
    ToastNotificationsModel& toasts = Inject();
    WindowManager& manager = Inject();
    Texts& texts = Inject();
    TimeController& time = Inject();
    MergeCyclicOfferController& offer = Inject();
};
}
