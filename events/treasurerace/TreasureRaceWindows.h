#pragma once
#include "events/treasurerace/TreasureRaceMapWindow.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

class WindowManager;

/// The crews in a row, the player's in its middle.
class TreasureRacePlayersAvatarViewer : public Component {
public:
    void Describe(Fields& f) override;
    void UpdateAvatars();

private:
    Ref<AvatarViewController> avatar;   // the sample
    Ref<AvatarViewController> myPlayerAvatar;
    PooledObjectsCollection<AvatarViewController> others;
    TreasureRaceController& race = Inject();
};

/// A treasure, and who else looks for it. With this window the first sprint begins; it leads to the map.
class TreasureRaceStartWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;
    void Setup();

private:
    void OnAgreeButtonClick() override;

    Ref<Text> titleText, infoText;
    Ref<TreasureRacePlayersAvatarViewer> avatars;
    TreasureRaceController& race = Inject();
    WindowManager& windows = Inject();
};

/// Between two sprints: the next one begins with a won level.
class TreasureRaceNextSprintWindow : public RedirectToPlayWindow {
public:
    void Describe(Fields& f) override;
    void Setup();

private:
    void OnEnable() override;
    Ref<Text> titleText, infoText;
    Ref<TreasureRaceAvatar> ship;   // under its next sail
    TreasureRaceController& race = Inject();
};

/// The treasure is in other hands.
class TreasureRaceSprintLossWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;
    void Setup();

private:
    void OnEnable() override;
    void OnAgreeButtonClick() override;

    Ref<Text> titleText, infoText;
    std::vector<Ref<TreasureRaceAvatar>> winAvatars;   // by their places
    TreasureRaceController& race = Inject();
    WindowManager& windows = Inject();
};

/// The ships are home again, until the next time.
class TreasureRaceEndWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;
    void Setup();

private:
    Ref<Text> infoText;
    TreasureRaceController& race = Inject();
};

class TreasureRaceRulesWindow : public TournamentInfoWindow {
public:
    void Setup() { TournamentInfoWindow::Setup("TreasureRace"); }
};

}
