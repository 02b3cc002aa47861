#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/CashData.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class DependenciesOfOptionalFeatures;
class Expedition;
class Expeditions;
class IStateProvider;
class Island;
class WalletController;
struct ExpeditionEventData;

/// What the player carries on an expedition, as items of the wallet: "stick" is of the island where he is, "ExpeditionEnergy" he
/// keeps. Whatever comes in was found, and counts for the story, but not what is given back.
class ExpeditionStock : public IExternalWalletController {
public:
    ExpeditionStock();

    /// The source of what is given back: `wallet.Payroll(price, {"craft", ExpeditionStock::GivenBack});`
    static constexpr const char* GivenBack = "given_back";
    /// Prices and rewards in the events' files have names of their own for what is kept elsewhere.
    static std::string ItemOf(const std::string& resource);

    /// Of use on that island only.
    static bool IsOf(const ExpeditionEventData& island, std::string_view id);
    /// Energy, and what the island has.
    bool IsKeptHere(std::string_view id) const;

    /// What is lacking of a price.
    CashData Missing(const CashData& price) const;
    /// What that costs in crystals. Nothing: it can't be bought; 0: nothing is lacking.
    std::optional<int> CrystalsFor(const CashData& price) const;
    /// Buys what is lacking into the stock.
    bool Buy(const CashData& price);

private:
    Expedition* InPlay() const;
    int Count(std::string_view id) const;
    void Add(const std::string& id, int difference, const WalletFlowMessage& message);

    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view id, const WalletTarget& target) override;

    DependenciesOfOptionalFeatures& optional = Inject();
    IStateProvider& state = Inject();
    WalletController& wallet = Inject();
    Lazy<Expeditions> expeditions = Inject();
};

}
