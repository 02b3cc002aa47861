#pragma once
#include "engine/object/Component.h"
#include "level/upgrades/UpgradeSpecs.h"

namespace velmora {

class ActualCoinIconProvider;
class Image;
class Text;

/// What the next tier does for one number: how it is, how it will be, and what is possible.
class JournalUpgradeBar : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const UpgradeSpec& spec, int tier, int nextTier);

private:
    std::string IconOf(UpgradeAttribute attribute);

    Ref<Text> descriptionLabel, leftValLabel, rightValLabel;
    Ref<Image> icon, bar, change;
    Ref<Node> arrow;
    ActualCoinIconProvider& coins = Inject();
};

}
