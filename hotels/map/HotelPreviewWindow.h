#pragma once
#include "state/progress/HotelUnlockProgressCalculator.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class HotelMapsContentController;
class HotelPreviewFacade;
class Image;
class ShowableTooltipWidget;
class Text;

/// How far the player is in one of the hotels on the way.
class HotelPreviewHotelProgressWidget : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const HotelUnlockProgress& hotel);

private:
    Ref<Image> hotelIcon, progressBarImage;
    Ref<Text> nameText, progressText;
    Ref<Node> lockMarkIcon, checkMarkIcon;
    HotelMapsContentController& content = Inject();
};

/// Which levels lead to a branch of special hotels.
class HotelPreviewWindow : public WindowController {
public:
    void Setup(std::string branch);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Task<> AutoShow();
    void ToggleTooltip();

    Ref<Text> title, text;
    std::vector<Ref<HotelPreviewHotelProgressWidget>> hotelProgressWidgets;
    Ref<Button> tooltipButton;
    Ref<ShowableTooltipWidget> tooltip;
    Ref<Text> tooltipText;
    Task<> autoShow;
    HotelPreviewFacade& preview = Inject();
};

}
