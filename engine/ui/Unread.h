#pragma once

namespace velmora {

class Node;

/// Something that the player may not have read yet. Who presses there now meant what he saw before, so buttons that cost hear nothing.
class Unread {
public:
    virtual ~Unread() = default;
    virtual bool IsUnread() const;
    /// Whether the node lies in something unread.
    static bool IsAround(const Node& node);

protected:
    /// He sees something new there.
    void BeginReading(double seconds = 0.9);

private:
    double unreadUntil = 0;
};

}
