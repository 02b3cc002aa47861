#pragma once
#include "engine/object/Component.h"

namespace velmora {

/// Shows the face of any player. Its template gives the part the class that can: `"components": {"AvatarViewController": {}}`.
class PlayerFace : public Component {
public:
    /// An avatar as servers know it, a JSON text. Whoever has none always gets the same face, by his name.
    /// The player himself is shown as he looks now, which the server may not know yet.
    virtual void ShowPlayer(const std::string& avatar, const std::string& name, bool isMe) = 0;
};

}
