/*
 * Reads curves and gradients from JSON and checks them at, between and beyond their keys.
 */
#include "engine/tween/Curve.h"
#include "engine/record/Fields.h"
#include <gtest/gtest.h>

using namespace velmora;

TEST(Curve, GoesFromKeyToKey) {
    Curve curve;
    EXPECT_EQ(curve(0.3f), 0.3f);
    FromJson(R"({"at": [1, 2, 4], "to": [0, 10, 20], "ease": ["InQuad", "Linear"]})", curve);
    // At 1.5 InQuad turns a half into 0.25, and 0.25 of 10 is 2.5.
    const std::pair<float, float> points[] = {{0, 0}, {1, 0}, {1.5f, 2.5f}, {2, 10}, {3, 15}, {4, 20}, {9, 20}};
    for (auto [place, value] : points) EXPECT_FLOAT_EQ(curve(place), value) << place;
    EXPECT_THROW(FromJson(R"({"at": [1, 2], "to": [5]})", curve), std::runtime_error);
    EXPECT_THROW(FromJson(R"({"at": [2, 1], "to": [5, 6]})", curve), std::runtime_error);
}

TEST(Curve, MixesColors) {
    Gradient gradient;
    FromJson(R"({"at": [0, 1], "to": ["#000000", "#FF640000"]})", gradient);
    // Six digits mean opaque, so alpha falls from 255 to 0 and is 128 halfway.
    EXPECT_EQ(gradient(0.5f), (Color{128, 50, 0, 128}));
    EXPECT_EQ(gradient(2), (Color{255, 100, 0, 0}));
}
