#pragma once
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class HotelMapsSaveProvider;
class IStateProvider;
class ShowHotelChooserWindow;

/// The lobby's way to the other hotels. It appears when the player has been shown the map.
class HotelChooserWidget : public LobbyButton {
protected:
    Task<> Answer() override;
    bool HasNews() override { return false; }
    void OnCreate() override;

private:
    void ShowWhenKnown();

    HotelMapsSaveProvider& saved = Inject();
    IStateProvider& state = Inject();
    ShowHotelChooserWindow& map = Inject();
};

}
