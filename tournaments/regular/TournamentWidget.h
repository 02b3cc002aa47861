#pragma once
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/WidgetPreloaderBase.h"

namespace velmora {

class INetworkInfoProvider;
class Image;
class NewPoints;
class PrettyTimer;
class Text;
class TooltipSummoner;
class TournamentController;
class TournamentsUIPersistentDataProvider;

/// The tile of the regular tournament: the player's place and the time. New points fly there from the Play button.
class TournamentWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;
    /// More points than it knows of.
    bool HasNewScore() const;
    Task<> AnimateScore();

private:
    Task<> Answer() override;
    bool HasPresent() override;

    Ref<Node> placeBack, timerPanel, calculationPanel, resultsPanel;
    Ref<Text> place;
    Ref<PrettyTimer> timer;
    Ref<Image> goal;
    Ref<NewPoints> points;
    Ref<TooltipSummoner> tooltip;
    TournamentController& tournaments = Inject();
    TournamentsUIPersistentDataProvider& seen = Inject();
    INetworkInfoProvider& network = Inject();
};

/// Its place in the lobby.
class TournamentWidgetController : public WidgetPreloaderBase {
protected:
    void OnEnable() override;

private:
    bool IsFeatureActive() const override;
    Node& CreateInstance() override;

    TournamentController& tournaments = Inject();
};

}
