#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// A picture: an asset's key, or a glyph.
class Image : public Component {
public:
    static constexpr PartLook look = PartLook::Image;

    void SetSprite(std::string sprite) { node->box.sprite = std::move(sprite); }
    const std::string& GetSprite() const { return node->box.sprite; }
    /// How much of it shows, from the left: 0 to 1.
    void SetFill(float fill) { node->box.fill = fill; }
    void SetInk(Color ink) { node->box.ink = ink; }
};

}
