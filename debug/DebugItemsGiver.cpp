/*
 * Two debug pages that change what the player owns. The first parses the typed item lists anew on
 * each press and pays them out directly or through the reward windows, where a callback does the
 * paying later. The second switches buffs: on by paying out a buff with a duration, off through
 * the buff controller. Callbacks handed to the award windows hold the wallet and copies of the
 * items, not the page, because the page asks for the screen to close right after.
 */
#include "core/debug/DebugPage.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Log.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "state/progress/HotelBranch.h"
#include "state/wallet/BuffController.h"
#include "state/wallet/CashStringParser.h"
#include "state/wallet/WalletController.h"

namespace velmora {
namespace {

/// Several items at once, into the purse of any branch, with or without the window in which players get a reward.
class DebugItemsGiver : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Field("Items", items, [this](std::string typed) { items = std::move(typed); });
        // The choice is kept as an index into HotelBranches(), and Target looks it up there, so
        // these captions must keep the same order.
        std::vector<std::string> branches;
        for (const HotelBranch& branch : HotelBranches()) branches.emplace_back(branch.id);
        rows.Choice("Branch", branch, branches, [this](int chosen) { branch = chosen; });
        rows.Text("Those").Button("Give", [this] { Give(Items()); })
            .Button("Give in a window", [this] { GiveInWindow(); })
            .Button("Take", [this] { wallet.Debit(Items(), {"debug", "debug_items_giver_debit"}, Target()); })
            .Button("Count", [this] { Count(); });
        // Used only by the ticket buttons below; the buttons above work with the first field
        // alone.
        rows.Field("Paid items", paidItems, [this](std::string typed) { paidItems = std::move(typed); });
        rows.Text("Both")
            .Button("Without a ticket", [this] { GiveFreeOrPaid({.PaidRewardPreview = true}); })
            .Button("With a ticket", [this] { GiveFreeOrPaid({.HotelTourIsEnable = true, .HotelTourHasTicket = true}); })
            .Button("With a new ticket", [this] { GiveFreeOrPaid({.ShowForceUnlockAnim = true}); });
    }

    CashData Items() const { return Parse(items); }
    static CashData Parse(const std::string& text) {
        CashData all = CashStringParser::ParseCashData(text);
        // Set after parsing, so it replaces whatever id the parser gave.
        all.CashId = "DebugItemsGiverCashData";
        return all;
    }
    WalletTarget Target() const { return {.branch = HotelBranches()[std::size_t(branch)].id}; }
    void Give(const CashData& given) { wallet.Payroll(given, {"debug", "debug_items_giver_payroll"}, Target()); }
    void GiveInWindow() {
        // Items and branch are fixed at the press, so editing the fields afterwards doesn't change
        // what the callback pays out.
        const WalletTarget target = Target();
        awards.GivingOutAwardAsync({.CashData = Items(), .BranchId = std::string(target.branch)}, [&wallet = wallet, given = Items(), target] {
            wallet.Payroll(given, {"debug", "debug_items_giver_payroll"}, target);
        });
        CloseScreen();
    }
    /// Who asks for the ticket gets it, and with it the rest.
    void GiveFreeOrPaid(FreeOrPaidRewardDisplayingModel shown) {
        const CashData free = Items(), paid = Parse(paidItems);
        shown.Rewards = {{free, FreeOrPaidRewardType::Free}, {paid, FreeOrPaidRewardType::Paid}};
        const CashData his = shown.PaidRewardPreview ? free : free + paid;
        // Captures no page, so that both callbacks can copy it and use it later. It names no
        // target, so the branch chosen above plays no part here.
        auto give = [&wallet = wallet](const CashData& given) { wallet.Payroll(given, {"debug", "debug_items_giver_payroll"}); };
        // The inner callback needs its own copies of give and paid, since it runs after the outer
        // one has returned.
        awards.GivingOutFreeOrPaidRewardAsync(shown, [give, his] { give(his); }, [give, paid, &awards = awards] {
            awards.GivingOutAwardAsync({.CashData = paid}, [give, paid] { give(paid); });
        });
        CloseScreen();
    }
    void Count() {
        for (const auto& [id, amount] : Items().Items())
            Log::Info("[DebugItemsGiver] item:'{0}'=> existingAmount:'{1}'", id, wallet.GetItemCount(id, Target()));
    }

    std::string items = "Coin:100", paidItems = "Crystal:20,SuperStaff:2,Rocket:1";
    int branch = 0;
    WalletController& wallet = Inject();
    GivingOutAwardsController& awards = Inject();
};

/// Every buff, to be switched on for a while, or off.
class DebugBuffSetUI : public DebugPage {
    void List(DebugRows& rows) override {
        // The duration counts for buffs switched on from now on; those already running keep their
        // time.
        rows.Text("For {0}", ToPrettyString(TimeSpan::FromSeconds(seconds)))
            .Button("1 minute", [this] { seconds = 60; })
            .Button("5 minutes", [this] { seconds = 300; })
            .Button("1 hour", [this] { seconds = 3600; });
        rows.Text("Buffs").Button("All", [this] { SetAll(true); }).Button("None", [this] { SetAll(false); });
        // The binding is copied under its own name because the switch is used after the loop has
        // ended.
        for (const auto& [buff, id] : ItemIds::BuffItemIds())
            rows.Switch(Caption(buff), buffs.IsBuffActive(buff), [this, buff = buff](bool on) { Set(buff, on); });
    }
    std::string Caption(BuffName buff) const {
        // Being unavailable and being active are told independently, so a caption can carry both:
        // the name, ", not here" and the time left.
        const char* place = buffs.IsBuffAvailable(buff) ? "" : ", not here";
        return Format("{0}{1}{2}", buff, place, buffs.IsBuffActive(buff) ? ", " + ToPrettyString(buffs.BuffTimer(buff)) : "");
    }
    void SetAll(bool on) {
        for (const auto& [buff, id] : ItemIds::BuffItemIds()) Set(buff, on);
    }
    void Set(BuffName buff, bool on) {
        // A buff already in the wanted state is left alone. "All" therefore doesn't prolong active
        // buffs; to give one a new duration, switch it off first.
        if (buffs.IsBuffActive(buff) == on) return;
        if (!on) return buffs.RemoveBuff(buff);
        // Goes through the wallet like any other payout, with the duration in seconds as the
        // amount.
        CashData given;
        given.CashId = "debug";
        given.SetBuff(buff, seconds);
        wallet.Payroll(given, {"debug_set_buff", "debug"});
    }

    int seconds = 300;
    BuffController& buffs = Inject();
    WalletController& wallet = Inject();
};

}

// Each entry ties a caption to a page type; the page itself is made when the tester opens it.
static const DebugPageEntry giver("Give items", TypeOf<DebugItemsGiver>()), buffs("Buffs", TypeOf<DebugBuffSetUI>());

}
