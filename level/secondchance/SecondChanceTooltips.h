#pragma once
#include "engine/object/Component.h"
#include "engine/record/OrderedMap.h"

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

/// Shows one of them, when its page opens: of those that can the one with the lowest number in `tooltipsSettings`.
class SecondChanceCloseWindowTooltipController : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    ISecondChanceCloseTooltipProvider* GetTooltipProvider() const;

    Ref<Node> tooltipWidgetHolder;
    OrderedMap<std::string, int> tooltipsSettings;   // 0 for who isn't named
    All<ISecondChanceCloseTooltipProvider> providers = Inject();
};

}
