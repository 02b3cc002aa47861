#pragma once
#include "core/Lent.h"
#include "core/kinds/OfferType.h"
#include "core/kinds/WindowType.h"
#include "engine/time/DateTime.h"
#include "messages/AdTimerStatus.h"
#include "messages/AdTypes.h"
#include <string>

namespace velmora {

class CashData;
struct CompositeOffer;
class MoneyBoxLikeOffer;

struct PurchaseStarted {
    std::string OfferId, PriceId;
    std::string Source;    // "from_button" or "from_restore"
    WindowType Window;     // where the button was pressed
};
struct PurchaseFinished { std::string OfferId, InAppId; };
struct PurchasePayoutsCredited {
    std::string OfferId;
    velmora::OfferType OfferType{};
};
struct PurchaseUIFinished { std::string OfferId; };

ENUM(PurchasingErrorCodes, ButtonOfferIsNull, StoreIsNoReady, NotAvailableProduct, PurchaseSuccessException, PayoutCreditingOfferIsNull,
     PayoutCreditingException);
struct PurchasingError {
    std::string Status;    // "error", "exception" or "failed"
    std::string Message;   // the name of a PurchasingErrorCodes, or what the store said
};
struct ShowBigBank {};

// The reward has been credited already.
struct CompositeOfferPurchased {
    Lent<CompositeOffer> Offer;
    Lent<CashData> Reward;
};
struct UnionOfferPurchased {
    Lent<CompositeOffer> Offer;
    Lent<CashData> Reward;
};
struct WholesaleOfferPurchased {
    Lent<CompositeOffer> Offer;
    Lent<CashData> Reward;
};
struct OfferWithProgressionPurchased {
    Lent<CompositeOffer> Offer;
    Lent<CashData> Reward;
};
struct MoneyboxOfferPurchased {
    Lent<MoneyBoxLikeOffer> Offer;
    Lent<CashData> Reward;
};
struct ExpressOfferPurchased {};
struct OnEndlessOfferGained { bool WaitForWindow = false; };   // the purchase window is about to show

struct Ads_AvailabilityChanged { bool IsAvailable = false; };   // of some ad: ask again for your own
struct Ads_Opened { AdTypes Type{}; };
struct Ads_Closed { AdTypes Type{}; };
struct Ads_FailedToShow { AdTypes Type{}; };
struct Ads_RewardedEvent { AdTypes Type{}; };   // seen to its end: its feature pays now
struct Ads_TimerChange {
    AdTypes Type{};
    TimeSpan Timer;
};
struct Ads_TimerStatusChanged {
    AdTypes Type{};
    AdTimerStatus TimerStatus{};
};

}
