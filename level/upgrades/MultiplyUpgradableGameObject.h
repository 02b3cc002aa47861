#pragma once
#include "engine/object/Component.h"
#include "engine/ui/OptionalParts.h"

namespace velmora {

/// Shows one of its things, which several upgrades choose together: for two of them there is a row for each tier of the second.
class MultiplyUpgradableGameObject : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnUpgradesShown();   // the new one appears softly
    void Refresh();

    std::vector<std::string> upgradeKeys;
    std::vector<Ref<Node>> Tiers;   // the same one may stand in several places
    Ref<Node> Unavailable;          // besides the first, as long as the player has not got the first upgrade
    Ref<Node> shown;
};

}
