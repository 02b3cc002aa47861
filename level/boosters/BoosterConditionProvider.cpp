#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "engine/object/Container.h"
#include "level/boosters/DjinnController.h"
#include "level/boosters/RocketBooster.h"
#include "state/wallet/IBoosterConditionProvider.h"

namespace velmora {

struct CanUseRocketButton : IBoosterCondition {
    bool IsAvailable() const override { return rocket && rocket->CanUse(); }
    SceneSingleton<RocketBooster> rocket;
};

struct CanUseDjinnTonicButton : IBoosterCondition {
    bool IsAvailable() const override { return djinn && djinn->CanPlay(); }
    SceneSingleton<DjinnController> djinn;
};

class BoosterConditionProvider : public IBoosterConditionProvider {
public:
    const IBoosterCondition* FindCondition(BoosterName booster, BoosterConditionSource source) const override {
        if (source != BoosterConditionSource::UI) return nullptr;
        if (booster == BoosterName::Rocket) return &rocket;
        return booster == BoosterName::DjinnTonic || booster == BoosterName::SuperDjinn ? &djinn : nullptr;
    }

private:
    CanUseRocketButton rocket;
    CanUseDjinnTonicButton djinn;
};

static const Installer installer("BoosterConditionProvider",
                                 [](Container& c) { c.Single<BoosterConditionProvider>().As<IBoosterConditionProvider>(); });

}
