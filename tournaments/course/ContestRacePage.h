#pragma once
#include "tournaments/course/ContestWindow.h"

namespace velmora {

class Confetti;
class ContestCourse;
class GivingOutAwardsController;
class INetworkInfoProvider;
class Leaderboard;

/// The course with everybody on it, and the board beside it. It goes on from where the player looked last.
class ContestRacePage : public ContestPageView {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnDisable() override { isDriving = false; }

private:
    void Refresh() override;
    void OnReachabilityChanged(const bool& isOnline) { offlineNote->SetActive(!isOnline); }
    void Show(const ContestState& contest, const std::vector<Ranking::Row>& rows);
    std::vector<int> PaintsOf(const ContestState& contest, const std::vector<Ranking::Row>& rows);
    Task<> CatchUp();
    Task<> ShowFound(Task<CashData> taking);
    Task<> Finish();

    bool isDriving = false;
    Ref<ContestCourse> course;
    Ref<Leaderboard> board;
    Ref<Confetti> confetti;
    Ref<Node> offlineNote;   // the others stand where they were last
    GivingOutAwardsController& awards = Inject();
    INetworkInfoProvider& network = Inject();
};

}
