#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace velmora {

/// Other names for items, such as those of an event that can be switched off: a reward pays what they stand for.
class IItemAlias {
public:
    virtual ~IItemAlias() = default;
    /// Empty: just now it stands for nothing. None: it is no such name.
    virtual std::optional<std::string> ItemOf(std::string_view name) const = 0;
};

}
