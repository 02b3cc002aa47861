#pragma once
#include "ui/lobby/LobbyButton.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ExpeditionEntrance;
class MainExpedition;
class ShowHotelChooserWindow;
class Text;
class WindowManager;

/// The hotel that an expedition's keys open, in the lobby. Where the hotels have a map, it stands there instead.
class ExpeditionBonusHotelWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;

private:
    Task<> Answer() override;
    bool HasPresent() override;

    Ref<Node> progressSlider;
    Ref<Text> progressText;
    MainExpedition& expedition = Inject();
    WindowManager& windows = Inject();
};

/// How many of its keys there are, and where more are to be had.
class ExpeditionBonusHotelWindow : public WindowController {
public:
    void Setup(std::string hotel);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void ShowInfo();
    void Play();
    void OpenHotel();
    void ShowBattlePass();

    Ref<Text> hotelName, countKeys;
    Ref<Node> keysSlider;
    Ref<Button> infoButton, playButton, openHotelButton, bpButton;
    MainExpedition& expedition = Inject();
    ExpeditionEntrance& entrance = Inject();
    ShowHotelChooserWindow& chooser = Inject();
    WindowManager& windows = Inject();
};

/// Where keys come from: also from tournaments, as long as those give some.
class ExpeditionBonusHotelInfoWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

private:
    Ref<Node> defaultInfo, tournamentsKeysInfo;
};

}
