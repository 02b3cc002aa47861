/*
 * Checks the texts that Format and FormatWith produce. The first test runs a table of single
 * numbers through their styles; the second mixes several places, braces that are no places, dates
 * and spans.
 */
#include "engine/Format.h"
#include "engine/time/DateTime.h"
#include <cmath>
#include <gtest/gtest.h>

using namespace velmora;

// Calls FormatWith because patterns from a table cannot go through the check at compile time.
// Several rows sit on an edge: a carry into a new digit, a minus before a rounded zero, the lowest
// 64-bit number.
TEST(Format, WritesNumbersAsTheirPatternSays) {
    struct {
        const char* pattern;
        TextArgument value;
        const char* text;
    } cases[] = {
        {"{0}", 100000.0, "100000"},
        {"{0}", 0.1f, "0.1"},
        {"{0}", -7, "-7"},
        {"{0}", UINT64_MAX, "18446744073709551615"},
        {"{0}", true, "True"},
        {"{0:D}", 5, "5"},
        {"{0:D3}", -5, "-005"},
        {"{0:D2}", 123, "123"},
        {"{0:F0}", 2.5, "3"},
        {"{0:F1}", 12, "12.0"},
        {"{0:F1}", 9.96, "10.0"},
        {"{0:0.00}", 1.005, "1.01"},
        {"{0:0.00}", -0.001, "0.00"},
        {"{0:0.##}", 0.5, "0.5"},
        {"{0:0.##}", 3.0, "3"},
        {"{0:0.0}", 99.95f, "100.0"},
        {"{0:00}", 7.4, "07"},
        {"{0:N0}", 1234567, "1,234,567"},
        {"{0:N0}", 999.5, "1,000"},
        {"{0:#,##0.0}", 1234.56, "1,234.6"},
        {"{0:N0}", INT64_MIN, "-9,223,372,036,854,775,808"},
        {"{0:g}", 1.5, "1.5"},
        {"{0:F1}", NAN, "nan"},
        {"{0:+0%}", 5, "+5%"},
    };
    for (auto& c : cases) EXPECT_EQ(FormatWith(c.pattern, {c.value}), c.text) << c.pattern;
}

TEST(Format, PutsEachArgumentInItsPlaceAndLeavesWhatHasNone) {
    EXPECT_EQ(Format("{1:D2}:{0} {0}", "a", 5), "05:a a");
    // Wrapped in a string_view, as the bare literal would not compile: its {1} has no argument.
    EXPECT_EQ(Format(std::string_view("{0} of {1} {x} { {0} }"), 3), "3 of {1} {x} { 3 }");
    EXPECT_EQ(Format("{0} {", "x"), "x {");
    EXPECT_EQ(Format("{0:dd/MM/yyyy} {0}", DateTime(2024, 5, 1)), "01/05/2024 05/01/2024 00:00:00");
    EXPECT_EQ(Format("{0}", TimeSpan::FromSeconds(90)), "00:01:30");
}
