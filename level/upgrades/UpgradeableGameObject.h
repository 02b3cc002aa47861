#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"

namespace velmora {

class UpgradeShop;

/// A thing of the hotel that looks like the tier which the player has: its pictures are "pictures/stations/JuiceBar-0", "-1", …
/// It stays as it is until it appears anew, or the change is shown.
class UpgradeableGameObject : public Component {
public:
    void Describe(Fields& f) override;
    const std::string& UpgradeId() const { return upgradeKey; }
    int Tier() const { return tier; }

    /// Shows this tier until the previews are cleared.
    void SetPreviewTier(int preview);
    void ClearPreviews();
    /// The old look fades into the new one, which then stays.
    Task<> Transform(int newTier);

protected:
    void OnEnable() override;

private:
    void SetTier(int newTier);

    UpgradeShop& shop = Inject();
    std::string upgradeKey, picture;   // without one, that of the upgrade
    int tier = -1;                     // -1: it is not there yet
    bool previewTierOverride = false;
};

}
