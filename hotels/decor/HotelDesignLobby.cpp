/*
 * Brings renovation into the lobby: a button, a brush balance, brush counts in the windows around
 * a level, and three lobby steps. The button does not open the rooms itself. It sets a flag in
 * HotelDesignEditModeActivity, whose Show clears the flag and awaits the visit. The tutorial step
 * makes the same visit with a lesson and withdraws the flag that the tap has set. The widgets
 * follow design.OnChanged, while namespace-level constants register the components and bindings at
 * start-up.
 */
#include "hotels/decor/HotelDesignLobby.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/ProgressEvents.h"
#include "core/events/SceneEvents.h"
#include "engine/object/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "hotels/decor/HotelDesign.h"
#include "hotels/decor/HotelDesignEditMode.h"
#include "meta/lessons/Lesson.h"
#include "ui/external/LevelWidget.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/scenes/Waypoint.h"
#include "ui/widgets/BalanceWidget.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static constexpr const char* lobbyWidget = "HotelDesignLobbyWidget";

static const WindowClass<HotelDesignAnnounceWindow> announceWindow;
static const WindowClass<HotelDesignBrushInfoWindow> brushWindow;

void HotelDesignAnnounceWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(continueButton, infoButton));
}

void HotelDesignAnnounceWindow::OnEnable() {
    Listen<&HotelDesignAnnounceWindow::Continue>(continueButton->OnClick);
    Listen<&HotelDesignAnnounceWindow::ShowInfo>(infoButton->OnClick);
}

// Does not call Hide, unlike Continue, so the announcement is not dismissed from here.
void HotelDesignAnnounceWindow::ShowInfo() {
    WindowManager& windows = Inject();
    windows.ShowWindow<HotelDesignBrushInfoWindow>("hotel_design");
}

// The way to the rooms

bool HotelDesignEditModeActivity::IsWanted() const { return isRequired && rooms; }

Task<> HotelDesignEditModeActivity::Show() {
    // Cleared before the visit is awaited: a tap that comes later then counts as a new call, and
    // the step does not want itself again when the visit ends.
    isRequired = false;
    // The null pointer means a visit without a lesson; the tutorial step passes its own. The rooms
    // are tested again because IsWanted was answered earlier.
    if (rooms) co_await rooms->Visit(nullptr);
}

