#pragma once
#include "engine/ui/PointerTarget.h"
#include "ui/tooltips/TooltipBase.h"
#include <memory>

namespace velmora {

/// Explains its node at a tap. One tooltip is open at a time; a second tap closes it. With nothing to say there is none.
class TooltipSummoner : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;

    // What it says from now on, in place of all before.
    void Init(std::string term, TextParameters parameters = {});
    void Init(std::shared_ptr<const TooltipContentData> data);
    void Reset() { said = nullptr; }
    /// Also in the tooltip that is open.
    void ForceUpdateText(std::string term, TextParameters parameters = {});

    const std::string& LocaleKey() const { return localeKey; }

    void ShowTooltip();
    void HideTooltip();
    bool IsShowing() const { return bool(tooltip); }
    CallbackList<> BeforeShown, Shown, Hidden;

    bool IsInteractable() const override { return IsEnabled() && said; }
    void Press(Vec2 at) override { wasShowing = IsShowing(); }
    void Click() override;

protected:
    void OnCreate() override;
    void OnDisable() override { HideTooltip(); }

private:
    void OnTooltipHide() { Hidden(); }

    std::string localeKey, image;
    std::string customTooltipBase = "widgets/TooltipBase";
    float maxTooltipWidth = -1;
    TooltipOptions options;

    Scenes& scenes = Inject();
    std::shared_ptr<const TooltipContentData> said;
    Ref<TooltipBase> tooltip;
    bool wasShowing = false;   // when the finger came down, which closes it
};

}
