#include "core/Installer.h"
#include "engine/object/Container.h"
#include "shop/purchases/LocalStore.h"

namespace velmora {
namespace {

/// The other bank of this machine: it sells the same for less, and has a book of its own.
class LocalWebBank : public LocalStore {
public:
    PurchaseBankType BankType() const override { return PurchaseBankType::WebView; }

private:
    std::string BookName() const override { return "LocalWebBank.json"; }
};

const Installer localWebBankInstaller("LocalWebBank", [](Container& c) { c.Single<LocalWebBank>().As<IPurchaseAdapter>(); });
}
}
