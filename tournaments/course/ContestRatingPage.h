#pragma once
#include "tournaments/course/ContestWindow.h"

namespace velmora {

class INetworkInfoProvider;
class Leaderboard;

/// Who is best: near the player, in the whole world, of all unions, in his own.
ENUM(ContestList, Region, World, Unions, Members);

/// Two such lists, each behind a tab of its own.
class ContestRatingPage : public ContestPageView {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh() override;
    void OnListOpened();
    void LoadMissing();
    Task<> Load();
    Task<> ShowPrize();
    void Show(std::vector<Ranking::Row> rows);
    void ShowMembers(const ContestState& contest);
    void Note(std::string_view term);
    ContestList Opened() const;
    Leaderboard& Board() const;

    std::vector<ContestList> kinds;
    Ref<Tabs> lists;
    std::vector<Ref<Leaderboard>> boards;   // one for each
    Ref<Text> noteText;                     // why there is none
    Task<> loading;
    int request = 0;
    INetworkInfoProvider& network = Inject();
};

}
