#pragma once
#include "engine/AtEnd.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Tabs;
class UnionController;

/// In the order of the window's tabs.
enum class UnionsMainWindowTabType { Union, Chat, Rating };

/// The club house: a door with a list of others for whoever has no union, else its rooms.
class UnionsMainWindow : public WindowController {
public:
    void Setup(UnionsMainWindowTabType tab = UnionsMainWindowTabType::Union);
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

    bool isAnimating = false;
    std::string shownPage;
    Ref<Tabs> pageTabs;
    Ref<Node> noUnionPage, myUnionPage;   // both behind the first tab
    Ref<Node> chatNews;
    UnionController& unions = Inject();
    AnalyticsController& analytics = Inject();
};

}
