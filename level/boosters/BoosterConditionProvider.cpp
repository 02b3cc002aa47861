/*
 * Finds the condition that decides whether a booster may be used, asked either for the game's
 * logic or for its button. Guest boosters are looked up first, then the rules registered in the
 * container, then the djinn and rocket checks for the UI. The conditions are members of the
 * provider and are handed out as plain pointers, so they live as long as it does.
 */
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "engine/object/Container.h"
#include "level/boosters/DjinnController.h"
#include "level/boosters/GuestBoosterController.h"
#include "level/boosters/RocketBooster.h"
#include "state/wallet/IBoosterConditionProvider.h"

namespace velmora {

struct CanUseRocketButton : IBoosterCondition {
    // Without a rocket in the scene the answer is no.
    bool IsAvailable() const override { return rocket && rocket->CanUse(); }
    SceneSingleton<RocketBooster> rocket;
};

struct CanUseDjinnTonicButton : IBoosterCondition {
    bool IsAvailable() const override { return djinn && djinn->CanPlay(); }
    SceneSingleton<DjinnController> djinn;
};

struct GuestBoosterActiveCondition : IBoosterCondition {
    bool IsAvailable() const override { return guestBoosterController->IsActive(); }
    Lazy<GuestBoosterController> guestBoosterController = Inject();
};

struct CanUseGuestBoosterButton : IBoosterCondition {
    explicit CanUseGuestBoosterButton(BoosterName booster) : boosterName(booster) {}
    bool IsAvailable() const override { return guestBoosterController->CanUse(boosterName); }
    BoosterName boosterName;
    Lazy<GuestBoosterController> guestBoosterController = Inject();
};

class BoosterConditionProvider : public IBoosterConditionProvider {
public:
    // Returns null when no condition is known for this booster and source. The caller does not own
    // the result.
    const IBoosterCondition* FindCondition(BoosterName booster, BoosterConditionSource source) const override {
        // For Logic all guest boosters share one condition, whether the guest booster is active,
        // while the UI asks about each by its name.
        for (const CanUseGuestBoosterButton& guest : guests)
            if (guest.boosterName == booster)
                return source == BoosterConditionSource::Logic ? static_cast<const IBoosterCondition*>(&isActive) : &guest;
        const All<IBoosterRule> rules = Inject();
        for (const IBoosterRule& rule : rules)
            if (source == BoosterConditionSource::Logic && rule.Booster() == booster) return &rule;
        // Rules answer only for Logic, so a booster without one ends here with null.
        if (source != BoosterConditionSource::UI) return nullptr;
        if (booster == BoosterName::Rocket) return &rocket;
        // Both djinn boosters depend on the same controller and share its condition.
        return booster == BoosterName::DjinnTonic || booster == BoosterName::SuperDjinn ? &djinn : nullptr;
    }

private:
    GuestBoosterActiveCondition isActive;
    CanUseGuestBoosterButton guests[3]{CanUseGuestBoosterButton(BoosterName::GuestGoldenOrder),
                                       CanUseGuestBoosterButton(BoosterName::GuestDoubleIncome),
                                       CanUseGuestBoosterButton(BoosterName::GuestJokerSuite)};
    CanUseRocketButton rocket;
    CanUseDjinnTonicButton djinn;
};

static const Installer boosterConditionProviderInstaller("BoosterConditionProvider", [](Container& c) {
    c.Single<BoosterConditionProvider>().As<IBoosterConditionProvider>();
});
}
