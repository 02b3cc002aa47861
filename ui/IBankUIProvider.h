#pragma once
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include <string>

namespace velmora {

/// The shop for crystals.
class IBankUIProvider {
public:
    virtual ~IBankUIProvider() = default;
    virtual void TryShowBankWindow(std::string source, bool bigWithoutAnimation = false) = 0;
    /// A purchase has failed or was cancelled. What was bought shows in the reward window, without the bank.
    virtual void TryShowFailedWindow() {}

    /// Whether it can sell something now.
    virtual bool IsBankAvailable() const { return true; }
    CallbackList<> OnBankAvailableChanged;
};

/// The way into the bank, for a button whose price the player can't pay: `const BankEntry bank;` and
/// `if (!wallet.CanAfford(price)) return bank.Open("upgrade_buying");` A small test has no bank.
class BankEntry {
public:
    void Open(const std::string& source) const {
        for (IBankUIProvider& bank : banks) bank.TryShowBankWindow(source);
    }

private:
    All<IBankUIProvider> banks = Inject();
};

}
