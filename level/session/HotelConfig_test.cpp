/*
 * Checks that a listed order also matches in its "GB_" form, while an entry listed with the prefix
 * does not match the bare name.
 */
#include "level/session/HotelConfig.h"
#include "engine/record/Fields.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(HotelConfig, LosesAGuestForTheSameOrdersWhenABoosterBroughtHim) {
    HotelConfig hotel;
    FromJson(R"({"banishOrders": ["MoveIn", "GB_Feast"]})", hotel);
    for (auto [order, isLost] : {std::pair("MoveIn", true), {"GB_MoveIn", true}, {"GB_Feast", true}, {"Feast", false}, {"Juice", false}})
        EXPECT_EQ(hotel.BanishesGuest(order), isLost) << order;
}

}
