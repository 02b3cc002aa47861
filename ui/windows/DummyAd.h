#pragma once
#include "core/events/PurchaseEvents.h"
#include "ui/windows/WindowController.h"
#include <memory>

namespace velmora {

class Text;

/// Stands in for a real advertisement: counts down, and tells all that a real one tells.
class DummyAd : public WindowController {
public:
    /// The parameters come back with the reward.
    void Setup(AdTypes adType, std::shared_ptr<const AdParameters> adParameters = {});
    std::function<void()> CreateCommand() override {
        return [] {};   // it is seen to its end
    }
    void Describe(Fields& f) override;

protected:
    void OnEnable() override { Run(Play()); }

private:
    Task<> Play();

    Ref<Text> text;
    int adTime = 2;   // seconds
    AdTypes type{};
    std::shared_ptr<const AdParameters> parameters;
};

}
