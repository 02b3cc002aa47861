#pragma once
#include "engine/AtEnd.h"
#include "tournaments/contest/ContestState.h"
#include "ui/windows/WindowController.h"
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
class UnionsMainWindow : public WindowController {
public:
    void Setup(UnionsMainWindowTabType tab = UnionsMainWindowTabType::Union);
    /// How a tournament ended, also when it is open already.
    void Setup(ContestState ended);
    void Describe(Fields& f) override;

    void ActivateWindowMode(UnionsMainWindowTabType tab);
    /// While something flies or moves it stays open, at its page.
    [[nodiscard]] auto Hold() {
        SetAnimating(true);
        return AtEnd([window = Ref<UnionsMainWindow>(this)] {
            if (window) window->SetAnimating(false);
        });
    }
    bool IsAnimating() const { return isAnimating; }
    const ContestState* Over() const { return over ? &*over : nullptr; }
    void Hide(bool force = false) override;
    using WindowController::Hide;

protected:
    void OnEnable() override;
    void OnDisable() override { SetAnimating(false); }

private:
    void SetAnimating(bool now);
    void Refresh();
    void OnLeaveUnion() { ActivateWindowMode(UnionsMainWindowTabType::Union); }
    void OnTabOpened();
    void OnTick();

    bool isAnimating = false;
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
