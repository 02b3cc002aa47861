#pragma once
#include "ui/lobby/LobbyButton.h"

namespace velmora {

class Image;
class NewPoints;
class PrettyTimer;
class UnionController;
class UnionsTournamentController;
class WindowManager;

/// The emblem that hangs in the lobby: that of the player's union, once he has one. Below it runs the time of a tournament.
class UnionsLobbyButtonWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;
    /// What the player has just earned for his union flies there.
    Task<> AnimateScore(int points, std::string picture);

private:
    void OnEnable() override;
    void Refresh();
    Task<> Answer() override;
    bool HasPresent() override { return false; }
    bool HasDot() override;   // somebody has written
    std::string Door() const override { return "clubs"; }
    void ShowTournament();

    Ref<Image> unionIcon;
    Ref<PrettyTimer> tournamentTimer;
    Ref<NewPoints> points;
    UnionsTournamentController& tournament = Inject();
    UnionController& unions = Inject();
    WindowManager& windows = Inject();
};

}
