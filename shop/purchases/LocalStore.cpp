/*
 * Plays the part of a store by asking the player in a window and noting each payment in a file.
 * InitializeAdapter must come first: it reads the book and fills the products, without which
 * InitiatePurchase fails. Pay writes a payment down before OnPaid tells of it, and it stays in the
 * book until Consume removes it. A payment for later is told of after a delay, or counts as paid
 * at the next start.
 */
#include "shop/purchases/LocalStore.h"
#include "core/Installer.h"
#include "core/device/DeviceInfo.h"
#include "core/utils/EnumerableExtensions.h"
#include "core/utils/JsonParseHelper.h"
#include "engine/AtEnd.h"
#include "engine/Random.h"
#include "engine/asset/Texts.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Container.h"
#include "shop/purchases/InAppsDataSet.h"
#include "shop/purchases/LocalStoreWindow.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const Installer localStoreInstaller("LocalStore", [](Container& c) { c.Single<LocalStore>().As<IPurchaseAdapter>(); });

static constexpr double paidLaterAfter = 8;   // seconds

namespace {

struct Book {
    std::vector<Payment> payments;
    void Describe(Fields& f) { f(FIELDS(payments)); }
};

}

/// What was to be paid later is paid when the game starts again. A book that can't be read is kept beside the new one.
Task<bool> LocalStore::InitializeAdapter() {
    if (!products.IsEmpty()) co_return true;
    const std::string path = Folders::Persistent() + "/" + BookName();
    Book saved;
    if (IsThere(path) && !TryParse(ReadWhole(path).value_or(""), saved)) {
        // If the damaged book can't be moved, the store doesn't start, since the next Save would
        // write over it.
        if (!PutAside(path)) co_return false;
        saved = {};
    }
    book = std::move(saved.payments);
    bool isPaid = true;
    // The exchange marks each payment as paid and hands back what it was before. One unpaid
    // payment is enough to turn isPaid false, and then the book is written again.
    for (Payment& payment : book) isPaid &= std::exchange(payment.isPaid, true);
    if (!isPaid && !Save()) co_return false;

    for (const auto& [id, dollars] : inApps.DollarPrices()) {
        const std::string title = "Monetization/Title/" + id;
        // The price is one cent below the full amount: 5 dollars become 4,990,000 micros, which
        // Price() gives as 4.99. The currency changes with the country, but the number is not
        // converted.
        products[id] = {id, texts.Has(title) ? texts.Get(title) : id, dollars * 1'000'000LL - 10'000, Currency(), dollars};
    }
    co_return true;
}

std::string LocalStore::Currency() const {
    const InAppCountryData* country = config.DataSet().GetCountryDataFromCountryIso(DeviceCountry());
    return country ? country->CurrencyCode : "USD";
}

Task<PurchaseAnswer> LocalStore::InitiatePurchase(std::string productId, std::string payload) {
    const StoreProduct* product = products.Find(productId);
    if (!product) co_return PurchaseAnswer::Failed;
    // The window's callback and this coroutine share the answer, so it lives as long as either of
    // them holds it.
    auto answer = std::make_shared<PurchaseAnswer>(PurchaseAnswer::Cancelled);   // also when the window can't open
    std::function<void(PurchaseAnswer)> take = [answer](PurchaseAnswer given) { *answer = given; };
    co_await windows->ShowWindowCoroutine<LocalStoreWindow>("store", *product, take);
    if (*answer == PurchaseAnswer::Cancelled) co_return *answer;

    const bool isNoted = Pay({.productId = productId,
                              .payload = payload,
                              .priceMicros = product->priceMicros,
                              .currency = product->currency,
                              .isPaid = *answer == PurchaseAnswer::Paid,
                              .bankType = BankType()});
    co_return isNoted ? *answer : PurchaseAnswer::Failed;
}

bool LocalStore::Pay(Payment payment) {
    payment.transactionId = Format("{0}-{1}", Clock::UtcNow().UnixMilliseconds(), Random::Shared().Bits());
    book.push_back(payment);
    // A payment that can't be written is taken out again, and the caller gets false without OnPaid
    // being raised.
    if (!Save()) return book.pop_back(), false;
    if (payment.isPaid) OnPaid(payment);
    else PayLater(payment.transactionId);
    return true;
}

Task<> LocalStore::PayLater(std::string transactionId) {
    co_await RealSeconds(paidLaterAfter);
    // The payment is looked up anew by its id, as the book may have changed during the wait and
    // moved or dropped its entries.
    auto* payment = FindBy(book, transactionId, &Payment::transactionId);
    if (!payment) co_return;
    payment->isPaid = true;
    Save();
    // Listeners get a copy: one that calls Consume changes the book, and a reference into it would
    // no longer hold.
    OnPaid(Payment(*payment));
}

bool LocalStore::Consume(const std::string& transactionId) {
    // The old book is kept to undo the removal when writing fails. An id that isn't in the book
    // removes nothing and still gives true if the book can be written.
    const std::vector<Payment> before = book;
    std::erase_if(book, [&](const Payment& payment) { return payment.transactionId == transactionId; });
    if (Save()) return true;
    book = before;
    return false;
}

bool LocalStore::Save() { return WriteWhole(Folders::Persistent() + "/" + BookName(), ToJson(Book{book})); }

}
