/*
 * Brings Otto's event into the lobby: a button that leads to his room, and steps that show the
 * start, the end, the biscuits won and a lesson at the play button. Each step says in IsDue
 * whether it has something to show and does so in Show. What they go by lives mostly in
 * DodozController, so the steps and the button agree without knowing of each other, except that
 * the biscuits need the button to fly to.
 */
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/ui/ComponentTypes.h"
#include "events/dodoz/DodozSkinInfo.h"
#include "events/dodoz/DodozWindows.h"
#include "messages/DodozState.h"
#include "meta/lessons/Lesson.h"
#include "meta/lessons/TutorialSkip.h"
#include "meta/schedule/LiveEventActivities.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/lobby/NewPoints.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

namespace {

/// Otto's door. Biscuits that a level has brought fly there.
class DodozLobbyWidget : public LobbyButton {
public:
    void Describe(Fields& f) override {
        LobbyButton::Describe(f);
        f(FIELDS(prettyTimer, income));
    }
    Task<> ShowIncome(int gained) { return income->Fly(gained, "pictures/otto/biscuit"); }

private:
    Task<> Answer() override { return dodoz.LoadScene(); }
    // Asking also sets the timer, so it is as fresh as the last call.
    bool HasPresent() override {
        prettyTimer->Set(dodoz.EventEndTimeSpan());
        return dodoz.HasNews();
    }
    Ref<PrettyTimer> prettyTimer;
    Ref<NewPoints> income;
    DodozController& dodoz = Inject();
};

struct DodozLobbyWidgetPreloader : LiveEventWidgetPreloader<DodozController, DodozLobbyWidget> {
    // IsRunning and not the controller's own IsFeatureActive, which is false under JoeSkin: the
    // button is there with that skin too.
    bool IsFeatureActive() const override { return event.IsRunning(); }
};

class DodozActivity : public LiveEventActivity {
protected:
    LiveEvent& Event() const override { return *dodoz; }
    Lazy<DodozController> dodoz = Inject();
};

/// Tells that Otto is awake, now and then until the player has seen his rooms.
class ShowDodozStartEvent : public DodozActivity {
    bool IsDue() const override { return !visit.isOver && dodoz->IsRunning() && !dodoz->Current().isStarted; }
    Task<> Show() override {
        // Set before the window opens, so that this visit doesn't bring it a second time. Until
        // isStarted is set, a later visit may.
        visit.isOver = true;
        return windows.ShowWindowCoroutine<DodozStartWindow>("lobby");
    }
    OnceAVisit visit;
};

/// What was left of the biscuits is credited here, whatever becomes of the window.
class ShowDodozEndEvent : public DodozActivity {
    bool IsDue() const override { return dodoz->IsNeedConsume(); }
    Task<> Show() override {
        // With nothing to exchange there is no window. The result stays in the coroutine while the
        // window is awaited.
        if (const std::optional<DodozController::Exchange> end = dodoz->Consume())
            co_await windows.ShowWindowCoroutine<DodozEndWindow>("lobby", *end);
    }
};

class ShowDodozCurrencyAnimation : public DodozActivity {
    // Without the button in the scene the income stays unconsumed and waits for it.
    bool IsDue() const override { return tile && !dodoz->Income().IsConsumed; }
    Task<> Show() override {
        const DodozCurrencyChangeInfo& income = dodoz->Income();
        Log::Info("DodozCurrencyAnimation: {0} -> {1}", income.From, income.To);
        // Marking it first keeps the flight from being started twice. Only the flag changes, so
        // From and To still hold: 30 and 45 let 15 fly.
        dodoz->HandleIncomeShown();
        return tile->ShowIncome(income.To - income.From);
    }
    SceneSingleton<DodozLobbyWidget> tile;
};

/// Who has come out of Otto's rooms without biscuits is shown where there are more.
class ShowDodozPlayTutorial : public DodozActivity {
    bool IsDue() const override { return dodoz->isPlayTutorialDue && dodoz->IsRunning() && play; }
    Task<> Show() override {
        // Cleared before anything can fail: if the skin is missing or the lesson breaks off, it
        // isn't tried again until the flag is set anew.
        dodoz->isPlayTutorialDue = false;
        const DataFile<DodozSkinInfo> skin = dodoz->SkinId();
        if (!skin) co_return;
        Lesson lesson("dodoz_play");
        co_await RealSeconds(0.5);
        // The button is looked for again, since it may have gone during the half second of
        // waiting.
        if (!play ||
            !co_await lesson.Step({.says = skin->PlayTutorial1Text, .at = {play->node}, .who = TalkerPortrait::Elizabeth, .isLast = true}))
            co_return;
        lesson.End();
        if (starter) starter->StartFromMenu();
    }
    SceneSingleton<PlayButtonWidget> play;
    SceneSingleton<LevelStarter> starter;
};

const LobbySteps<ShowDodozStartEvent, ShowDodozEndEvent, ShowDodozCurrencyAnimation, ShowDodozPlayTutorial> steps;
const Installer dodozInLobbyInstaller("DodozInLobby",
                                      [](Container&) { ComponentTypes::Add<DodozLobbyWidget, DodozLobbyWidgetPreloader>(); });
}

static bool SkipDodoz() {
    DodozController& dodoz = Inject();
    // With no occurrence running there is nothing to mark, and false says so. Otherwise isStarted
    // keeps the start window from coming up.
    if (!dodoz.IsRunning()) return false;
    dodoz.Current().isStarted = true;
    dodoz.HandleMapTaught();
    dodoz.HandleMultiplierTaught();
    return true;
}
static const TutorialSkip skipDodoz("Dodoz", {.level = &FirstLevelOf<DodozController>, .skip = &SkipDodoz});

}
