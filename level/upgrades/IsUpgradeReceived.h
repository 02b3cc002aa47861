/*
 * A tree condition that asks the upgrade shop's interface for a tier and answers at once with
 * success or failure, without ever waiting.
 */
#pragma once
#include "engine/tree/TreeTask.h"
#include "level/upgrades/IUpgradeTiers.h"

namespace velmora {

/// Fails until the player has got it.
class IsUpgradeReceived : public TreeTask {
public:
    void Describe(Fields& f) override { f(FIELDS(upgradeKey)); }
    // Tier 0 already counts as received; -1 does not.
    bool IsMet() const { return upgrades->GetTier(upgradeKey) >= 0; }

private:
    TaskStatus OnUpdate() override { return IsMet() ? TaskStatus::Success : TaskStatus::Failure; }
    std::string upgradeKey;
    Lazy<IUpgradeTiers> upgrades = Inject();
};

}
