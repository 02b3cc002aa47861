/*
 * Checks that records are shared by path, may name each other in a circle, and that a wrong file
 * is reported once however often it is asked for.
 */
#include "engine/asset/DataFile.h"
#include "engine/LogRecorder.h"
#include "engine/file/File.h"
#include "engine/file/TemporaryAssets.h"
#include <gtest/gtest.h>

using namespace velmora;

namespace {

struct Dish {
    static constexpr std::string_view folder = "dishes";
    int price = 1;
    DataFile<Dish> side;
    void Describe(Fields& f) { f(FIELDS(price, side)); }
};

}

TEST(DataFile, IsReadOnceAndSharedByAllWhoNameIt) {
    TemporaryAssets folder;
    WriteWhole(folder / "dishes/soup.json", R"({"price": 5, "side": "bread"})");
    WriteWhole(folder / "dishes/bread.json", R"({"side": "soup"})");   // they may know each other
    WriteWhole(folder / "dishes/burnt.json", R"({"price": "?"})");
    Dish menu;
    FromJson(R"({"side": "soup"})", menu);
    EXPECT_EQ(menu.side->price, 5);
    EXPECT_EQ(&*menu.side->side->side, &*menu.side);
    EXPECT_EQ(ToJson(*menu.side), R"({"price":5,"side":"bread"})");
    EXPECT_FALSE(Dish().side);

    LogRecorder log;
    for (const char* name : {"burnt", "missing", "../dishes/soup"}) {
        DataFile<Dish> wrong(name);
        // With the dereference below, each name is asked three times, but the failed read stays
        // known as a null record, so it logs one line.
        EXPECT_FALSE(wrong || wrong) << name;
        EXPECT_THROW(*wrong, std::runtime_error) << name;
    }
    EXPECT_EQ(log.errors, 3) << log.text;
}
