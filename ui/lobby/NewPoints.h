#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Image;
class Text;

/// New points fly from the Play button to a tile of the lobby, which then says how many they are. It lies over that tile; its template is
/// `widgets/NewPoints`.
class NewPoints : public Component {
public:
    void Describe(Fields& f) override;
    Task<> Fly(int gained, std::string picture);
    /// Where the points of a tile go that lies in a closed drawer; none for other tiles.
    static Ref<NewPoints> OfDrawer(const Node& tile);

private:
    Ref<Image> sample;
    Ref<Text> scoreText;
};

}
