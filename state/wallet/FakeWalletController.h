/*
 * Declares a wallet controller for items that appear in rewards but have no stored count. The list
 * of ids arrives some time after construction, and the controller subscribes to the wallet only
 * then.
 */
#pragma once
#include "engine/object/Inject.h"
#include "engine/task/Task.h"
#include "state/wallet/IExternalWalletController.h"
#include <string>
#include <vector>

namespace velmora {

class Assets;
class WalletController;

/// Items that a reward shows but the player never keeps: something else happens when they are given.
/// assets/Configs/FakeWalletItemConfigRemote.json names them.
class FakeWalletController : public IExternalWalletController {
public:
    FakeWalletController();
    // False for every id until the config has been loaded.
    bool IsFakeItem(std::string_view itemId) const;

    bool Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) override;
    bool CanAfford(const CashData& price, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    Task<> Load();
    // True for any price; the operation's name serves only the log.
    bool Agree(std::string_view operation, const CashData& price) const;

    Assets& assets = Inject();
    WalletController& wallet = Inject();
    // Filled once by Load and compared with ids exactly as written.
    std::vector<std::string> items;
};

}
