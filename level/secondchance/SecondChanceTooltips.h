#pragma once
#include "engine/object/Component.h"
#include "engine/record/OrderedMap.h"
#include "meta/levels/ISecondChanceCloseTooltipProvider.h"

namespace velmora {

/// Shows one ISecondChanceCloseTooltipProvider, when its page opens: of those that can the one with the lowest number in
/// `tooltipsSettings`.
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
