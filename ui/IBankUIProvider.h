#pragma once
#include "engine/object/Callbacks.h"
#include <string>

namespace velmora {

/// The way into the bank, for whoever meets a player without crystals: `for (IBankUIProvider& bank : banks)
/// bank.TryShowBankWindow("upgrade_buying");` with `All<IBankUIProvider> banks = Inject();`, as a small test has none.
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

}
