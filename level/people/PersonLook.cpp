/*
 * Describes a person's looks and finds the colour of each piece: "skin" and "hair" mean his own,
 * no name gives the default Color, and other names go to ToColor.
 */
#include "level/people/PersonLook.h"

namespace velmora {

void Piece::Describe(Fields& f) { f(FIELDS(picture, color)); }
void PersonLook::Describe(Fields& f) { f(FIELDS(skin, hair, height, wears, glad, angry)); }

void PersonLook::Check() {
    for (const auto& [place, pieces] : wears)
        for (const Piece& piece : pieces) ColorOf(piece);
}

Color PersonLook::ColorOf(const Piece& piece) const {
    if (piece.color.empty()) return {};
    if (piece.color == "skin") return skin;
    if (piece.color == "hair") return hair;
    return ToColor(piece.color);
}

}
