#pragma once
#include "engine/object/Callbacks.h"
#include "engine/object/Inject.h"
#include <string>

namespace velmora {

/// The way into the bank.
class IBankUIProvider {
public:
    /// For whoever meets a player without crystals. The source, as "upgrade_buying", is for the statistics.
    static void ShowBank(const std::string& source) {
        All<IBankUIProvider> banks = Inject();   // one, or none in a small test
        for (IBankUIProvider& bank : banks) bank.TryShowBankWindow(source);
    }

    virtual ~IBankUIProvider() = default;
    virtual void TryShowBankWindow(std::string source, bool bigWithoutAnimation = false) = 0;
    /// A purchase has failed or was cancelled. What was bought shows in the reward window, without the bank.
    virtual void TryShowFailedWindow() {}

    /// Whether it can sell something now.
    virtual bool IsBankAvailable() const { return true; }
    CallbackList<> OnBankAvailableChanged;
};

}
