#pragma once
#include "core/sound/AudioEvent.h"
#include "engine/draw/Geometry.h"
#include "engine/record/Fields.h"

namespace velmora {

ENUM(Voice, Woman, Man, Kid);
ENUM(VoiceMood, Glad, Offended, Angry);

/// A picture of assets/pictures/people/ that someone wears.
struct Piece {
    void Describe(Fields& f);
    std::string picture;
    std::string color;   // "#FF8AC0"; "skin" and "hair" are the wearer's own; none: as it is painted
};

/// How someone looks: a file of assets/people/.
struct PersonLook {
    static constexpr std::string_view folder = "people";

    void Describe(Fields& f);
    void Check();
    Color ColorOf(const Piece& piece) const;
    AudioEvent Sound(VoiceMood mood) const;

    Color skin{255, 214, 192}, hair{90, 42, 24};
    float height = 1;                                    // of a grown man's
    OrderedMap<std::string, std::vector<Piece>> wears;   // by the place on the body, each piece over the one before
    Voice voice = Voice::Man;
};

}
