#pragma once
#include "engine/object/Component.h"
#include "engine/record/OrderedMap.h"

namespace velmora {

/// What is particular to one hotel. It stands in the hotel's scene.
class HotelConfig : public Component {
public:
    void Describe(Fields& f) override;

    /// A guest who waits too long for such an order is lost.
    bool BanishesGuest(std::string_view order) const;
    OrderedMap<std::string, std::string> thanksColors;   // by a kind of room the skin in which guests thank for it

    std::string botHints;                      // a template with advice for the automated player

protected:
    void OnStart() override;

private:
    std::vector<std::string> banishOrders;
};

}
