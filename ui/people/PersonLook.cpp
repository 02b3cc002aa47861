/*
 * Turns what a look's file says into colours and sounds, with "skin" and "hair" standing for the
 * wearer's own colours.
 */
#include "ui/people/PersonLook.h"

namespace velmora {

void Piece::Describe(Fields& f) { f(FIELDS(picture, color)); }
void PersonLook::Describe(Fields& f) { f(FIELDS(skin, hair, height, wears, voice)); }

void PersonLook::Check() {
    // The colours are thrown away; what counts is that each one goes through the conversion once.
    for (const auto& [place, pieces] : wears)
        for (const Piece& piece : pieces) ColorOf(piece);
}

Color PersonLook::ColorOf(const Piece& piece) const {
    if (piece.color.empty()) return {};
    if (piece.color == "skin") return skin;
    if (piece.color == "hair") return hair;
    return ToColor(piece.color);
}

AudioEvent PersonLook::Sound(VoiceMood mood) const {
    static constexpr AudioEvent sounds[3][3] = {{AudioEvent::WomanGlad, AudioEvent::ManGlad, AudioEvent::KidGlad},
                                                {AudioEvent::WomanOffended, AudioEvent::ManOffended, AudioEvent::KidOffended},
                                                {AudioEvent::WomanAngry, AudioEvent::ManAngry, AudioEvent::KidAngry}};
    // Rows follow VoiceMood and columns Voice, so the table must keep the order of both enums:
    // Offended and Kid give sounds[1][2], KidOffended.
    return sounds[int(mood)][int(voice)];
}

}
