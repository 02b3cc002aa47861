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

    /// Whether the game can sell something now.
    static bool IsStoreReady() {
        All<IBankUIProvider> banks = Inject();
        bool isReady = false;
        for (IBankUIProvider& bank : banks) isReady |= bank.IsBankAvailable();
        return isReady;
    }

    virtual ~IBankUIProvider() = default;
    virtual void TryShowBankWindow(std::string source, bool bigWithoutAnimation = false) = 0;
    /// A purchase has failed or was cancelled. What was bought shows in the reward window, without the bank.
    virtual void TryShowFailedWindow() {}

    virtual bool IsBankAvailable() const { return true; }
    virtual bool HasCrystalSale() const { return false; }
    virtual bool HasNews() const { return false; }   // an offer that he hasn't seen yet
    CallbackList<> OnBankAvailableChanged;           // or one of the others has
};

}
