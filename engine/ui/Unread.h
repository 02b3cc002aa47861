#pragma once

namespace velmora {

/// Something that the player may not have read yet. Who presses there now meant what he saw before, so buttons that cost hear nothing.
class Unread {
public:
    virtual ~Unread() = default;
    virtual bool IsUnread() const = 0;
};

}
