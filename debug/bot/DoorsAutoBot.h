#pragma once
#include "core/SceneSingleton.h"
#include "debug/bot/Errand.h"
#include "engine/object/Inject.h"
#include <set>
#include <string>

namespace velmora {

class BotJournal;
class EventLobby;
class HotelMapsWindow;
class HotelsMapDataProvider;
class LobbyButton;
class MainMenuController;
class ProgressControllerFacade;
class RestrictedDisplayItemBase;
class Scenes;
class WindowController;

/// Looks behind the doors of the lobby, one after each level, and on the map. Where a way leads to another house he stays for some levels.
class DoorsAutoBot {
public:
    explicit DoorsAutoBot(BotJournal& journal) : journal(journal) {}

    /// In the lobby: he has some place to go to, or has seen enough of the house where he is.
    bool WantsToGo(int levels);
    bool GoThere(int levels);
    /// The map, and what it sells.
    bool Answer(WindowController& window);

private:
    void NoteDoors();
    bool IsAway();
    bool GoHome();
    Ref<LobbyButton> Emblem() const;
    bool HasEmblemNews() const;
    Ref<RestrictedDisplayItemBase> NextDoor() const;
    bool AnswerMap(HotelMapsWindow& map);

    BotJournal& journal;
    Errand nextDoor{1}, wayHome{0};
    std::set<std::string> seen;   // doors, and lines of hotels
    int cameAt = -1;              // levels, when he came to where he is; -1: at home
    int mapTaps = 0;              // that he still has
    std::string noted;            // how the doors looked
    double looksAgainAt = 0;      // real
    SceneSingleton<MainMenuController> lobby;
    Lazy<EventLobby> events = Inject();
    Lazy<HotelsMapDataProvider> map = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<Scenes> scenes = Inject();
};

}
