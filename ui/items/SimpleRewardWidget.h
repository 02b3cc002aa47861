#pragma once
#include "ui/items/ItemDataOrderer.h"
#include "ui/items/ItemWidget.h"

namespace velmora {

class CashData;

/// The items of a reward beside each other: `goods->SetReward(offers.Reward(offer));`
/// Its template gives a sample for one item, for two, and so on; the last serves whatever is more. What `big` names first, by its id or
/// kind, has a place of its own among `bigItems`.
class SimpleRewardWidget : public Component {
public:
    void Describe(Fields& f) override;
    void SetReward(const CashData& reward, std::string_view branch = "Core");
    void SetItemVisualData(std::vector<ItemVisualData> items);
    std::string FirstPicture() const;   // none without items
    /// The player gets them: they pop up where they stand.
    void VisualizeRewarding();

private:
    void TakeBigItems(std::vector<ItemVisualData>& items);

    std::vector<Ref<ItemWidgetBase>> samples, bigItems, widgets;
    ItemDataOrderer orderer;   // an order of its own; else what is worth most comes first
    std::vector<std::string> big;
    std::vector<std::string> shownElsewhere;   // ids of items that the window shows itself
};

}
