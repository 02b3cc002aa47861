/*
 * Lets conditions and quests ask about the wallet and boosters by name. Conditions look at the
 * present state and are told to check again when a callback or event arrives; countings turn each
 * spending event into a number to add to a goal. The constants register both kinds under their
 * text names, so those names must match the ones used in the settings.
 */
#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/WalletEvents.h"
#include "state/conditions/Counting.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

/// How much the player has of an item, a currency or a booster.
class WalletAmountCondition : public AmountConditionBase {
public:
    // Any change in the wallet triggers a new check, whichever item the condition is about,
    // because the handler ignores what changed. A new callback list in the wallet has to be added
    // here, or conditions on its items would go stale.
    WalletAmountCondition() {
        constexpr auto changed = &WalletAmountCondition::OnChanged;
        Listen<changed>(wallet.OnCoinsChanged);
        Listen<changed>(wallet.OnCurrencyChanged);
        Listen<changed>(wallet.OnBoosterChanged);
        Listen<changed>(wallet.OnTokensChanged);
        Listen<changed>(wallet.OnBuffCountChanged);
        Listen<changed>(wallet.OnInventoryItemChanged);
    }

private:
    void OnChanged() { NotifyConditionStatusChanged(); }
    int Amount(const ConditionData& condition) override {
        const std::string& item = condition.argValue;
        // The order decides what a word means: first a currency, then a booster, then the two
        // special words, and last an item id. An id that nobody keeps gives 0.
        if (CurrencyName currency{}; FromText(item, currency)) return wallet.Commons.GetCurrencyValue(currency);
        if (BoosterName booster{}; FromText(item, booster)) return boosters.GetBoosterCount(booster);
        if (item == "CurrentRegionCoins") return wallet.Commons.CurrentCoins().amount;
        if (item == "Crystals") return wallet.Commons.CurrentCrystals();
        return wallet.GetItemCount(item);
    }

    WalletController& wallet = Inject();
    BoostersController& boosters = Inject();
};
const ConditionKind amount("Wallet_Amount", &ConditionKind::Make<WalletAmountCondition>);

/// "upgrade|upgrade_exchange"; without a word any reason will do. With "Exchanged:true" coins that are exchanged count as spent, too.
struct Reasons {
    explicit Reasons(const CountingFilter& filter) : accepted(filter.Names("")), withExchanged(filter.Is("Exchanged")) {}
    // Turns a balance change into an amount spent, so the sign flips: -30 for an accepted reason
    // gives 30. With withExchanged, a reason containing "exchange" counts as spending whichever
    // way the balance went: +50 for "upgrade_exchange" gives 50. Lapsed coins give 0 before any
    // filter is asked.
    int Spent(int difference, std::string_view reason) const {
        if (reason == CoinsLapsed) return 0;
        if (withExchanged && reason.find("exchange") != reason.npos) difference = -std::abs(difference);
        // A change without a reason is matched as "Unknown", so a filter can name it.
        return IsWanted(accepted, reason.empty() ? "Unknown" : reason) ? -difference : 0;
    }
    std::vector<std::string> accepted;
    bool withExchanged;
};
const Counting coins("SpendCoins", [](const Coins_CountChange& e, const Reasons& reasons) { return reasons.Spent(e.Diff, e.Reason); });
const Counting crystals("SpendCrystals", [](const Currency_CountChange& e, const Reasons& reasons) {
    // The event covers all currencies, so others must add 0. Its Source plays the part that Reason
    // has for coins.
    return e.CurrencyName == CurrencyName::Crystal ? reasons.Spent(e.Diff, e.Source) : 0;
});
// This quest passes the exchange option along, while the one for crystals does not.
const QuestCounting spendCoins("Wallet_SpendCoins", "SpendCoins", "Exchanged:true");
const QuestCounting spendCrystals("Wallet_SpendCrystals", "SpendCrystals");

/// "Rocket", or all that are used in a level, or before it.
struct BoosterFilter {
    explicit BoosterFilter(const CountingFilter& filter)
        : name(filter.Text("")), anyLevelBooster(filter.Is("anyLevelBooster")), anyLobbyBooster(filter.Is("anyLobbyBooster")) {}
    std::string name;
    bool anyLevelBooster, anyLobbyBooster;
};
const Counting boosters("UseBooster", [](const Booster_Spent& e, const BoosterFilter& filter) -> int {
    // Each flag covers one kind: an instant booster looks at anyLevelBooster, any other at
    // anyLobbyBooster. A named booster matches without a flag.
    const bool isAny = BoostersController::IsBoosterInstant(e.BoosterName) ? filter.anyLevelBooster : filter.anyLobbyBooster;
    // The bool becomes 1 or 0, so an event counts as one use.
    return isAny || filter.name == ToText(e.BoosterName);
});
const QuestCounting useBooster("Hotel_UseBooster", "UseBooster");

// Met while the booster named in the condition is available. The answer is worked out anew at each
// check; the three events only say when it may have changed.
class IsBoosterAvailableCondition : public ConditionBase {
public:
    IsBoosterAvailableCondition() {
        Listen<Booster_Unlock, &IsBoosterAvailableCondition::OnChanged>();
        Listen<Level_End, &IsBoosterAvailableCondition::OnChanged>();
        Listen<ProgressLocationUpdated, &IsBoosterAvailableCondition::OnChanged>();
    }
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        BoosterName booster{};
        // A name that is no booster makes the condition unmet. The parse must come first, as it
        // fills in the booster that is asked about.
        return FromText(condition.argValue, booster) && boosters.IsBoosterAvailable(booster);
    }

private:
    void OnChanged() { NotifyConditionStatusChanged(); }
    BoostersController& boosters = Inject();
};
const ConditionKind isBoosterAvailable("Hotel_IsBoosterAvailable", &ConditionKind::Make<IsBoosterAvailableCondition>);

}

}
