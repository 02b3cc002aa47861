/*
 * Connects the two logbooks, main and temporary, with the wallet, the shop and the analytics. The
 * wallet controller turns item ids into stamps and tickets of a logbook: an id with a type prefix
 * goes to the logbook of that type, a plain one to the logbook in play. The offers put that prefix
 * on the tickets they sell, and Payroll reads it again when the purchase is paid. Changes travel
 * back as events of the logbooks, which the wallet controller passes to the inventory and
 * LogbookReports to the analytics.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/Log.h"
#include "expedition/logbook/ExpeditionBattlePassController.h"
#include "shop/OfferKind.h"
#include "state/wallet/BranchedItems.h"
#include "state/wallet/IExternalWalletController.h"
#include "state/wallet/WalletController.h"
#include "state/wallet/WalletEventsHelper.h"

namespace velmora {

namespace {

/// Stamps and the ticket are items. "ExpeditionType[Temporary]_ExpeditionBattlePassTicket" is that of a certain expedition; without one
/// that in play is meant. Only stamps are a price.
class ExpeditionBattlePassWalletController : public IExternalWalletController {
public:
    // The events don't say from which logbook they come, so main and temporary have a handler
    // each, which adds it.
    ExpeditionBattlePassWalletController() {
        wallet.SubscribeExternalController(*this);
        Listen<&ExpeditionBattlePassWalletController::OnMainTokens>(logbooks.main.TotalTokensScoreUpdated);
        Listen<&ExpeditionBattlePassWalletController::OnTemporaryTokens>(logbooks.temporary.TotalTokensScoreUpdated);
        Listen<&ExpeditionBattlePassWalletController::OnMainTicket>(logbooks.main.TicketPurchaseStateChanged);
        Listen<&ExpeditionBattlePassWalletController::OnTemporaryTicket>(logbooks.temporary.TicketPurchaseStateChanged);
    }

    bool CanAfford(const CashData& price, const WalletTarget&) override {
        const int tokens = price.GetItemAmount(ItemIds::ExpeditionBattlePassToken);
        // A price without stamps passes here even when no logbook is active, since this controller
        // has nothing to charge for it. With 26 stamps a price of 20 passes; with the 6 that
        // remain it doesn't.
        return tokens <= 0 || (logbooks.IsActive() && logbooks.InPlay().TotalTokenScore() >= tokens);
    }
    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override {
        // Tested before anything is taken, so a refused debit leaves the score as it was.
        if (!CanAfford(price, target)) return false;
        if (const int tokens = price.GetItemAmount(ItemIds::ExpeditionBattlePassToken); tokens > 0)
            logbooks.InPlay().AddTotalTokenScore(-tokens, message);
        return true;
    }
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) override {
        if (const int tokens = price.GetItemAmount(ItemIds::ExpeditionBattlePassToken); tokens > 0)
            logbooks.InPlay().AddTotalTokenScore(tokens, message);
    }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) override {
        for (const auto& [id, amount] : reward.Items()) {
            const auto typed = TryExtractExpeditionTypeItem(id);
            // Such an id is logged and then goes on as a plain one. With its prefix it equals
            // neither the ticket nor the stamps, so it is skipped below.
            if (!typed && id.starts_with("ExpeditionType["))
                Log::Error("[ExpeditionBattlePass] Cannot grant '{0}' via compensation. Expedition type prefix is invalid.", id);
            const std::string_view item = typed ? typed->itemId : std::string_view(id);
            const bool isTicket = item == ItemIds::ExpeditionBattlePassTicket;
            if (!isTicket && item != ItemIds::ExpeditionBattlePassToken) continue;
            ExpeditionBattlePassModel* logbook = typed ? logbooks.OfType(typed->expeditionType) : &logbooks.InPlay();
            // Only a typed id can end up here without a logbook, as InPlay() is a reference; that
            // is why typed may be read in this branch. Of negative amounts, a plain ticket is
            // taken away, a typed item is refused with an error and plain stamps are ignored. An
            // amount of 0 changes nothing.
            if (!logbook)
                Log::Error("[ExpeditionBattlePass] Cannot grant '{0}' via compensation. Unknown expedition type '{1}'.", id,
                           typed->expeditionType);
            else if (typed && amount < 0)
                Log::Error("[ExpeditionBattlePass] Cannot grant '{0}' via compensation. Negative amount is not supported.", id);
            else if (isTicket && amount < 0) logbook->SetIsTicketPurchased(false, message);
            else if (isTicket && amount > 0) logbooks.ReceiveTicket(*logbook, message);
            else if (amount > 0) logbooks.ReceiveTokens(*logbook, amount, message);
        }
    }
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) override {
        for (const auto& [id, amount] : reward.Items()) {
            // The type is stripped for the comparison alone. The prediction keeps the full id, so
            // a typed ticket stays apart from a plain one. Stamps are predicted while a logbook is
            // active, the key if the logbook in play has a chest.
            const auto typed = TryExtractExpeditionTypeItem(id);
            const std::string_view item = typed ? typed->itemId : std::string_view(id);
            if (item == ItemIds::ExpeditionBattlePassTicket || (item == ItemIds::ExpeditionBattlePassToken && logbooks.IsActive()) ||
                (item == ItemIds::ExpeditionBattlePassChestKey && logbooks.InPlay().HasChest()))
                predicted.SetItemAmount(id, amount);
        }
    }
    /// The key is only a word for the chest that the ticket opens.
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget&) override {
        const auto typed = TryExtractExpeditionTypeItem(id);
        // From here on typed and plain ids run through the same comparisons. An id that isn't one
        // of the three items gives no value, which differs from a count of 0.
        if (typed) id = typed->itemId;
        if (id == ItemIds::ExpeditionBattlePassChestKey) return 0;
        ExpeditionBattlePassModel* logbook = typed ? logbooks.OfType(typed->expeditionType) : &logbooks.InPlay();
        if (!logbook) return {};
        if (id == ItemIds::ExpeditionBattlePassToken) return logbook->TotalTokenScore();
        return id == ItemIds::ExpeditionBattlePassTicket ? std::optional(int(logbook->HasTicket())) : std::nullopt;
    }

private:
    void OnMainTokens(int before, int now, const WalletFlowMessage& message) { TellTokens(logbooks.main, before, now, message); }
    void OnTemporaryTokens(int before, int now, const WalletFlowMessage& message) { TellTokens(logbooks.temporary, before, now, message); }
    void OnMainTicket(bool has, const WalletFlowMessage& message) { TellTicket(logbooks.main, has, message); }
    void OnTemporaryTicket(bool has, const WalletFlowMessage& message) { TellTicket(logbooks.temporary, has, message); }
    void TellTokens(const ExpeditionBattlePassModel& logbook, int before, int now, const WalletFlowMessage& message) {
        // The inventory knows stamps by their plain id, which means the logbook in play. A change
        // in the other logbook would show a wrong count there, so it isn't told.
        if (&logbook == &logbooks.InPlay())
            OnInventoryItemChanged(ItemCountDiff{std::string(ItemIds::ExpeditionBattlePassToken), now, now - before, message});
    }
    void TellTicket(const ExpeditionBattlePassModel& logbook, bool has, const WalletFlowMessage& message) {
        // A ticket is counted as an item: bought gives a count of 1 and a difference of 1, taken
        // away gives 0 and -1.
        if (&logbook == &logbooks.InPlay())
            OnInventoryItemChanged(ItemCountDiff{std::string(ItemIds::ExpeditionBattlePassTicket), has, has ? 1 : -1, message});
    }

    ExpeditionBattlePassController& logbooks = Inject();
    WalletController& wallet = Inject();
};

/// Each logbook sells a ticket of its own, which knows where it belongs however late it is paid.
class ExpeditionBattlePassGoldTicketOffers : public OfferKind {
    std::string_view KindName() const override { return "ExpeditionBattlePassOffer"; }
    void List(std::vector<Offer>& offers) override {
        ListOf(configs.main, "Default", offers);
        ListOf(configs.temporary, "Temporary", offers);
    }
    static void ListOf(const std::vector<const ExpeditionBattlePassConfig*>& all, std::string_view type, std::vector<Offer>& offers) {
        for (const ExpeditionBattlePassConfig* config : all) {
            const ExpeditionBattlePassOfferConfig& sold = config->GoldTicketOfferConfig;
            // Configs without an offer are left out, and of several with the same offer id the
            // first one counts. Both lists go into the same vector, so this holds between main and
            // temporary too, with main listed first.
            if (sold.offerId.empty() || std::ranges::count(offers, sold.offerId, &Offer::OfferId)) continue;
            Offer& offer = offers.emplace_back();
            offer.OfferId = sold.offerId;
            offer.OfferType = OfferType::ExpeditionBattlePassOffer;
            offer.Price = sold.inApp;
            offer.DefaultReward.CashId = sold.reward.CashId;
            // A ticket of a temporary logbook becomes "ExpeditionType[Temporary]_" and its id.
            // Other items keep their ids and go wherever such items go at the time of payment.
            for (const auto& [id, amount] : sold.reward.Items())
                offer.DefaultReward.Add(id == ItemIds::ExpeditionBattlePassTicket ? Format("ExpeditionType[{0}]_{1}", type, id) : id,
                                        amount);
            // Payroll passes over the key and GetItemCount answers 0 for it. It matters for the
            // prediction, where it stands beside the ticket if there is a chest.
            offer.DefaultReward.Add(ItemIds::ExpeditionBattlePassChestKey, 1);
        }
    }
    ExpeditionBattlePassConfigProvider& configs = Inject();
};

/// Tells the outside services of one logbook.
class LogbookReports : public Object {
public:
    explicit LogbookReports(ExpeditionBattlePassModel& logbook) : logbook(logbook) {
        Listen<&LogbookReports::OnTokens>(logbook.TotalTokensScoreUpdated);
        Listen<&LogbookReports::OnMilestone>(logbook.MilestoneComplete);
        Listen<&LogbookReports::OnQuest>(logbook.quests.OnQuestRewarded);
        Listen<&LogbookReports::OnEnd>(logbook.expedition.OnBeforeEventEnded);
    }

private:
    std::string Id() const { return logbook.CurrentBattlePassConfig() ? logbook.CurrentBattlePassConfig()->ExpeditionId : ""; }
    void OnTokens(int before, int now, const WalletFlowMessage& message) {
        // The difference is positive for stamps that came in and negative for those that were
        // spent.
        reports.SendCurrencyFlowAnalyticsEvent("expedition_battlepass_points", now - before, now, message, {{"id", Id()}});
    }
    void OnMilestone(int number) {
        analytics.SendEvent("event_milestone", {{"source", Id()}, {"type", "expedition"}, {"milestone_id", number}, {"id", Id()}});
    }
    void OnQuest(const IslandTask* task, int) {
        analytics.SendCustomEvent("event_quest_end", {{"id", Id()}, {"type", "task"}, {"name", std::to_string(task->AnalyticsId)}});
    }
    void OnEnd() {
        if (!logbook.IsActive()) return;
        // Limited to the line, so that the index below doesn't run past its end. Marks count from
        // 0: with 2 reached, index 2 is the first one missing, and one less than its number is
        // reported.
        const int reached = std::min(logbook.ReachedMarks(), logbook.LineCount());
        analytics.SendEvent("event_end", {{"id", Id()},
                                          {"type", "expedition"},
                                          {"amount", logbook.MilestoneNumber(reached) - 1},
                                          {"result", logbook.IsLineCompleted() ? "win" : "lose"}});
    }

    ExpeditionBattlePassModel& logbook;
    AnalyticsController& analytics = Inject();
    WalletEventsHelper& reports = Inject();
};

class ExpeditionBattlePassAnalyticsController : public Object {
    // Has to stand before the two reports, because members are initialised in this order and both
    // take their logbook from it.
    ExpeditionBattlePassController& logbooks = Inject();
    LogbookReports main{logbooks.main}, temporary{logbooks.temporary};
};

const Installer logbookInstaller("ExpeditionBattlePassInstaller", [](Container& c) {
    c.Single<ExpeditionBattlePassConfigProvider>();
    c.Single<ExpeditionBattlePassController>();
    c.Single<ExpeditionBattlePassWalletController>();
    c.Single<ExpeditionBattlePassGoldTicketOffers>().As<OfferKind>();
    c.Single<ExpeditionBattlePassAnalyticsController>();
    // Both work by subscribing when they are constructed. They have to exist from the start, or
    // changes before their first use would go unheard.
    AtStart<ExpeditionBattlePassWalletController, ExpeditionBattlePassAnalyticsController>(c);
});

}

}
