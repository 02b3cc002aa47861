/*
 * Runs the money box: it fills with won and lost levels up to a limit, and whoever buys it gets
 * what is inside as real crystals. Begin picks a group for the player and saves its ids, and from
 * then on GetGroup finds the group by them. OnLevelEnd adds to the box through the wallet as
 * FakeCrystals; ModifyReward puts the content on top of the offer's reward, and OfferPurchased
 * settles the rest and empties the state. PrevCrysts and EarnedCrystals aren't saved and start
 * afresh whenever a state is loaded or another box comes.
 */
#include "shop/moneybox/MoneyboxController.h"
#include "core/AtStart.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/LevelEvents.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "shop/Audience.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/objectives/LevelInfo.h"
#include "state/progress/SuperHardLevelController.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const Installer moneyboxControllerInstaller("MoneyboxController",
                                                   [](Container& c) { c.Single<MoneyboxController>().As<OfferKind>(); });
static const Installer items("FakeCrystalsExternalWallet", [](Container& c) {
    c.Single<FakeCrystalsExternalWallet>();
    AtStart<FakeCrystalsExternalWallet>(c);
});

static constexpr const char* MoneyboxEventType = "moneybox";

MoneyboxController::MoneyboxController(ApplicationConfig<MoneyBoxesDataSet>& config)
    : TimedOffer(OfferType::Moneybox, "MoneyboxOffers", LiveopsConfig<MoneyBoxesScheduleSet>()), boxes(config.DataSet()) {
    Listen<&MoneyboxController::OnLevelEnd>();
    Listen<State_Loaded, &MoneyboxController::OnStateLoaded>();
    Listen<&MoneyboxController::OnStateLoaded>(OnRunningChanged);   // another box, or none
    // Called once by hand as well, for the state that is there already.
    OnStateLoaded();
}

void MoneyboxController::OnStateLoaded() {
    PrevCrysts = Current().collectedCrystals;
    EarnedCrystals = 0;
}

state::offers::CurrentMoneybox& MoneyboxController::Current() const {
    // What is missing on the way is made, so callers get a reference and needn't check for null.
    return state.State().offers.OrNew().moneybox.OrNew().currentMoneybox.OrNew();
}

Values<std::string>& MoneyboxController::Showed() const { return state.State().offers.OrNew().moneybox.OrNew().showed; }

const MoneyBoxGroup* MoneyboxController::GetGroup() const {
    const CurrentMoneybox& saved = Current();
    const MoneyBoxGroup* found = nullptr;   // the last of them
    for (const MoneyBoxGroup& group : boxes.MoneyBoxGroups)
        if (group.groupId == saved.groupId && group.inApp.CashId == saved.inAppId) found = &group;
    return found;
}

const MoneyBoxSetting* MoneyboxController::FindSettings() const {
    return FindBy(boxes.MoneyBoxSettings, Schedule() ? Schedule()->settingId : "", &MoneyBoxSetting::settingId);
}

bool MoneyboxController::Begin(const LiveopsConfigData& next) {
    const auto group =
        std::ranges::find_if(boxes.MoneyBoxGroups, [this](const MoneyBoxGroup& box) { return filters.Fits(box.filter, box.conditions); });
    // Left before anything is changed, so a player whom no group fits keeps the state as it was.
    if (group == boxes.MoneyBoxGroups.end()) return false;
    CurrentMoneybox& fresh = Current() = {};
    fresh.groupId = group->groupId;
    fresh.inAppId = group->inApp.CashId;
    fresh.moneyboxId = next.id;
    fresh.windowShouldBeShown = true;
    PrevCrysts = EarnedCrystals = 0;
    NoteShowed(next.id);
    analytics.SendEvent("event_start", {{"id", next.id}, {"type", MoneyboxEventType}, {"group", group->groupId}});
    return true;
}

void MoneyboxController::TellEnd(std::string result) {
    // Reads the id and the group from the current box, so it must be called before that is
    // emptied.
    analytics.SendEvent("event_end", {{"id", Current().moneyboxId},
                                      {"type", MoneyboxEventType},
                                      {"amount", 0},
                                      {"result", std::move(result)},
                                      {"group", Current().groupId}});
}

void MoneyboxController::End() {
    TellEnd("not_purchased");
    Current() = {};
}

// It fills

int MoneyboxController::CalculateWinFakeCrystals(const MoneyBoxGroup& group, const LevelInfo& level) {
    // With 10 for a win and 5 for a hard level, a hard win brings 15. A super hard one has this
    // sum multiplied, bonus included.
    const int crystals = group.fakeCrystWin + (level.IsHard ? group.fakeCrystBonusForHardLevel : 0);
    return level.IsSuperHard() ? SuperHardLevelController::MultiplyLevelReward(crystals) : crystals;
}

int MoneyboxController::Gain(const LevelInfo& level, bool isWon) const {
    const MoneyBoxGroup* group = GetGroup();
    if (!group || !IsRunning()) return 0;
    const int gain = isWon ? CalculateWinFakeCrystals(*group, level) : group->fakeCrystLose;
    // Only what still fits goes in: 95 of 100 and a gain of 10 gives 5. If the settings have
    // lowered the limit below the content, the difference is negative and becomes 0.
    return std::max(0, std::min(gain, group->limit - Current().collectedCrystals));
}

