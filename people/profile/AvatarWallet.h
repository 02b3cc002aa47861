#pragma once
#include "core/StateController.h"
#include "state/wallet/IExternalWalletController.h"

namespace velmora {

class IconAvatarDataProvider;
class ProfileController;
class WalletController;

/// Faces in a reward: `CashData{{"AvatarFilmStar", 1}}`. The player has each of them once.
class AvatarWallet : public IExternalWalletController {
public:
    AvatarWallet();

    /// What of a reward are faces, each once.
    CashData GetCashDataOnlyWithAvatars(const CashData& reward) const;

    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override;
    void AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget& target) override;
    std::optional<int> GetItemCount(std::string_view itemId, const WalletTarget& target) override;

private:
    IconAvatarDataProvider& avatarIconProvider = Inject();
    ProfileController& profileController = Inject();
    WalletController& wallet = Inject();
};

}
