#pragma once
#include "engine/record/Enum.h"

namespace velmora {

/// From where something fills up. Around: like a clock's hand, from the top.
ENUM(FillFrom, Left, Right, Bottom, Top, Around);

/// How much of a picture or panel shows.
struct Fill {
    Fill(float share = 1, FillFrom from = FillFrom::Left) : share(share), from(from) {}
    float share;
    FillFrom from;
};

}
