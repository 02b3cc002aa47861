#include "ui/widgets/SafeArea.h"
#include <gtest/gtest.h>

using namespace velmora;

TEST(SafeArea, IsFreeOfNotchesAndNeverTooWide) {
    EXPECT_EQ(SafeAreaController::PictureOn({2400, 1080}), (Rect{0, 0, 2400, 1080}));
    EXPECT_EQ(SafeAreaController::PictureOn({1920, 1440}), (Rect{0, 0, 1920, 1440}));
    EXPECT_EQ(SafeAreaController::PictureOn({3000, 1000}), (Rect{200, 0, 2600, 1000}));

    const Rect screen{0, 0, 2400, 1080};
    struct {
        std::vector<Rect> cutouts;
        Rect free;
    } cases[] = {
        {{}, screen},
        {{{0, 400, 90, 280}}, {90, 0, 2310, 1080}},
        {{{2340, 500, 40, 40}}, {0, 0, 2340, 1080}},
        {{{0, 0, 60, 60}}, {60, 0, 2340, 1080}},   // as near to the top: the side goes first
        {{{0, 400, 90, 280}, {1000, 0, 300, 50}}, {90, 50, 2310, 1030}},
        {{{-50, 0, 50, 1080}}, screen},   // beside the picture
    };
    for (const auto& [cutouts, free] : cases) {
        SafeAreaController area;
        area.Cutouts = cutouts;
        EXPECT_EQ(area.Within(screen), free) << free.x << " " << free.y;
    }
}
