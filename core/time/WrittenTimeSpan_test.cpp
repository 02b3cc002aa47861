/*
 * Reads lengths of time from JSON as people and servers write them, then writes each one out and
 * reads it again, which must give the same length. Malformed texts go straight to Parse.
 */
#include "core/time/WrittenTimeSpan.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Rest {
    WrittenTimeSpan length;
    void Describe(Fields& f) { f(FIELDS(length)); }
};

}

TEST(WrittenTimeSpan, IsWhatPeopleAndServersWrite) {
    // "1d 12h" is 1440 + 720 = 2160 minutes, and 600000000 ticks are one minute, with or without
    // quotes.
    for (auto [text, minutes] :
         {std::pair(R"("8h")", 480.0), {R"("1d 12h")", 2160.0}, {R"("1.5m")", 1.5}, {R"("600000000")", 1.0}, {"600000000", 1.0}}) {
        Rest rest;
        FromJson(Format(R"({"length": {0}})", text), rest);
        EXPECT_EQ(rest.length, TimeSpan::FromMinutes(minutes)) << text;
        const std::string sent = ToJson(rest);
        rest.length = {};
        FromJson(sent, rest);
        EXPECT_EQ(rest.length, TimeSpan::FromMinutes(minutes)) << sent;
    }
    for (const char* wrong : {"", "h", "8 h", "8h ", "8hours", "8h12m", "8x", "-"}) EXPECT_FALSE(WrittenTimeSpan::Parse(wrong)) << wrong;
}

}
