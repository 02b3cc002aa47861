#include "core/events/LevelEvents.h"
#include "core/events/ProgressEvents.h"
#include "core/events/WalletEvents.h"
#include "state/conditions/ConditionBase.h"
#include "state/conditions/ConditionComparer.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/WalletController.h"

namespace velmora {

namespace {

/// How much the player has of an item, a currency or a booster.
class WalletAmountCondition : public AmountConditionBase {
public:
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

std::string_view ReasonOf(const std::string& source) { return source.empty() ? "Unknown" : std::string_view(source); }

/// Coins that are exchanged count as spent, too.
class SpendCoinsCondition : public AccumulatingConditionBase {
public:
    SpendCoinsCondition() { Listen<&SpendCoinsCondition::OnCoinsChanged>(); }

private:
    void OnCoinsChanged(const Coins_CountChange& e) {
        if (e.Diff < 0 || e.Reason.find("exchange") != e.Reason.npos) RecordAmount(std::abs(e.Diff), ReasonOf(e.Reason));
    }
};
const ConditionKind spendCoins("Wallet_SpendCoins", &ConditionKind::Make<SpendCoinsCondition>);

class SpendCrystalsCondition : public AccumulatingConditionBase {
public:
    SpendCrystalsCondition() { Listen<&SpendCrystalsCondition::OnCurrencyChanged>(); }

private:
    void OnCurrencyChanged(const Currency_CountChange& e) {
        if (e.CurrencyName == CurrencyName::Crystal) RecordAmount(-e.Diff, ReasonOf(e.Source));
    }
};
const ConditionKind spendCrystals("Wallet_SpendCrystals", &ConditionKind::Make<SpendCrystalsCondition>);

class UseBoosterCondition : public AccumulatingConditionBase {
public:
    UseBoosterCondition() { Listen<&UseBoosterCondition::OnSpent>(); }

private:
    void OnSpent(const Booster_Spent& e) { RecordAmount(1, ToText(e.BoosterName)); }
    bool Counts(const ConditionData& condition, std::string_view booster) const override { return condition.argValue == booster; }
};
const ConditionKind useBooster("Hotel_UseBooster", &ConditionKind::Make<UseBoosterCondition>);

class IsBoosterAvailableCondition : public ConditionBase {
public:
    IsBoosterAvailableCondition() {
        Listen<Booster_Unlock, &IsBoosterAvailableCondition::OnChanged>();
        Listen<Level_End, &IsBoosterAvailableCondition::OnChanged>();
        Listen<ProgressLocationUpdated, &IsBoosterAvailableCondition::OnChanged>();
    }
    bool IsMet(const ConditionData& condition, ConditionProgressReference) override {
        BoosterName booster{};
        return FromText(condition.argValue, booster) && boosters.IsBoosterAvailable(booster);
    }

private:
    void OnChanged() { NotifyConditionStatusChanged(); }
    BoostersController& boosters = Inject();
};
const ConditionKind isBoosterAvailable("Hotel_IsBoosterAvailable", &ConditionKind::Make<IsBoosterAvailableCondition>);

}

}
