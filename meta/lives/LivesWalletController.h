#pragma once
#include "engine/object/Inject.h"
#include "state/wallet/OneItemWallet.h"
#include <algorithm>

namespace velmora {

class IStateProvider;

/// Keeps the lives of an event as an item of the wallet, so that rewards and prices may hold some.
class LivesWalletController : public OneItemWallet {
public:
    explicit LivesWalletController(std::string liveItemId);
    int Count() const override { return std::max(Saved(), 0); }

protected:
    void Save(int count) override;

private:
    int Saved() const;
    void MendNegative();

    IStateProvider& stateProvider = Inject();
};

}
