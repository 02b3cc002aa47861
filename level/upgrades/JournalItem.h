#pragma once
#include "engine/object/Component.h"
#include "level/upgrades/RecommendationController.h"

namespace velmora {

class Button;
class Image;
class Text;

/// One thing in the journal's list.
class JournalItem : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const UpgradeShop::Item& item, bool isOnItsWay, RecommendationType itsAdvice, bool isChosen);

    const std::string& UpgradeId() const { return upgradeId; }
    RecommendationType Advice() const { return advice; }
    /// How it looks unless it is selected.
    void SetSkin(const char* skin);

    CallbackList<std::string> OnSelect;
    CallbackList<> OnSet;   // it shows another thing, or another state of it

protected:
    void OnCreate() override;

private:
    void Select() { OnSelect(upgradeId); }

    std::string upgradeId;
    RecommendationType advice = RecommendationType::None;
    bool isSelected = false;
    Ref<Button> button;
    Ref<Image> icon;
    Ref<Text> titleLabel, tiers;
    Ref<Node> lockObject, maxRate, linearRecommendationLabel, criticalRecommendationLabel, delivery;
};

}
