/*
 * Keeps gifts in the saved state from their arrival until the giver knows that they were taken.
 * ParsePelkJson and ParseAttributionBonus bring them in, and Accept lets through only codes that a
 * provider knows. GetBonuses sorts the waiting ones by window; the caller passes them back to
 * GainBonus, which pays them, or to DeferredShow, which marks them as announced. After payment the
 * code is emptied, and Confirm tells the platform once the state has been saved.
 */
#include "platform/bonuses/BonusesController.h"
#include "core/IGameServiceController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/StateEvents.h"
#include "engine/Format.h"
#include "engine/Log.h"
#include "engine/file/Base64.h"
#include "engine/object/Container.h"
#include "messages/PlayerState.h"
#include "platform/cloud/DownloadController.h"
#include "state/GameState.h"
#include "state/migration/BoosterStateMigrator.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/WalletController.h"
#include <charconv>

namespace velmora {

static const Installer bonusesControllerInstaller("BonusesController",
                                                  [](Container& c) { c.Single<BonusesController>().As<IStateControllerInterface>(); });

// A number is turned into its text and a missing value into an empty one, so 5 and "5" read the
// same.
static std::string TextOf(Json value) { return value.IsText() ? std::string(value.GetText()) : value ? value.ToText() : ""; }

static int NumberOf(Json value) {
    int number = 0;
    const std::string text = TextOf(value);
    // Reads the digits at the front and ignores the rest: "5 pieces" gives 5. Text without a
    // number in front, or one too big for an int, leaves 0.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// The empty code is the only mark of a taken gift, which is why gifts that arrive without a code
// are never saved.
static bool IsTaken(const BonusState& bonus) { return bonus.code.empty(); }

List<BonusState>& BonusesController::Saved() const { return stateProvider.State().bonuses.OrNew().bonusesInfos; }

Shared<BonusState> BonusesController::Find(const std::string& id) const {
    return Saved().Find([&](const BonusState& bonus) { return bonus.id == id; });
}

void BonusesController::ParsePelkJson(const std::string& serverData) {
    const JsonDocument document(serverData);
    const Json gifts = document.Root()["Bonuses"];
    // Data without the record says nothing about the gifts, so the taken ones are not cleared out
    // on its account.
    if (!gifts.IsRecord()) return;
    for (Json gift : gifts) Take(std::string(gift.GetKey()), gift);
    // A taken gift that is no longer named can't come back, so its entry may go. Those from the
    // install link stay: their entry is what stops the same link from paying again.
    Saved().RemoveAll([&](const BonusState& bonus) { return IsTaken(bonus) && !bonus.firstLaunch && !gifts[bonus.id]; });
    StateChangedEvent::Fire();
}

void BonusesController::Take(const std::string& id, Json gift) {
    const std::string code = TextOf(gift["code"]);
    if (code.empty()) return;
    // A known id is never read anew: a code or count that has changed since has no effect.
    if (const Shared<BonusState> known = Find(id)) {
        if (IsTaken(*known)) Confirm({id});   // it did not hear so the last time
        return;
    }
    // Here "cnt" is not a number of things but the id of the gift to withdraw: "delete" with "17"
    // takes back gift 17. The order itself is not saved.
    if (code == "delete") {
        const std::string withdrawn = TextOf(gift["cnt"]);
        if (const Shared<BonusState> known = Find(withdrawn)) {
            known->code.clear();   // it counts as taken: the same data may name it once more
            platform.ConfirmBonus(withdrawn);
        }
        return;
    }
    auto bonus = New<BonusState>();
    bonus->id = id;
    bonus->code = code;
    bonus->cnt = NumberOf(gift["cnt"]);
    bonus->objectId = NumberOf(gift["object_id"]);
    Accept(bonus);
}

bool BonusesController::Accept(const Shared<BonusState>& bonus) {
    if (providers.IsBonusValid(*bonus)) return Saved().Add(bonus), true;
    // A refused gift is not saved, so it is tried again when later data names it.
    Log::Warning("[BonusController] The gift {0} is none that the game knows: {1}", bonus->id, bonus->code);
    return false;
}

void BonusesController::ParseAttributionBonus(const OrderedMap<std::string, std::string>& conversionInfo) {
    const std::string isFirstLaunch = ToLower(conversionInfo.Get("is_first_launch"));
    if (isFirstLaunch != "true" && isFirstLaunch != "false")
        return Log::Error("Cannot parse is_first_launch. Value is {0}", conversionInfo.Get("is_first_launch"));
    const std::string installTime = conversionInfo.Get("install_time");
    // The install time serves as the gift's id, so the report of one install brings at most one
    // gift.
    if (isFirstLaunch == "false" || installTime.empty() || Find(installTime)) return;
    const std::optional<std::string> link = FromBase64(conversionInfo.Get("deep_link_value"));
    if (!link || link->empty()) return;
    const JsonDocument document(*link);
    auto bonus = New<BonusState>();
    bonus->id = installTime;
    bonus->code = TextOf(document.Root()["code"]);
    bonus->objectId = NumberOf(document.Root()["object_id"]);
    // Keeps the entry when ParsePelkJson clears out taken gifts, as the platform's list need not
    // name it.
    bonus->firstLaunch = true;
    if (!bonus->code.empty() && Accept(bonus)) StateChangedEvent::Fire();
}

OrderedMap<std::string, std::vector<RewardingBonus>> BonusesController::GetBonuses(bool deferred) const {
    OrderedMap<std::string, std::vector<RewardingBonus>> bonuses;
    if (!progress->TargetBranchIsCore()) return bonuses;
    for (const BonusState& bonus : Saved()) {
        // A saved gift may have lost its entry in the configuration since it was accepted. It is
        // passed over but stays saved, and shows again if the code returns.
        if (IsTaken(bonus) || !providers.IsBonusValid(bonus)) continue;
        // A gift locked until the very level the player is on is already open.
        const bool isLocked = providers.LockedUntilLevelId(bonus) > progress->CurrentProgress().CurrentLevelId();
        // Open gifts are returned whether announced or not; locked ones only until DeferredShow
        // has marked them.
        if (isLocked != deferred || (deferred && bonus.shown)) continue;
        RewardingBonus rewarding = providers.GetRewardingBonus(bonus);
        bonuses[rewarding.Window].push_back(std::move(rewarding));
    }
    return bonuses;
}

bool BonusesController::GainBonus(const std::vector<RewardingBonus>& bonuses) {
    if (!progress->TargetBranchIsCore())
        return Log::Error("[BonusController] Applying bonus is only supported from core lobby for now."), false;
    bool hasMoved = false;
    std::vector<RewardingBonus> gained;
    for (const RewardingBonus& bonus : bonuses)
        Log::Guarded([&] {
            // The list comes from the caller, so each gift is looked up once more: one that has
            // meanwhile gone or been taken is not paid again. A return in here skips this gift
            // only.
            const Shared<BonusState> saved = Find(bonus.BonusId);
            if (!saved || IsTaken(*saved)) return;
            hasMoved |= MoveTo(bonus.SetNotLessLevel);   // its coins are those of where it leads
            // A gift without cash needs no payment and still counts as taken. If the wallet
            // declines, the code stays and the gift goes on waiting.
            if (!bonus.Cash.IsEmpty() && !wallet.Payroll(bonus.Cash, {"pelk_bonus", bonus.BonusId})) return;
            saved->code.clear();
            gained.push_back(bonus);
            // Works although the saved code is already empty, because the provider is found by the
            // code in the caller's copy.
            providers.Gain(bonus);
        });
    if (gained.empty()) return false;
    SendReceived(gained, hasMoved);
    boosters->TryUnlockBoosters();
    BoosterStateMigrator::BoostersAvailability(stateProvider.State());
    StateChangedEvent::Fire();
    std::vector<std::string> ids;
    for (const RewardingBonus& bonus : gained) ids.push_back(bonus.BonusId);
    // Not awaited: the result goes back to the caller while saving and confirming may still be
    // under way.
    Confirm(std::move(ids));
    return hasMoved;
}

bool BonusesController::MoveTo(LevelId level) {
    ProgressStrategy& core = progress->CurrentProgress();
    // Only ever moves the player forward: one who is at that level or past it stays where he is.
    if (level.IsUnknown() || level <= core.CurrentLevelId()) return false;
    core.BonusSetLevel(level);
    return true;
}

/// Only what is saved, and in the hotel that the player keeps: the giver forgets it then.
Task<> BonusesController::Confirm(std::vector<std::string> ids) {
    co_await Until([this] { return cloud->IsHotelSettled(); });
    // If saving fails, the platform isn't told and goes on naming the gift; Take then starts
    // another Confirm.
    if (!co_await game->ForceSavePlayerState()) co_return;
    // The wait may have changed the state, so the ids are looked up afresh. A gift that is missing
    // or not taken there is not confirmed.
    for (const std::string& id : ids)
        if (const Shared<BonusState> known = Find(id); known && IsTaken(*known)) platform.ConfirmBonus(id);
}

void BonusesController::SendReceived(const std::vector<RewardingBonus>& bonuses, bool hasMoved) {
    CashData sum;
    bool isBlogger = false, isOfferRestored = false;
    for (const RewardingBonus& bonus : bonuses) {
        // One event covers all gifts paid together: the amounts are added up, and a flag is set if
        // at least one gift has it.
        sum.Add(bonus.Cash);
        isBlogger |= bonus.IsBlogger();
        isOfferRestored |= bonus.OfferRestored;
    }
    analytics.SendEvent("bonus_received", {{"crystals", sum.GetCrystals()},
                                           {"superstaff", sum.GetBooster(BoosterName::SuperStaff)},
                                           {"superstations", sum.GetBooster(BoosterName::SuperStation)},
                                           {"doubleincome", sum.GetBooster(BoosterName::DoubleIncome)},
                                           {"rocket", sum.GetBooster(BoosterName::Rocket)},
                                           {"djinn", sum.GetBooster(BoosterName::DjinnTonic)},
                                           {"immortality", sum.GetBuff(BuffName::Immortality) > 0},
                                           {"offer_restored", isOfferRestored},
                                           {"blogger", isBlogger},
                                           {"progress", hasMoved},
                                           {"instant_delivery", sum.GetBuff(BuffName::InstantDelivery) > 0},
                                           {"guestdoubleicome_current", sum.GetBooster(BoosterName::GuestDoubleIncome)},
                                           {"guestgoldenorder_current", sum.GetBooster(BoosterName::GuestGoldenOrder)},
                                           {"guestjokersuite_current", sum.GetBooster(BoosterName::GuestJokerSuite)}});
}

void BonusesController::DeferredShow(const std::vector<RewardingBonus>& bonuses) {
    for (const RewardingBonus& bonus : bonuses)
        if (const Shared<BonusState> saved = Find(bonus.BonusId)) saved->shown = true;
    StateChangedEvent::Fire();
}

}
