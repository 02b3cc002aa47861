/*
 * Gives race and regatta their tiles in the lobby through shared templates. A loader makes the
 * tile while its contest is there, the tile opens the windows its Parts name, and a lobby step
 * lets it play its change and waits for the end. The regatta's loader adds conditions of the union
 * to those of the contest.
 */
#include "core/Of.h"
#include "core/SceneSingleton.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "people/unions/UnionController.h"
#include "tournaments/race/RaceTournamentWindows.h"
#include "tournaments/regatta/RegataWindows.h"
#include "tournaments/tasks/TournamentLobbyButton.h"
#include "ui/activities/LobbyStep.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

namespace {

// Parts supplies three types: the task controller handed to the base, the window for the
// announcement and the main window, which is also told the tab to open.
template <class Parts> class ContestLobbyButton : public Of<typename Parts::Tasks, TournamentLobbyButtonWidgetBase> {
    Task<> ShowInfoWindow() override { return windows.ShowWindowCoroutine<typename Parts::AnnounceWindow>("lobby"); }
    Task<> ShowMainWindow(ContestTab tab) override { return windows.ShowWindowCoroutine<typename Parts::MainWindow>("lobby", tab); }
    WindowManager& windows = Inject();
};
struct RaceLobbyButtonWidget : ContestLobbyButton<RaceParts> {};
struct RegataLobbyButtonWidget : ContestLobbyButton<RegataParts> {};

/// Its place in the lobby, as long as the contest lasts.
template <class Contest, class Button> class TournamentLobbyButtonLoader : public WidgetPreloaderBase {
protected:
    bool IsFeatureActive() const override { return contest.IsFeatureActive() && contest.Current(); }
    void OnEnable() override {
        Listen<&TournamentLobbyButtonLoader::CheckWidgetLoad>(contest.OnChanged);
        // The contest may have changed before this began to listen, so the first check can't wait
        // for an event.
        CheckWidgetLoad();
    }
    Contest& contest = Inject();

private:
    std::string CurrentSkinId() const override { return contest.row.gate.group; }
    Node& CreateInstance() override { return *Templates::MakeView<Button>(*node).node; }
};

struct RaceLobbyButtonWidgetLoader : TournamentLobbyButtonLoader<RaceTournamentFacade, RaceLobbyButtonWidget> {};

class RegataLobbyButtonWidgetLoader : public TournamentLobbyButtonLoader<RegataTournamentController, RegataLobbyButtonWidget> {
    bool IsFeatureActive() const override {
        // The base's answer comes first, so the union is asked only when there is a contest. All
        // three must hold.
        return TournamentLobbyButtonLoader::IsFeatureActive() && unions.IsFeatureUIAvailable() && unions.IsAnnounceShowed();
    }
    void OnEnable() override {
        // The union's state can change the answer without any change in the contest, so it needs a
        // listener of its own. The base then adds the contest's and makes the first check.
        Listen<&RegataLobbyButtonWidgetLoader::CheckWidgetLoad>(unions.OnUnionStateUpdated);
        TournamentLobbyButtonLoader::OnEnable();
    }
    UnionController& unions = Inject();
};

// The comma expression runs the registration while statics are initialised and yields true, just
// to have a value to store.
const bool tournamentLobbyButtonsAreKnown =
    (ComponentTypes::Add<RaceLobbyButtonWidget, RegataLobbyButtonWidget, RaceLobbyButtonWidgetLoader, RegataLobbyButtonWidgetLoader>(),
     true);

/// Lets the tile play what the player hasn't seen yet.
template <class Button> class TournamentQuestLobbyActivity : public LobbyStep {
    // The tile is tested first because the loader may not have made one. One that isn't running is
    // passed over, and its change stays wanted until it runs.
    bool IsWanted() const override { return button && button->IsRunning() && button->HasChanged(); }
    /// It ends with the tile, too, when that is hidden while it plays.
    Task<> Show() override {
        // The reference is copied and captured by value, so the wait stays with the tile that was
        // started even if the scene gets another. It turns false when that tile is gone, which
        // ends the wait.
        const Ref<Button> played = button.Get();
        played->PlayChange();
        co_await Until([played] { return !played || !played->IsChanging(); });
    }
    SceneSingleton<Button> button;
};
struct RaceLobbyActivity : TournamentQuestLobbyActivity<RaceLobbyButtonWidget> {};
struct RegataLobbyActivity : TournamentQuestLobbyActivity<RegataLobbyButtonWidget> {};

const LobbySteps<RaceLobbyActivity, RegataLobbyActivity> steps;

}

}
