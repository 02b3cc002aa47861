/*
 * Turns the server's list of website payments into purchases of the shop. A return of focus after
 * SetNeedsDataUpdate starts a delayed load, which reads the list through RestorePurchases and
 * hands each payment to OnPaid. Consume goes the other way and gives a transaction's id back to
 * the platform.
 */
#include "platform/topup/PelkTopUpPaymentController.h"
#include "core/IGameServiceController.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/record/Json.h"
#include "shop/OffersController.h"

namespace velmora {

static const Installer pelkTopUpPaymentInstaller("PelkTopUpPaymentInstaller",
                                                 [](Container& c) { c.Single<PelkTopUpPaymentController>().As<IPurchaseAdapter>(); });

static constexpr double LoadServerDataDelay = 30;   // seconds that the payment takes

PelkTopUpPaymentController::PelkTopUpPaymentController() { Listen<&PelkTopUpPaymentController::OnFocus>(); }

/// {"Payments": [{"transactionIdentifier": "topup_small", "transactionId": "A-17", "platform": "TopUp"}]}
std::vector<Payment> PelkTopUpPaymentController::RestorePurchases() {
    std::vector<Payment> payments;
    Log::Guarded([&] {
        const JsonDocument document(platform.ServerData());
        for (Json paid : document.Root()["Payments"]) {
            const std::string offerId(paid["transactionIdentifier"].GetText()), id(paid["transactionId"].GetText());
            const std::string_view from = paid["platform"].GetText();
            // An entry without a platform passes as a top-up; one from elsewhere is only logged
            // and not returned.
            if (!from.empty() && ToLower(from) != "topup") Log::Info("[TopUp] Ignore payments: {0} with platform: {1}.", offerId, from);
            else if (offerId.empty() || id.empty()) Log::Warning("[TopUp] A payment says not what was paid: {0}", paid.ToText());
            else {
                const OfferPtr offer = offers->TryGetOffer(offerId);
                const int dollars = offer ? offer->Price.DollarPrice : 0;
                // A pack the shop does not know is still returned, with price 0. The LL makes the
                // product 64 bits wide: 2148 dollars would already overflow an int of 32 bits.
                payments.push_back({.transactionId = id,
                                    .productId = offerId,
                                    .priceMicros = dollars * 1'000'000LL,
                                    .currency = "USD",
                                    .bankType = BankType()});
            }
        }
    });
    return payments;
}

bool PelkTopUpPaymentController::Consume(const std::string& transactionId) { return platform.NotifyPelkAboutConsume(transactionId); }

void PelkTopUpPaymentController::OnFocus(const State_AppFocus& event) {
    // A second return while the load still waits must not start another, which would hand over the
    // same payments twice.
    if (event.Focus && needsDataUpdate && loading.IsDone()) loading = LoadServerData();
}

Task<> PelkTopUpPaymentController::LoadServerData() {
    co_await RealSeconds(LoadServerDataDelay);
    needsDataUpdate = false;
    for (const Payment& payment : RestorePurchases()) OnPaid(payment);
}

}