namespace {

class HotelDesignLobbyWidgetView : public LobbyButton {
    // Leaves only a request and ends at once, so the visit runs as a lobby step and not inside the
    // button's answer.
    Task<> Answer() override {
        edit.Require();
        co_return;
    }
    bool HasPresent() override { return design.CanAffordAny(); }
    HotelDesign& design = Inject();
    HotelDesignEditModeActivity& edit = Inject();
};

/// Its place in the lobby of a hotel that can be made new.
class HotelDesignLobbyWidgetController : public WidgetPreloaderBase {
    void OnEnable() override {
        // A change of the design can alter what IsFeatureActive answers, so the widget is checked
        // again each time.
        Listen<&HotelDesignLobbyWidgetController::Refresh>(design.OnChanged);
        WidgetPreloaderBase::OnEnable();
    }
    bool IsFeatureActive() const override { return design.Here(); }
    Node& CreateInstance() override { return Templates::Make("widgets/renovation/LobbyButton", *node); }
    void Refresh() { CheckWidgetLoad(); }
    HotelDesign& design = Inject();
};

class HotelBrushBalanceWidget : public BalanceWidget {
    // Matches the brushes of any hotel by suffix, while ActualBalance counts only those of the
    // hotel where the player is.
    bool Takes(std::string_view itemId) const override { return itemId.ends_with("_HotelBrush"); }
    void OnEnable() override {
        BalanceWidget::OnEnable();
        // Set after the base has been enabled, so that this sprite has the last word.
        icon->box.sprite = "pictures/icons/brush";
        Listen<&HotelBrushBalanceWidget::UpdateBalance>(design.OnChanged);
    }
    int ActualBalance() const override { return design.BrushesHere(); }
    HotelDesign& design = Inject();
};
// The comma expression drops the result of Add and yields true, which lets a constant run the
// registration during static initialisation.
const bool hotelDesignWidgetsAreKnown =
    (ComponentTypes::Add<HotelDesignLobbyWidgetView, HotelDesignLobbyWidgetController, HotelBrushBalanceWidget>(), true);

class ShowHotelDesignAnnounceActivity : public LobbyStep {
    // One key for each hotel, such as HotelDesignAnnounceShown_MapleManor. It dereferences Here(),
    // so callers test that first.
    std::string Scenario() const { return "HotelDesignAnnounceShown_" + design.Here()->hotelId; }
    bool IsWanted() const override { return design.Here() && !design.IsDone(Scenario(), design.Here()->hotelId); }
    Task<> Show() override {
        if (!design.Here()) co_return;
        // Noted before the window opens, so an announcement that is cut short does not come again.
        design.SetDone(Scenario(), design.Here()->hotelId);
        co_await windows.ShowWindowCoroutine<HotelDesignAnnounceWindow>("lobby");
    }
    HotelDesign& design = Inject();
};

/// Leads there for the first time, as soon as the brushes are enough for something.
class StartHotelDesignEditModeTutorialActivity : public LobbyStep {
    bool IsWanted() const override {
        // The button must already be on the stage, since the lesson points at it; without a
        // waypoint the step waits for a later time.
        return design.Here() && !design.IsDone(HotelDesignEditMode::tutorId) && design.CanAffordAny() && rooms &&
               !Waypoint::GetAll(lobbyWidget).empty();
    }
    Task<> Show() override {
        // Shared, because the same lesson goes on in the rooms after its first step here.
        const auto lesson = std::make_shared<Lesson>(HotelDesignEditMode::tutorId);
        co_await RealSeconds(1);
        const bool isPressed = co_await lesson->Step(
            {.says = "RenovationHotel/RenovationHotel3/Tutorial/Hostes_1", .at = {lobbyWidget}, .who = TalkerPortrait::Elizabeth});
        edit.Cancel();   // the button has called for it; this is the visit
        if (isPressed && rooms) co_await rooms->Visit(lesson);
    }
    HotelDesign& design = Inject();
    HotelDesignEditModeActivity& edit = Inject();
    SceneSingleton<HotelDesignEditMode> rooms;
};

/// The brushes of a level, in the windows after it: won, or lost with it.
class HotelBrushLevelView : public ExternalWidgetView {
public:
    void Describe(Fields& f) override { f(FIELDS(counter, sign)); }

private:
    // With 7 brushes and the default sign this reads +7. The sign is a described field, so a
    // template can replace it.
    void OnEnable() override { counter->SetText(sign + std::to_string(design.LastEarnedLevelBrushes())); }
    Ref<Text> counter;
    std::string sign = "+";
    HotelDesign& design = Inject();
};
const bool hotelBrushLevelViewIsKnown = (ComponentTypes::Add<HotelBrushLevelView>(), true);

// Gives 0 outside a hotel that can be renovated. The level windows below all take their count from
// here.
int LevelBrushes() {
    HotelDesign& design = Inject();
    return design.Here() ? design.LastEarnedLevelBrushes() : 0;
}

struct HotelDesignBrushWidgetController : LevelWidget {
    HotelDesignBrushWidgetController()
        : LevelWidget("HotelBrush", {{WidgetPlace::WinWindow, "renovation/WinWidget", &LevelBrushes},
                                     {WidgetPlace::SecondChanceWindow, "renovation/LoseWidget", &LevelBrushes},
                                     {WidgetPlace::LevelExitWindow, "renovation/LoseWidget", &LevelBrushes},
                                     {WidgetPlace::RetryLevelWindow, "renovation/LoseWidget", &LevelBrushes}}) {}
};

// Each activity is bound as a single instance. For HotelDesignEditModeActivity that matters: the
// button, the tutorial and the lobby must all see the same isRequired flag.
const Installer hotelDesignLobbyInstaller("HotelDesignLobby", [](Container& c) {
    c.Single<HotelDesignEditModeActivity>().As<LobbyStep>();
    c.Single<ShowHotelDesignAnnounceActivity>().As<LobbyStep>();
    c.Single<StartHotelDesignEditModeTutorialActivity>().As<LobbyStep>();
    c.Single<HotelDesignBrushWidgetController>().As<IExternalWidget>();
});

}

}
