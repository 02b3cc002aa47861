#pragma once
#include <string>
#include <string_view>

namespace velmora {

/// Tells who gives up a second chance what that costs him. A feature binds one, `.As<ISecondChanceCloseTooltipProvider>()`.
class ISecondChanceCloseTooltipProvider {
public:
    virtual ~ISecondChanceCloseTooltipProvider() = default;
    virtual std::string_view SettingsKey() const = 0;
    virtual bool IsCanShow() = 0;
    /// What is said: a card as wide as the window has room for.
    virtual std::string Template() const = 0;
};

}
