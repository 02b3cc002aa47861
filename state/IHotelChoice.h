#pragma once

namespace velmora {

/// Whoever keeps the hotel of other devices, too.
class IHotelChoice {
public:
    virtual ~IHotelChoice() = default;
    /// Until then another hotel may still come in place of this one.
    virtual bool IsHotelSettled() const = 0;
};

}
