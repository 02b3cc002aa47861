#pragma once
#include "core/utils/Inplaceable.h"

namespace velmora {

/// Where the player is in a list that has a place for each tier of an upgrade. For two upgrades it has a row of them for each tier of
/// the second. -1 without the first.
int GetCombinedTier(const std::vector<std::string>& upgradeKeys);

/// A value that follows upgrades: {"upgradeKeys": ["JuiceBar"], "tiers": ["juice", "fine-juice"]}.
template <class T> class Upgradeable {
public:
    void Describe(Fields& f) { f(FIELDS(upgradeKeys, tiers, unavailable)); }
    T Value() const {
        const int tier = tiers.empty() ? -1 : GetCombinedTier(upgradeKeys);
        return tier < 0 ? unavailable : tiers[std::min(std::size_t(tier), tiers.size() - 1)];
    }

private:
    std::vector<std::string> upgradeKeys;
    std::vector<T> tiers;
    T unavailable{};   // as long as the player has not got it
};
using UpgradeableIcon = Upgradeable<std::string>;

/// A box that follows upgrades, for whatever a scene gives one.
class UpgradeableBounds : public Component, public IValueProvider<Rect> {
public:
    void Describe(Fields& f) override { bounds.Describe(f); }
    Rect Value() const override { return bounds.Value(); }

private:
    Upgradeable<Rect> bounds;
};

/// Several numbers together: {"Parameters": ["#own seconds", "#seconds of the kitchen"]}.
class MultiplyUpgradableFloat : public Component, public IValueProvider<float> {
public:
    void Describe(Fields& f) override { f(FIELDS(Parameters)); }
    float Value() const override;

private:
    std::vector<Ref<IValueProvider<float>>> Parameters;
};

}
