/*
 * Checks the reading and writing of records with a Hotel that has many kinds of field, among them
 * lists, maps, an optional record and a value written as another. Texts are read into it, and then
 * its fields, the text that ToJson gives back or the message of the error are compared. The last
 * test looks at JSON directly, without a record.
 */
#include "engine/record/Fields.h"
#include "engine/object/Object.h"
#include "engine/record/Json.h"
#include "engine/record/JsonReader.h"
#include <cmath>
#include <gtest/gtest.h>

struct Sign : velmora::Object {};
// Hotel's Ref needs a kind to refer to; the JSON writer passes over parts and never looks into it.
template <> const velmora::PartKind& velmora::PartKindOf<Sign>() {
    static char kind;
    return reinterpret_cast<const PartKind&>(kind);
}

using namespace velmora;

// Single is 0, and Suite counts on from Double, so it is 5.
ENUM(RoomKind, Single, Double = 4, Suite);

namespace {

struct Percent {
    double part = 0;
    void DescribeValue(Fields& f) {
        double percent = part * 100;
        f.Value(percent);
        // Only a reader stores it: writing 0.25 shows 25 and must not touch the field.
        if (f.IsReading()) part = percent / 100;
    }
};

struct Room {
    std::string name = "room";
    RoomKind kind = RoomKind::Double;
    int beds = 2;
    void Describe(Fields& f) { f(FIELDS(name, kind, beds)); }
    void Check() {
        if (beds < 1) throw std::runtime_error("a room needs a bed");
        if (name.empty()) name = "nameless";
    }
};

struct Building {
    std::int64_t id = 1;
    void Describe(Fields& f) { f(FIELDS(id)); }
};

struct Hotel : Building {
    double rating = 0.5;
    float scale = 0.1f;
    std::uint64_t seed = 0;
    bool isOpen = false;
    std::vector<Room> rooms;
    std::vector<bool> floors;
    OrderedMap<std::string, int> prices;
    OrderedMap<RoomKind, std::vector<int>> byKind;
    Opt<Room> penthouse;
    JsonText extra;
    Percent discount;
    Ref<Sign> sign;
    void Describe(Fields& f) {
        Building::Describe(f);
        f(FIELDS(rating, scale, sign, seed, isOpen, rooms, floors, prices, byKind, penthouse, extra));
        f("discountPercent", discount);
    }
};

// Gives the message of the error, or an empty text if the reading succeeds.
std::string MistakeIn(const char* text, UnknownFields unknown = UnknownFields::Ignored) {
    Hotel hotel;
    try {
        FromJson(text, hotel, unknown);
    } catch (const std::exception& error) { return error.what(); }
    return "";
}

// Spelt just as ToJson spells it, so that the whole text can be compared. The id is 2^53 + 1,
// which no double can hold, and the seed is the greatest unsigned 64-bit number. "z" stands before
// "a" to show that a map keeps its order, and 1.50 keeps its zero because extra is kept as text.
// There is no sign, as a Ref writes nothing.
const char* const fullHotel = R"({"id":9007199254740993,"rating":4.35,"scale":0.1,"seed":18446744073709551615,"isOpen":true,)"
                              R"("rooms":[{"name":"a \"b\"\n\u0001é","kind":5,"beds":1}],"floors":[true,false],)"
                              R"("prices":{"m_keys":["z","a"],"m_values":[3,1]},"byKind":{"m_keys":[4,0],"m_values":[[1,2],[]]},)"
                              R"("penthouse":null,"extra":{"any":[1.50,"x"]},"discountPercent":25})";

}

TEST(Records, ComeBackAsTheyWereWritten) {
    Hotel hotel;
    // Filled, so that the null in the text has something to clear.
    hotel.penthouse = Room{};
    FromJson(fullHotel, hotel);
    EXPECT_EQ(ToJson(hotel), fullHotel);
    EXPECT_EQ(hotel.id, 9007199254740993);
    EXPECT_EQ(hotel.rooms[0].kind, RoomKind::Suite);
    EXPECT_EQ(hotel.rooms[0].name, "a \"b\"\n\u0001é");
    EXPECT_EQ(hotel.prices.begin()->key, "z");
    EXPECT_FALSE(hotel.penthouse);
    EXPECT_THROW(hotel.penthouse->beds = 1, std::exception);
    EXPECT_EQ(hotel.discount.part, 0.25);
}

TEST(Records, ReadEveryDoubleToItsLastDigit) {
    struct {
        double value = 0;
        void Describe(Fields& f) { f(FIELDS(value)); }
    } number, read;
    std::uint64_t bits = 1;
    for (int i = 0; i < 20000; ++i) {
        // The product wraps at 64 bits, and the fixed start gives the same numbers in each run.
        bits = bits * 6364136223846793005 + 1442695040888963407;
        // The shift leaves 53 bits, as many as a double holds exactly; the exponent goes from -150
        // to 49.
        number.value = std::ldexp(double(bits >> 11), int(bits % 200) - 150);
        FromJson(ToJson(number), read);
        ASSERT_EQ(read.value, number.value) << ToJson(number);
    }
}

