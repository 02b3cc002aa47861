#pragma once
#include "engine/object/Component.h"
#include <optional>

namespace velmora {

/// So many units of the screen are one unit in which speeds and distances of people are told.
inline constexpr float hotelUnit = 150;

/// Where people can walk: the hotel's floors, and the lifts between them. It stands on the node that shows the hotel; all places are
/// told from that node's top left corner.
class HotelMap : public Component {
public:
    struct Path {
        std::vector<Vec2> corners;
        float length = 0;
    };

    void Describe(Fields& f) override;

    /// The spot where a node stands: the middle of its lower edge.
    Vec2 SpotOf(const Node& thing) const;
    /// None when no floor leads there. It ends at the nearest spot of a floor.
    std::optional<Path> FindPath(Vec2 from, Vec2 to, bool isServant) const;
    bool IsOnLift(Vec2 spot) const;
    /// The nearest spot of a floor.
    std::optional<Vec2> SamplePosition(Vec2 spot, float distance, bool isServant) const;

private:
    struct Floor {
        Rect area;
        bool servantsOnly = false;
        void Describe(Fields& f);
        Vec2 Nearest(Vec2 spot) const;
    };
    struct Lift {
        float x = 0, top = 0, bottom = 0;
        bool servantsOnly = false;
        void Describe(Fields& f);
        bool Reaches(const Floor& floor) const;
    };

    const Floor* FloorAt(Vec2 spot, bool isServant) const;

    std::vector<Floor> floors;
    std::vector<Lift> lifts;
};

}
