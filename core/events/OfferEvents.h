#pragma once
#include "engine/object/Object.h"
#include <cstdint>
#include <string>

namespace velmora {

class WidgetPreloaderBase;

struct Offer_Showed { std::string OfferType, OfferId; };   // as the window tells them to statistics
struct OfferAvgBillChanged {};
struct Bundle_Widget_State_Changed { Ref<WidgetPreloaderBase> WidgetPreloader; };

// A sale is known by its key, such as "SaleOfferwall".
struct SaleTick {
    std::string SaleId;
    std::int64_t TimeLeft = 0;   // whole seconds
};
struct SaleTimeIsUp { std::string SaleId; };
struct SaleWindowShown { std::string SaleId; };

}
