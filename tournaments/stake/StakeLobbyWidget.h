#pragma once
#include "tournaments/stake/StakeTournament.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/WidgetPreloaderBase.h"

namespace velmora {

class INetworkInfoProvider;
class PrettyTimer;
class Text;
class TooltipSummoner;

/// The tile of a StakeTournament: the player's place and the time. While all is added up it only says how long that takes.
class StakeLobbyWidget : public LobbyButton {
public:
    explicit StakeLobbyWidget(StakeTournament& stake) : stake(stake) {}
    void Describe(Fields& f) override;
    bool HasPresent() override { return false; }

protected:
    virtual Task<> ShowBoard() = 0;
    virtual Task<> ShowQualification() = 0;

private:
    bool IsBeingCounted() const;
    Task<> Answer() override;
    bool HasDot() override;

    StakeTournament& stake;
    std::string countingTerm;
    Ref<Text> place, count;
    Ref<Node> placeRoot, countRoot, timerPanel, calculationPanel;
    Ref<PrettyTimer> timer;
    Ref<TooltipSummoner> tooltip;
    TournamentController& tournaments = Inject();
    INetworkInfoProvider& network = Inject();
};

/// Its place in the lobby.
class StakeWidgetController : public WidgetPreloaderBase {
public:
    explicit StakeWidgetController(StakeTournament& stake) : stake(stake) {}

protected:
    void OnEnable() override;
    /// When the time is over it comes back with the news that all is counted, to who has qualified.
    bool IsFeatureActive() const override;
    std::string CurrentSkinId() const override { return std::string(stake.kind.group); }

private:
    StakeTournament& stake;
};

}
