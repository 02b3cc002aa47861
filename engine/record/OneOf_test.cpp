/*
 * Checks that data picks the class behind a OneOf, that a nested family survives the way through
 * JSON, and that copies are independent. Party holds wishes of its own family, so one text covers
 * both the outer and the inner choice.
 */
#include "engine/record/OneOf.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

struct Wish {
    virtual ~Wish() = default;
    virtual void Describe(Fields&) {}
    virtual int Price() const { return 0; }
};
struct Drink : Wish {
    int cups = 1;
    void Describe(Fields& f) override { f(FIELDS(cups)); }
    int Price() const override { return cups * 3; }
};
/// Can't be copied.
struct Party : Wish, Object {
    std::vector<OneOf<Wish>> wishes;
    void Describe(Fields& f) override { f(FIELDS(wishes)); }
    int Price() const override {
        int sum = 100;
        for (const OneOf<Wish>& wish : wishes) sum += wish->Price();
        return sum;
    }
};
struct Guest {
    OneOf<Wish> wish;
    void Describe(Fields& f) { f(FIELDS(wish)); }
};

}

TEST(OneOf, IsWhatItsDataSays) {
    // Must come before any data names these classes, as only added ones are found.
    Kinds<Wish>::Add<Drink, Party>();
    Guest guest;
    EXPECT_FALSE(guest.wish);
    EXPECT_THROW(guest.wish->Price(), std::runtime_error);

    const std::string text = R"({"wish":{"type":"Party","wishes":[{"type":"Drink","cups":2},{"type":"Drink","cups":1}]}})";
    FromJson(text, guest);
    // 100 for the party, 2 * 3 and 1 * 3 for the drinks.
    EXPECT_EQ(guest.wish->Price(), 109);
    EXPECT_EQ(guest.wish.Type(), "Party");
    Guest copy = guest;
    EXPECT_EQ(ToJson(copy), text);
    // Another type replaces the Party with a new Drink, whose cups start at 1.
    FromJson(R"({"wish": {"type": "Drink"}})", guest);
    EXPECT_EQ(guest.wish->Price(), 3);
    FromJson(R"({"wish": {"cups": 5}})", guest);   // the same one changed
    EXPECT_EQ(guest.wish->Price(), 15);
    // Unmoved by the changes to the guest it was copied from.
    EXPECT_EQ(copy.wish->Price(), 109);
    EXPECT_THROW(FromJson(R"({"wish": {"type": "Nap"}})", guest), std::runtime_error);
}
