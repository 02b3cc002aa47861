#pragma once
#include "engine/ui/Image.h"
#include "ui/items/ItemVisualData.h"

namespace velmora {

class PoppingResourceController;
class Text;

/// Shows one item.
class ItemWidgetBase : public Component {
public:
    virtual Ref<Image> RewardImage() const = 0;
    virtual const ItemVisualData& VisualData() const = 0;
    virtual void SetItemVisualData(const ItemVisualData& item) = 0;
    /// The player gets it: it pops up where it stands.
    virtual void VisualizeRewarding() = 0;
};

/// Its picture, its count, and a tooltip where it has one.
class ItemWidgetSimple : public ItemWidgetBase {
public:
    void Describe(Fields& f) override;
    Ref<Image> RewardImage() const override { return image; }
    const ItemVisualData& VisualData() const override { return itemVisual; }
    void SetItemVisualData(const ItemVisualData& item) override;
    void VisualizeRewarding() override;

private:
    void SetTooltip();

    Ref<Image> image;
    Ref<Text> textMesh;
    bool useBigSprite = false;
    ItemVisualData itemVisual;
    PoppingResourceController& popping = Inject();
};

/// Has several widgets and shows the one that is named after the item, its kind, or the valuation of its record; else "Default".
class ItemWidgetOverridable : public ItemWidgetBase {
public:
    void Describe(Fields& f) override;
    Ref<Image> RewardImage() const override { return targetWidget ? targetWidget->RewardImage() : nullptr; }
    const ItemVisualData& VisualData() const override;
    void SetItemVisualData(const ItemVisualData& item) override;
    void VisualizeRewarding() override;

private:
    Ref<Node> FindWidget(const ItemVisualData& item) const;

    Ref<Node> widgetsParent;
    Ref<ItemWidgetBase> targetWidget;
};

}
