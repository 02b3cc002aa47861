#pragma once
#include "engine/ui/Button.h"
#include "shop/RewardByAdWindow.h"
#include "shop/TicketWindow.h"
#include "ui/windows/AgreeWindowBase.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

class BattlePassModel;
class GivingOutAwardsController;
class PrettyTimer;

/// Tells that a season begins. The cook and the hostess talk about it.
class BattlePassStartWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnAgreeButtonClick() override;

private:
    void OnSeasonEnded() { ForceHide(); }
    Task<> Talk();

    Ref<Image> emblem;
    Ref<PrettyTimer> timer;
    BattlePassModel& season = Inject();
    WindowManager& windows = Inject();
};

/// The rules, in three pictures.
class BattlePassRulesWindow : public TournamentInfoWindow {
public:
    void Setup() { TournamentInfoWindow::Setup("BattlePass"); }
};

/// Sells the season's ticket. Its first present comes at once.
class PurchaseBattlePassTicketWindow : public TicketWindow {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Pass& Road() const override;
    std::string OfferId() const override;
    CashData Goods() const override;
    std::vector<BattlePassGoldenTicketSlotsType> Slots() const override;
    std::optional<ItemVisualData> SpecialSlot(BattlePassGoldenTicketSlotsType kind) const override;
    bool IsOver() const override;
    void OnTicket() override;

    Ref<Text> description;
    BattlePassModel& season = Inject();
    GivingOutAwardsController& awards = Inject();
};

/// Leads from the window that sells lives to the ticket, which brings some that come back by themselves.
class BattlePassAdditionalWindowWidget : public Button {
protected:
    void OnCreate() override;

private:
    void OnPressed();
    WindowManager& windows = Inject();
};

/// Shows it while there is a ticket to be had.
class BattlePassTicketPlace : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();
    Ref<BattlePassAdditionalWindowWidget> button;
    BattlePassModel& season = Inject();
};

/// Offers a present for an ad, or at once with the ticket.
class BattlePassRewardByAdsWindow : public RewardByAdWindow {
public:
    void Setup(int mark, PassLine line);

private:
    void Watch(int mark, PassLine line) override;
};

}