TEST(Records, LayOverWhatIsThere) {
    Hotel hotel;
    hotel.rooms = {{"old", RoomKind::Single, 7}};
    hotel.penthouse = Room{"top", RoomKind::Suite, 3};
    // The items of a list are made anew, so the room loses the name "old". An optional record that
    // is there is filled in place, so it stays "top".
    FromJson(R"({"unknown":{"id":5},"rating":null,"rooms":[{"kind":"Suite"}],"penthouse":{"beds":4}})", hotel);
    EXPECT_EQ(hotel.id, 1);
    EXPECT_EQ(hotel.rating, 0.5);
    EXPECT_EQ(hotel.rooms[0].name, "room");
    EXPECT_EQ(hotel.rooms[0].kind, RoomKind::Suite);
    EXPECT_EQ(hotel.penthouse->name, "top");
    EXPECT_EQ(hotel.penthouse->beds, 4);
}

TEST(Records, ReadMapsThatAreWrittenAsRecords) {
    Hotel hotel;
    // A key may be given as a name or as a number: "4" is Double.
    FromJson(R"({"prices":{"suite":9,"attic":1},"byKind":{"Suite":[1],"4":[2]}})", hotel);
    EXPECT_EQ(hotel.prices, (OrderedMap<std::string, int>{{"suite", 9}, {"attic", 1}}));
    EXPECT_EQ(hotel.byKind, (OrderedMap<RoomKind, std::vector<int>>{{RoomKind::Suite, {1}}, {RoomKind::Double, {2}}}));
}

TEST(Records, AreCheckedWhenTheyHaveBeenRead) {
    Room room;
    // null empties a text, though it leaves a number as it was, so Check has a name to mend.
    FromJson(R"({"name":null})", room);
    EXPECT_EQ(room.name, "nameless");
    EXPECT_EQ(MistakeIn(R"({"rooms":[{},{"beds":0}]})"), "/rooms/1: a room needs a bed");
}

// The path counts items from 0. 3000000000 is refused because an int ends at 2147483647.
TEST(Records, SayWhereAMistakeStands) {
    struct {
        const char *text, *mistake;
    } cases[] = {
        {R"({"rooms":[{},{"beds":"two"}]})", R"(/rooms/1/beds must be a whole number in range, not "two")"},
        {R"({"rooms":{}})", "/rooms must be a list, not {}"},
        {R"({"rooms":[3]})", "/rooms/0 must be a record, not 3"},
        {R"({"rooms":[{"beds":3000000000}]})", "/rooms/0/beds must be a whole number in range, not 3000000000"},
        {R"({"rooms":[{"beds":1.5}]})", "/rooms/0/beds must be a whole number in range, not 1.5"},
        {R"({"rooms":[{"kind":"Attic"}]})", R"(/rooms/0/kind must be a known name, not "Attic")"},
        {R"({"seed":-1})", "/seed must be a whole number in range, not -1"},
        {R"({"isOpen":1})", "/isOpen must be true or false, not 1"},
        {R"({"rating":"4"})", R"(/rating must be a number, not "4")"},
        {R"({"prices":{"m_keys":["a","b"],"m_values":[1,"x"]}})", R"(/prices/m_values/1 must be a whole number in range, not "x")"},
        {R"({"prices":{"m_keys":["a"],"m_values":[]}})",
         R"(/prices must be a map with a value for each key, not {"m_keys":["a"],"m_values":[]})"},
        {"[]", "/ must be a record, not []"},
        {"{\n\"id\":1,\n\"rating\" 2}", "the JSON is wrong in line 3: syntax error"},
        {"{} x", "the JSON is wrong in line 1: extra data"},
        {"", "the JSON is wrong in line 1: incomplete JSON"},
    };
    for (auto& c : cases) EXPECT_EQ(MistakeIn(c.text), c.mistake);
}

TEST(Records, RefuseAMisspeltFieldOfTheGamesOwnData) {
    EXPECT_EQ(MistakeIn(fullHotel, UnknownFields::Refused), "");
    EXPECT_EQ(MistakeIn(R"({"rooms":[{},{"bed":1}]})", UnknownFields::Refused), R"(/rooms/1 has no field "bed")");
}

TEST(Json, ShowsDataOfAnyShape) {
    JsonDocument document(R"({"Sequence": ["Wait", {"Say": "h\u0069", /* how loud */ "volume": 0.5, "far": true},]})");
    Json steps = document.Root()["Sequence"];
    std::string seen;
    for (Json step : steps) {
        // A step is a bare text or a record whose first field names it; an item of a list has an
        // empty key.
        Json head = step.IsText() ? step : *step.begin();
        seen.append(head.GetKey()).append("=").append(head.GetText()).append(" ");
        if (step["far"].GetBool()) seen += std::to_string(step["volume"].GetNumber());
    }
    EXPECT_EQ(seen, "=Wait Say=hi 0.500000");
    // A missing value can be asked further and stays false.
    EXPECT_FALSE(document.Root()["missing"]["deeper"]);
    EXPECT_EQ(steps.ToText(), R"(["Wait",{"Say":"hi","volume":0.5,"far":true}])");
}
