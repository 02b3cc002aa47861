#pragma once
#include "engine/object/Component.h"
#include "engine/record/Enum.h"

namespace velmora {

/// What makes somebody special for goals and events.
ENUM(CharacterMark, Guitar, SpecialGuest, Vud, Sportsman, Professor);

/// Stands on a character or on something that he carries.
class CharacterMarker : public Component {
public:
    void Describe(Fields& f) override;
    /// Of the character and all that he shows; without repetitions.
    static std::vector<CharacterMark> MarksOf(const Node& character);
    static bool HasAnyMark(const Node& character, const std::vector<CharacterMark>& marks);

    std::vector<CharacterMark> marks;
    bool autoRemoveSelf = false;   // they are those of one visit

protected:
    void OnDisable() override;
};

}
