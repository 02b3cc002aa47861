/*
 * Brings the pet show into the lobby: its tile, the windows that pop up by themselves, the tooltip
 * for a lost second chance, reports and reminders. All of them ask the one PetShowController how
 * the race stands and keep little themselves; what the tile showed last goes into a local file.
 * The installer at the end binds them together.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/Of.h"
#include "core/SceneSingleton.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "events/petshow/PetShowPersistentData.h"
#include "events/petshow/PetShowWindows.h"
#include "events/race/RaceLobby.h"
#include "events/race/RaceReports.h"
#include "meta/levels/ISecondChanceCloseTooltipProvider.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "people/pets/PetView.h"
#include "people/pets/Pets.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

namespace {

// The tile

class PetShowLobbyWidget : public Of<PetShowController, RaceLobbyWidget> {
public:
    void Describe(Fields& f) override {
        RaceLobbyWidget::Describe(f);
        f(FIELDS(pet));
    }

private:
    // The base class compares the race with this memory, and PrepareSprint empties it for a new
    // race.
    RaceSeen LastShown() override { return seen.Data().seen; }
    void NoteShown(RaceSeen now) override { seen.Set(&PetShowPersistentData::seen, std::move(now)); }
    std::string TermOf(RaceNews news) const override {
        switch (news) {
            case RaceNews::TwoLevelsToFinish:
            case RaceNews::OneLevelToFinish: return "Tooltips/PetShow/Finish";
            case RaceNews::WeWereCaughtUp: return "Tooltips/PetShow/CaughtUp";
            case RaceNews::WeWereOvertaken: return "Tooltips/PetShow/OverTaken";
            // Whatever news has no text of its own is told as a rival's win.
            default: return "Tooltips/PetShow/BotWon";
        }
    }
    bool HasPresent() override {
        const std::optional<Race> race = show.Sprint();
        // The question is also used to refresh the picture: the pet in the race if there is one,
        // else the one that would run next.
        pet->Show(race ? show.RunnerOf(race->Player()).petId : show.SuggestedPet());
        return RaceLobbyWidget::HasPresent();
    }
    Task<> Answer() override {
        // The choice is asked first, because it can still be open while a race is already running.
        // After that a race leads to the meadow, and none to the podium.
        if (show.CanChoosePet()) return windows.ShowWindowCoroutine<PetShowEnterWindow>("lobby");
        if (show.Sprint()) return windows.ShowWindowCoroutine<PetShowMainWindow>("lobby");
        return windows.ShowWindowCoroutine<PetShowNextSprintWindow>("lobby");
    }

    Ref<PetView> pet;
    PetShowController& show = Inject();
    PetShowPersistentDataProvider& seen = Inject();
    WindowManager& windows = Inject();
};

struct PetShowWidgetPreloader : RaceWidgetPreloader<PetShowController, PetShowLobbyWidget> {};
struct ShowPetShowLobbyWidgetAnimationSequence : ShowRaceLobbyWidget<PetShowController, PetShowLobbyWidget> {};

// What pops up

/// Asks who shall run, when the show is new.
class PetShowOpenEnterWindowActivity : public LiveEventActivity {
public:
    explicit PetShowOpenEnterWindowActivity(bool isFirst = true) : isFirst(isFirst) {}

private:
    LiveEvent& Event() const override { return *show; }
    // The flag splits one question between two activities: with isFirst true it is due before he
    // has entered, with false afterwards. So the two are not due at the same moment.
    bool IsDue() const override { return !visit.isOver && show->CanChoosePet() && show->HasEntered() != isFirst; }
    Task<> Show() override {
        // Set before the window opens, so that the activity is no longer due while the player is
        // still looking at it.
        visit.isOver = true;
        return windows.ShowWindowCoroutine<PetShowEnterWindow>("lobby");
    }

    const bool isFirst;
    Lazy<PetShowController> show = Inject();
    OnceAVisit visit;
};
/// The same once a won level has led to the next race.
struct PetShowOpenMainWindowActivity : PetShowOpenEnterWindowActivity {
    PetShowOpenMainWindowActivity() : PetShowOpenEnterWindowActivity(false) {}
};

class PetShowEndSprintActivity : public RaceResultActivity {
    RaceEvent& Event() const override { return *show; }
    /// Whom the end of the show has stopped on his way would see a prize beside his pet that he doesn't get.
    Task<> ShowWindow() override {
        const std::optional<Race> race = show->Sprint();
        // Only a race that is cut short by the time is passed over; one that was run to its end is
        // still shown.
        if (show->IsTimeOver() && race && !race->IsRun()) co_return;
        co_await windows.ShowWindowCoroutine<PetShowMainWindow>("lobby");
    }
    Task<> ShowEnd() override { return windows.ShowWindowCoroutine<PetShowEndWindow>("lobby"); }

    Lazy<PetShowController> show = Inject();
};

// Around a level

/// Who gives up a second chance sees who would have liked to run on.
class PetShowLoseProgressTooltip : public Component {
    void Describe(Fields& f) override { f(FIELDS(pet)); }
    void OnEnable() override {
        // Without a race the picture stays as it is.
        if (const std::optional<Race> race = show.Sprint()) pet->Show(show.RunnerOf(race->Player()).petId);
    }
    Ref<PetView> pet;
    PetShowController& show = Inject();
};

class PetShowLoseProgressTooltipProvider : public Object, public ISecondChanceCloseTooltipProvider {
    std::string_view SettingsKey() const override { return "PetShowLoseProgress"; }
    bool IsCanShow() override { return show.IsAtStake(); }
    std::string Template() const override { return "widgets/petshow/LoseProgressTooltip"; }
    PetShowController& show = Inject();
};

// The reports

/// The pet that he has chosen is told, too.
class PetShowAnalyticsController : public RaceAnalytics {
public:
    explicit PetShowAnalyticsController(PetShowController& show = Inject()) : RaceAnalytics(show, "pet_tournament"), show(show) {
        // SelectPet calls this after it has saved the new pet, so RunnerOf already gives the
        // chosen one, and the race it belongs to has begun.
        Listen<&PetShowAnalyticsController::OnPetSelected>(show.OnPetSelected);
    }

private:
    void OnPetSelected() {
        analytics.SendEvent(
            "wardrobe_change",
            {{"id", show.RunnerOf(show.Sprint()->Player()).petId}, {"type", "pet"}, {"action", "get"}, {"source", "pet_tournament"}});
    }
    PetShowController& show;
};

struct PetShowNotificationScheduler : Of<PetShowController, RaceReminders, 24> {};

const Installer petShowInstaller("PetShowInstaller", [](Container& c) {
    BindLiveEvent<PetShowController>(c);
    c.Single<PetShowPersistentDataProvider>();
    // The tile comes first, then the question who runs, and last the result.
    LobbySteps<ShowPetShowLobbyWidgetAnimationSequence, PetShowOpenEnterWindowActivity, PetShowOpenMainWindowActivity,
               PetShowEndSprintActivity>::Bind(c);
    c.Single<PetShowLoseProgressTooltipProvider>().As<ISecondChanceCloseTooltipProvider>();
    c.Single<PetShowNotificationScheduler>().As<IExternalNotificationScheduler>();
    c.Single<PetShowAnalyticsController>();
    ComponentTypes::Add<PetShowLobbyWidget, PetShowWidgetPreloader, PetShowLoseProgressTooltip>();
    // The reports work by listening, so the controller has to exist from the start; one made later
    // would miss the choices before it.
    AtStart<PetShowAnalyticsController>(c);
});
}

}
