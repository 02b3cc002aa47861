#pragma once
#include "ui/activities/LobbyStep.h"

namespace velmora {

class FtueService;
class HotelLocationInfosFacade;
class HotelMapsFeatureController;
class HotelMapsSaveProvider;
class IStateProvider;
class Node;
class ProgressControllerFacade;
class ShowHotelChooserWindow;
struct MapLessonWords;

/// Shows the player the map of the hotels, once: the button that leads there, the road, and the hotel where he is.
class HotelsMapWindowTutor : public LobbyStep {
public:
    bool IsWanted() const override;
    Task<> Show() override;

private:
    Task<> ShowNewPlayer(MapLessonWords words);
    Task<> ShowOldPlayer();
    void CloseMap();
    Task<> ShowHotel(float seconds);   // scrolls to where the player is
    Ref<Node> CurrentHotel();          // on the map

    FtueService& ftue = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    HotelMapsFeatureController& map = Inject();
    HotelMapsSaveProvider& saved = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& state = Inject();
    ShowHotelChooserWindow& chooser = Inject();
};

}
