#pragma once
#include "ui/items/ItemVisualData.h"
#include "ui/tooltips/ShowableTooltipWidget.h"
#include "ui/tooltips/TooltipSummoner.h"

namespace velmora {

class CashData;
class Image;
class ItemWidgetSimple;
class Text;

struct TooltipContentData_DataSet : TooltipContentData {
    TooltipContentType Type() const override { return TooltipContentType::VisualDataSet; }

    std::vector<ItemVisualData> data;
    std::string text;   // said below them; may be empty
};

/// Several items in lines of three.
class TooltipContentItemsGrid : public TooltipContent {
public:
    void Describe(Fields& f) override;
    void Init(const TooltipContentData& data) override;

private:
    Ref<Node> items;
    Ref<ItemWidgetSimple> itemPrefab;
    Ref<Text> label;
};

struct TooltipContentData_SpecialItem : TooltipContentData {
    TooltipContentType Type() const override { return TooltipContentType::SpecialItem; }

    ItemVisualData item;
    std::string titleTerm;
};

/// One large picture with a name, for what the player has only once.
class TooltipContentSpecialItem : public TooltipContent {
public:
    void Describe(Fields& f) override;
    void Init(const TooltipContentData& data) override;

private:
    Ref<Image> image;
    Ref<Text> titleText, nameText;
};

/// Shows at a tap what a prize is, item by item, and a line of text below.
class TournamentPresentBubbleSummoner : public TooltipSummoner {
public:
    void Set(const CashData& reward, std::string additionalText = "", std::string_view branch = "Core");
};

/// A bubble that has its place already and shows a prize: what a chest on a bar holds.
class ShowableRewardTooltip : public ShowableTooltipWidget {
public:
    void Describe(Fields& f) override;
    void Toggle(const CashData& reward, float autoHideDelay = 4);
    void Show(const CashData& reward, float autoHideDelay = 4);

private:
    Ref<TooltipContentItemsGrid> rewardWidget;
};

class TooltipUtils {
public:
    /// One item is explained in words, several are shown; without any there is no tooltip.
    static void Explain(TooltipSummoner& summoner, const std::vector<ItemVisualData>& items);
};

}
