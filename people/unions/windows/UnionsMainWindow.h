#pragma once
#include "tournaments/contest/ContestState.h"
#include "ui/windows/HeldWindow.h"
#include <optional>

namespace velmora {

class PrettyTimer;
class Tabs;
class Ticker;
class UnionController;
class UnionsTournamentController;

/// In the order of the window's tabs.
enum class UnionsMainWindowTabType { Union, Chat, Rating, Tournament };

/// The club house: a door with a list of others for whoever has no union, else its rooms.
class UnionsMainWindow : public HeldWindow {
public:
    void Setup(UnionsMainWindowTabType tab = UnionsMainWindowTabType::Union);
    /// How a tournament ended, also when it is open already.
    void Setup(ContestState ended);
    void Describe(Fields& f) override;

    void ActivateWindowMode(UnionsMainWindowTabType tab);
    const ContestState* Over() const { return over ? &*over : nullptr; }

protected:
    void OnEnable() override;

private:
    void Refresh() override;
    void OnLeaveUnion() { ActivateWindowMode(UnionsMainWindowTabType::Union); }
    void OnTabOpened();
    void OnTick();

    std::optional<ContestState> over;
    std::string shownPage;
    Ref<Tabs> pageTabs;
    Ref<Node> noUnionPage, myUnionPage;   // both behind the first tab
    Ref<Node> chatNews;
    Ref<PrettyTimer> tournamentTimer;
    UnionController& unions = Inject();
    UnionsTournamentController& tournament = Inject();
    Ticker& ticker = Inject();
    AnalyticsController& analytics = Inject();
};

}
