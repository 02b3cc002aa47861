#pragma once
#include "engine/asset/Texts.h"
#include "engine/object/Component.h"
#include "state/wallet/CashData.h"
#include <any>
#include <functional>
#include <map>

namespace velmora {

class Button;
class Image;
class Text;

/// assets/tooltips/ has a template for each.
ENUM(TooltipContentType, None, Text, ImageAndText, VisualDataSet, SpecialItem, PrefabItem, ExpeditionBattlePass, Custom = 2147483647);

/// What a tooltip is to say.
struct TooltipContentData {
    virtual ~TooltipContentData() = default;
    virtual TooltipContentType Type() const = 0;
};

struct TooltipContentData_Text : TooltipContentData {
    TooltipContentType Type() const override { return TooltipContentType::Text; }

    std::string term;
    std::string localizationText;   // ready words, in place of the term
    TextParameters parameters;
    float MaxTextWidth = -1;   // for texts with lines of their own; below 0: as wide as they are
};

struct TooltipContentData_ImageAndText : TooltipContentData_Text {
    TooltipContentType Type() const override { return TooltipContentType::ImageAndText; }

    std::string image;
};

/// What contents of a feature's own need, under the name by which each asks for it.
struct TooltipContentData_Prefab : TooltipContentData {
    TooltipContentType Type() const override { return TooltipContentType::PrefabItem; }

    std::map<std::string, std::any, std::less<>> parameters;
};

/// The inside of a tooltip. Its buttons can be pressed; a tap anywhere else closes the tooltip.
class TooltipContent : public Component {
public:
    virtual void Init(const TooltipContentData& data) = 0;
};

/// Shows a text, broken where a tooltip would get too wide.
class TooltipTextController {
public:
    static void SetText(Text& label, const TooltipContentData_Text& said);
};

class TooltipContentText : public TooltipContent {
public:
    void Describe(Fields& f) override;
    void Init(const TooltipContentData& data) override;

private:
    Ref<Text> label;
};

class TooltipContentImageAndText : public TooltipContent {
public:
    void Describe(Fields& f) override;
    void Init(const TooltipContentData& data) override;

private:
    Ref<Image> image;
    Ref<Text> label;
};

struct TooltipContentPrefabTextWithButtonData {
    std::string Text;   // as it is
    std::function<void()> ClickedButtonAction;
};

class TooltipContentPrefabTextWithButton : public TooltipContent {
public:
    static constexpr std::string_view ParameterKey = "PrefabTextWithButton";
    void Describe(Fields& f) override;
    void Init(const TooltipContentData& data) override;

private:
    void Press();

    Ref<Text> text;
    Ref<Button> button;
    std::function<void()> clicked;
};

}
