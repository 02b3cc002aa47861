#pragma once
#include "expedition/windows/IslandWindow.h"

namespace velmora {

class Image;
class PriceView;
class Text;
struct Thing;

/// What a thing will become, and what that costs. It pays and closes; whoever opened it lets the work begin:
///
///     co_await windows.ShowWindowCoroutine<ExpeditionUpgradeWindow>("expedition", thing.id);
///     if (!island.PriceOf(thing).IsEmpty()) co_return;   // he has thought better of it
class ExpeditionUpgradeWindow : public IslandWindow {
public:
    void Setup(std::uint64_t thing);
    void Describe(Fields& f) override;
    const Thing* ShownThing() const;   // null: its island has gone

protected:
    void OnCreate() override;

private:
    void Build();

    std::uint64_t thing = 0;
    Ref<Text> objectName;
    Ref<Image> objectImage;
    Ref<PriceView> price;
};

}
