#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include "state/wallet/CashData.h"

namespace velmora {

class Button;
class HotelMapsContentController;
class HotelPreviewFacade;
class Image;
class Text;
class WindowManager;

/// A card that turns over when it is asked, and by itself back again.
class HeadquartersShopPanelFlipController : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(previewReturnDelaySeconds)); }
    void ShowPreviewPanel();
    void ShowInfoPanel();
    void ForceEnableInfoPanel();   // at once
    CallbackList<bool> OnTurned;   // halfway: to the preview?

protected:
    void OnDisable() override { ForceEnableInfoPanel(); }

private:
    Task<> Turn(bool toPreview);
    Task<> ShowForAWhile();
    Task<> ReturnToInfo();

    float previewReturnDelaySeconds = 10;
    bool isShowingPreview = false;
    AnyTask turning;
};

/// The back of a lot's picture: the hotel to which its reward leads, for who has none of its kind yet.
class HeadquartersShopHotelPreviewPanelView : public Component {
public:
    void Describe(Fields& f) override;
    /// Without such a hotel the card has no back.
    void SetData(const CashData& reward);

protected:
    void OnEnable() override;

private:
    void Flip();
    void OnTurned(bool toPreview);
    void ShowWay();

    Ref<Node> card;
    Ref<Image> hotelPicture;
    Ref<Text> hotelName;
    Ref<Button> flipPanelButton, showPreviewWindowButton;
    std::string branchName;
    HotelMapsContentController& content = Inject();
    HotelPreviewFacade& preview = Inject();
    WindowManager& windows = Inject();
};

}
