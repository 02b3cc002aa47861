#pragma once
#include <string>

namespace velmora {

/// Who sells special hotels on the map.
class HotelMapsOfferWindowShower {
public:
    virtual ~HotelMapsOfferWindowShower() = default;
    /// Opens the sale that runs for a hotel. False when there is none.
    virtual bool TryShowOfferWindow(const std::string& hotel, const std::string& source) = 0;
    /// It is bought, and its payment may still come: who opens it for keys or crystals would pay twice.
    virtual bool IsOnItsWay(const std::string& hotel) = 0;
};

}