int MoneyboxController::NextCrystals(bool isWon) const {
    const LevelInfo* level = levels.FindCurrentLevelInfo();
    // Uses the same Gain as OnLevelEnd, so what is promised before a level is what it brings.
    return level ? Gain(*level, isWon) : 0;
}

void MoneyboxController::OnWindowShown() {
    Current().windowShouldBeShown = false;
    StateChangedEvent::Fire();
}

void MoneyboxController::OnLevelEnd(const Level_End& event) {
    const MoneyBoxGroup* group = GetGroup();
    CurrentMoneybox& saved = Current();
    if (!group || !IsRunning()) return;
    EarnedCrystals = Gain(*event.LevelInfo, event.Win);
    const int before = saved.collectedCrystals;
    // While the window is still to be shown, the older count stays, so it covers all that was
    // added since. If it was 20 and two levels bring 5 each before the window comes, it is still
    // 20.
    if (!saved.windowShouldBeShown) PrevCrysts = before;
    // A full box ends here, so the limit below is reported once and not after each further level.
    if (EarnedCrystals == 0) return;
    const int after = before + EarnedCrystals;
    // True only for the level that crosses the mark: with a milestone of 50, 45 to 55 does and 55
    // to 65 doesn't. A jump over both marks is reported as "1" alone.
    const bool isMilestone = before < group->milestone && after >= group->milestone;
    if (isMilestone || after >= group->limit) {
        saved.windowShouldBeShown = true;
        analytics.SendEvent("event_milestone", {{"type", MoneyboxEventType}, {"milestone_id", isMilestone ? "1" : "2"}});
    }
    wallet.Payroll({{ItemIds::FakeCrystals, EarnedCrystals}}, {.source = event.Win ? "win" : "lose", .subSource = MoneyboxEventType});
    StateChangedEvent::Fire();
}

// It is bought

std::vector<RunningOffer> MoneyboxController::Running() {
    if (!IsEnabled() || !IsRunning() || !GetGroup()) return {};
    // The offer goes by the group's id, the running entry by the id of its dates.
    return {{.offer = Find(Current().groupId), .end = EndDate(), .id = Current().moneyboxId}};
}

static Offer MakeOffer(const MoneyBoxGroup& group) {
    return {.OfferId = group.groupId, .OfferType = OfferType::Moneybox, .Price = group.inApp, .DefaultReward = group.reward};
}

void MoneyboxController::List(std::vector<Offer>& offers) {
    for (const MoneyBoxGroup& group : boxes.MoneyBoxGroups) offers.push_back(MakeOffer(group));
}

OfferPtr MoneyboxController::Find(std::string_view offerId) {
    const MoneyBoxGroup* group = GetGroup();
    // Only the current box can be found here, and it comes dressed for its dates. List gives all
    // groups, but plain.
    if (!group || group->groupId != offerId) return nullptr;
    Offer offer = MakeOffer(*group);
    if (const MoneyBoxSetting* look = FindSettings()) {
        offer.Image = look->image;
        offer.Window = look->window;
        offer.Widget = look->widget;
    }
    return std::make_shared<Offer>(std::move(offer));
}

void MoneyboxController::ModifyReward(const Offer& offer, CashData& reward) {
    if (offer.OfferType == type && offer.OfferId == Current().groupId) reward.Add(ItemIds::Crystals, Current().collectedCrystals);
}

// While its payment is open the box has to stay, or OfferPurchased would have nothing to settle.
bool MoneyboxController::MustStay() const { return purchases->IsPurchaseOpen(Current().groupId); }

static std::string PurchaseResult(int collected, const MoneyBoxGroup& group) {
    // For a milestone of 50 and a limit of 100: 30 adds nothing, 50 adds "1", 70 adds "1_2" and
    // 100 adds "2".
    const char* reached = collected < group.milestone ? "" : collected == group.milestone ? "1" : collected < group.limit ? "1_2" : "2";
    return std::string("purchased_milestone_") + reached;
}

/// Its crystals have been paid, and those that fell into it after the press are the player's, too.
/// One that has less in it has begun since.
void MoneyboxController::OfferPurchased(const Offer& offer) {
    const MoneyBoxGroup* group = GetGroup();
    const int collected = Current().collectedCrystals;
    // Pressed less default reward is what was in the box at the press. If that was 100 - 20 = 80
    // and it now holds 85, then 5 are still owed. A new box with 10 gives -70, and the purchase
    // leaves it alone.
    const int since = collected - (offer.PressedReward.GetCrystals() - offer.DefaultReward.GetCrystals());
    if (offer.OfferType != type || offer.OfferId != Current().groupId || since < 0) return;
    // Takes out the whole content, not only the 5. Without its group the box can't be debited, but
    // the crystals are still paid.
    if (group) wallet.Debit({{ItemIds::FakeCrystals, collected}}, {"purchase_moneybox"});
    wallet.Payroll({{ItemIds::Crystals, since}}, {"purchase_moneybox"});
    TellEnd(group ? PurchaseResult(collected, *group) : "unknown");
    // Emptied after TellEnd has read it and before the events, so listeners already see no box.
    Current() = {};
    PrevCrysts = EarnedCrystals = 0;
    StateChangedEvent::Fire();
    EventManager::Fire(MoneyboxOfferPurchased{});
    OnRunningChanged();
}

}
