#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class BlueprintProgressWidget;
class ExternalBranchHotelFacadeBase;
class HotelMapsContentController;
class HotelMapsOfferWindowShower;
class Image;
class Text;
class VideoTooltipSummonerCommon;

/// Sells a special hotel for the keys of its branch. Who lacks them may pay crystals, where the hotel has such a price.
class HotelMapOpenHotelWindow : public WindowController {
public:
    void Setup(std::string hotel);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();
    void OnTicketChanged();
    void OpenForKeys();
    void OpenForCrystals();
    void ShowOpened();
    void ShowInfo();

    std::string hotelName;
    ExternalBranchHotelFacadeBase* branch = nullptr;
    Ref<Text> title, crystalUnlockPriceText, hint;
    Ref<Image> hotelImage, openKeyIcon;
    Ref<BlueprintProgressWidget> blueprintProgressWidget;
    Ref<Button> openHotelButton, crystalUnlockButton, infoButton;
    Ref<VideoTooltipSummonerCommon> videoTooltipSummoner;
    HotelMapsContentController& content = Inject();
    HotelMapsOfferWindowShower& sales = Inject();
};

}
