#pragma once
#include "meta/ranking/LeaderboardRow.h"
#include "people/unions/windows/UnionsPageContentManagerBase.h"
#include "tournaments/contest/UnionContests.h"

namespace velmora {

class INetworkInfoProvider;
class Leaderboard;
class LevelInPlay;
class Tabs;

/// A member on the list of his union, who may be in his hotel just now.
class MyUnionTournamentItemWidget : public LeaderboardRow {
public:
    void Describe(Fields& f) override;
    void Show(const Ranking::Row& row, const std::string& goal) override;

private:
    Ref<Variant> onlineStatuses;
    TimeController& time = Inject();
    UnionController& unions = Inject();
};

/// What keeps the player from the boards.
ENUM(UnionsTournamentInfoState, None, NoConnection, NoUnion, Qualification, Counting);
/// In the order of the page's tabs.
enum class UnionsTournamentWindowTabType { Unions, MyUnion };

/// The page of the club house on which unions meet: one board has them all, the other one's own members.
class TournamentContentManager : public UnionsPageContentManagerBase {
public:
    void Describe(Fields& f) override;
    UnionsTournamentInfoState InfoState() const;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void UnionStateUpdateHandler() override { UpdateContent(); }
    Task<> RequestUpdateAsync() override { co_await cup.Refresh(); }
    const ContestState* Shown() const;
    void UpdateContent();
    void OnReachabilityChanged(const bool&) { UpdateContent(); }
    void UpdateUnions(const ContestState& shown);
    void UpdateMyUnion(const ContestState& shown);
    Task<> MoveAsync(int from, int to);
    Task<> AnimCompletedTournamentAsync();

    void OnTab(const int& tab);
    void ItemClickHandler(const Ranking::Row& row);
    void OnLeagues();
    void OnJoinUnion() { Window().ActivateWindowMode(UnionsMainWindowTabType::Union); }
    void OnCreateUnion();
    void PlayButtonHandler();

    bool isMoving = false;   // the own union, to its new place
    Ref<Tabs> pageTabs;
    Ref<Leaderboard> unionsPanel, myUnionPanel;
    Ref<Variant> infoStatesPanel;
    Ref<Node> tournamentPanel, firstUnionPoint3, hadUnionPoint3;
    Ref<Image> goalType;
    Ref<Text> tournamentGoalText, leagueName;
    Ref<LeagueEmblem> league;
    Ref<Button> leaguesInfoBtn, joinUnionBtn, createUnionBtn, playBtn;
    UnionsTournamentController& cup = Inject();
    INetworkInfoProvider& network = Inject();
    AnalyticsController& analytics = Inject();
    LevelInPlay& level = Inject();
};

}
