#pragma once
#include "merge/MergeWindow.h"
#include "merge/OrderWidget.h"

namespace velmora {

class BoardViewController;
class DizerUzuzaChipHintWidget;
class DizerUzuzaChipStorageWidget;
class DizerUzuzaCyclicOfferController;
class ResourceFlyingController;
class Texts;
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
    Task<> SeeOff(Ref<DizerUzuzaOrderWidget> customer);
    void ShowInfo(const std::string& chipId);
    void OnNotice(const std::string& term);
    void OnIngredientsEnd();

    void Unpack();
    void ShowChest();
    void OpenChest();
    void OpenStore();
    void OpenProgress();

    Ref<BoardViewController> boardView;
    Ref<DizerUzuzaChipHintWidget> hint;
    std::vector<Ref<DizerUzuzaOrderWidget>> customers;   // a place each
    Ref<TournamentPresentBubbleSummoner> chestReward;
    Ref<DizerUzuzaChipStorageWidget> storageButton;
    Ref<Button> chestButton, storeButton, progressButton;
    Ref<Text> chestText;
    MergeBoard& board = Inject();
    MergeOrders& orders = Inject();
    DizerUzuzaModel& model = Inject();
    ResourceFlyingController& flying = Inject();
    ToastNotificationsModel& toasts = Inject();
    WindowManager& manager = Inject();
    Texts& texts = Inject();
    DizerUzuzaCyclicOfferController& offer = Inject();
};
}
