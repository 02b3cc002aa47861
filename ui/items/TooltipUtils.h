#pragma once
#include "ui/items/ItemVisualData.h"
#include "ui/tooltips/TooltipContent.h"

namespace velmora {

class ItemWidgetSimple;
class TooltipSummoner;

struct TooltipContentData_DataSet : TooltipContentData {
    TooltipContentType Type() const override { return TooltipContentType::VisualDataSet; }

    std::vector<ItemVisualData> data;
};

/// Several items in lines of three.
class TooltipContentItemsGrid : public TooltipContent {
public:
    void Describe(Fields& f) override;
    void Init(const TooltipContentData& data) override;

private:
    Ref<ItemWidgetSimple> itemPrefab;
};

class TooltipUtils {
public:
    /// One item is explained in words, several are shown; without any there is no tooltip.
    static void Explain(TooltipSummoner& summoner, const std::vector<ItemVisualData>& items);
};

}
