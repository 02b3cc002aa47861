/*
 * Runs three lobby lessons as coroutines: one about smile goals and two about upgrades. The
 * upgrade lessons share a path: open the journal, have the player buy, let him unpack what has
 * arrived, close the journal, point at the play button and start the level. The helpers share one
 * Lesson and unlock input only while the player must deal with windows himself. After a wait they
 * look again at windows and scene objects, since these may have gone, and the loops that ask for a
 * tap give up after mostTries.
 */
#include "level/tutorial/Tutors.h"
#include "core/Installer.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/task/TaskGroup.h"
#include "engine/time/Clock.h"
#include "level/goals/ObjectivesController.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/ShowJournal.h"
#include "level/upgrades/UpgradeAnimationManager.h"
#include "level/upgrades/UpgradesController.h"
#include "level/windows/PlayWindow.h"
#include "meta/lessons/Lesson.h"
#include "state/configs/GeneralConfigs.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "ui/activities/LobbyTutor.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/PlayButtonWidget.h"
#include "ui/lobby/PlayButtonWidgetControllerProvider.h"
#include "ui/scenes/Waypoint.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static constexpr double longestWait = 10;   // seconds, for a window
static constexpr int mostTries = 5;         // at a button that does not do what it should

static const Installer tutorsInstaller("Tutors", [](Container& c) { c.Single<Tutors>(); });

// Turns a member function into the plain function that LobbyTutor is given. Tutors is fetched when
// the lesson is called, not while the static objects below are built.
template <auto Tutor> static Task<> Give() {
    Tutors& tutors = Inject();
    return (tutors.*Tutor)();
}
static const LobbyTutor smiles("SmileGoalTutor", &Give<&Tutors::SmileGoalTutor>);
static const LobbyTutor soap("SoapUpgradeTutor", &Give<&Tutors::SoapUpgradeTutor>);
static const LobbyTutor sandwich("SandwichTutor", &Give<&Tutors::SandwicherTutor>);

// Smiles

/// It waits for the window before the level, and the lobby does not wait for it. Who has tried that level knows what it wants.
Task<> Tutors::SmileGoalTutor() {
    // The task is kept in a member so that it lives on after this function has returned. A later
    // call replaces a task that still waits.
    if (!areSmilesTaught && progress.CurrentProgress().FailCount() == 0) smiles = TeachSmiles();
    return {};
}

Task<> Tutors::TeachSmiles() {
    // When the window shows a level with another goal, the loop first waits for it to go.
    // Otherwise the next wait would find the same window still shown and the loop would never
    // rest.
    for (;; co_await Until([this] { return !windows.IsWindowOpenedAndShown<PlayWindow>(); })) {
        co_await windows.WaitWindowShownAsync<PlayWindow>();
        if (objectives.ScoreObjective.Type() == ObjectiveType::Smile) break;
    }
    Lesson lesson("smile_goal");
    co_await RealSeconds(1);
    // Only a lesson that was played to its end counts as taught; after a broken one a later call
    // tries again.
    if (co_await lesson.Play({{.says = "Tutorials/Smiles/1", .at = {"objectivesWidget"}, .tap = LessonTap::Anywhere},
                              {.says = "Tutorials/Smiles/2", .at = {"playButton"}, .stands = TalkerAnchor::Right, .isLast = true}}))
        areSmilesTaught = true, lesson.End();
}

// What upgrade lessons share

Task<bool> Tutors::OpenJournal(std::string upgrade) {
    journalInLobby.Cancel();
    windows.ShowWindow<JournalWindow>("tutor", std::move(upgrade));
    // False if the window has not shown within longestWait; the callers then give up their lesson.
    co_return co_await InTime(windows.WaitWindowShownAsync<JournalWindow>(), longestWait);
}

/// What the player lacks for it he is given. He may close the journal, and then has learned something else.
Task<> Tutors::Buy(LessonRef lesson, std::string upgrade, std::string term) {
    // Item and tier are read anew in each round, and the loop ends as soon as tier 1 is no longer
    // missing or the journal is not on top. An upgrade that is already on its way therefore passes
    // without a step.
    for (int tries = 0; tries < mostTries && windows.CurrentWindow<JournalWindow>(); ++tries) {
        const std::optional<UpgradeShop::Item> item = shop.GetItem(upgrade);
        if (!item || shop.GetTierState(upgrade, 1) != UpgradeTierState::Missing) co_return;
        const int price = item->Price().GetCoins();
        // The gift is the whole price, not the difference: with 20 coins and a price of 50 he gets
        // 50, and has his 20 again after buying.
        if (upgrades.Coins() < price)
            wallet.Payroll(CashData{{ItemIds::CurrentRegionCoinId, price}}, {"SoapUpgradeTutor", "ResourcesForUpgrade"},
                           {.branch = HotelsId::CoreHotelId, .currentHotel = true});
        co_await lesson->Step({.says = term, .at = {"upgradeButton"}});
        // Gives a purchase a frame to take effect before the state is read again.
        co_await NextFrame();
    }
}

/// What has come already is the player's to unpack.
Task<> Tutors::LetUnpack(LessonRef lesson) {
    co_await RealSeconds(0.5);
    if (!upgrades.HasFinishedUpgrades() && windows.CurrentWindow<JournalWindow>()) co_return;
    lesson->LetPlayerAct(true);
    // Thirty seconds at most. The wait ends earlier when the journal is on top or no window is
    // left, and then input is locked again.
    const double end = Clock::RealNow() + 3 * longestWait;
    co_await Until([this, end] { return windows.CurrentWindow<JournalWindow>() || !windows.IsBusy() || Clock::RealNow() > end; });
    lesson->LetPlayerAct(false);
}

/// A present may have come meanwhile, and lie beneath the journal: that is the player's to close.
Task<> Tutors::CloseJournal(LessonRef lesson) {
    if (Ref<JournalWindow> journal = windows.CurrentWindow<JournalWindow>()) journal->Hide();
    // Input is given back only if some window is still current after the journal was told to hide;
    // otherwise the player stays locked while the last one closes.
    lesson->LetPlayerAct(bool(windows.CurrentWindow()));
    co_await Until([this] { return !windows.IsBusy(); });
    lesson->LetPlayerAct(false);
}

Task<> Tutors::PointAtPlay(LessonRef lesson, std::string term) {
    if (!playButton.PlayButtonWidget) co_return;
    playButton.PlayButtonWidget->Animate();
    co_await RealSeconds(1.2);
    // The button may have gone with its scene during the wait, so it is tested a second time.
    if (playButton.PlayButtonWidget)
        co_await lesson->Step(
            {.says = term, .at = {playButton.PlayButtonWidget->node}, .who = TalkerPortrait::Rez, .stands = TalkerAnchor::Right});
}

Task<> Tutors::StartLevel() {
    if (starter) co_await starter->LevelStartTask();
}

// The soap

Task<> Tutors::SoapUpgradeTutor() {
    upgrades.PushAutoUnlocks();
    // The first id that this shop sells decides, and later ones are not looked at. If its first
    // tier is not missing, the tutor ends without starting the level.
    for (const char* soap : {"ny_soap", "001a_mop_holder"}) {
        if (!shop.GetItem(soap)) continue;
        if (shop.GetTierState(soap, 1) != UpgradeTierState::Missing) co_return;
        co_await TeachSoap(soap);
        co_return co_await StartLevel();
    }
}

Task<> Tutors::TeachSoap(std::string soap) {
    const auto lesson = std::make_shared<Lesson>("soap_upgrade");
    co_await RealSeconds(1);
    lesson->BeginStep();
    // Leaves without End, and the lesson goes when its last reference does. SoapUpgradeTutor still
    // starts the level afterwards.
    if (!co_await OpenJournal(soap)) co_return;
    co_await RealSeconds(0.5);
    co_await Buy(lesson, soap, "Tutorials/Ftue/Tutorials/Upgrade/Hostess_ 1");
    co_await LetUnpack(lesson);
    co_await CloseJournal(lesson);
    co_await PointAtPlay(lesson, "");
    lesson->End();
}

// The sandwiches

Task<> Tutors::SandwicherTutor() {
    upgrades.PushAutoUnlocks();
    const std::string station = "ny_sandwitcher";
    const UpgradeState* saved = shop.GetUpgradeData(station);
    // Nothing to teach if the shop lacks the station, its first tier is reached or a parcel waits
    // unpacked. A station that is still on its way passes, and TeachSandwiches begins differently
    // for it.
    if (!shop.GetItem(station) || shop.GetTier(station) >= 1 || (saved && saved->packed > 0)) co_return;
    co_await TeachSandwiches(station);
    co_await StartLevel();
}

bool Tutors::IsOnItsWay(const std::string& upgrade) {
    const UpgradeState* saved = shop.GetUpgradeData(upgrade);
    return saved && upgrades.IsOnItsWay(*saved);
}

Task<> Tutors::HurryForNothing(LessonRef lesson, std::string station) {
    GeneralConfigs::FreePayoff = true;
    // Resets the flag however the coroutine ends, even if it is destroyed in the middle of a step.
    // The flag is global, so one left on would keep every payoff free.
    AtEnd paidAgain([] { GeneralConfigs::FreePayoff = false; });
    for (int tries = 0; tries < mostTries && IsOnItsWay(station) && windows.CurrentWindow<JournalWindow>(); ++tries) {
        co_await lesson->Step({.says = "Tutorials/TimersLobby/5", .at = {"payoffBtn"}});
        co_await NextFrame();
    }
}

Task<> Tutors::TeachSandwiches(std::string station) {
    // Read once at the start, because Buy changes the answer. If true, the kitchen tour is skipped
    // and the journal step has another text.
    const bool wasOnItsWay = IsOnItsWay(station);
    const auto lesson = std::make_shared<Lesson>("sandwitcher");
    if (!wasOnItsWay && camera) {
        camera->AutoZoom(camera->HotelBoundsSampled(), 0.3f, false);
        co_await RealSeconds(1.5);
        const LessonPlace kitchen(Waypoint::Get("HotelRoot/floor/kitchen"), {1.5f, 1.5f});
        co_await lesson->Play(
            {{.says = "Tutorials/TimersLobby/1",
              .at = {kitchen},
              .who = TalkerPortrait::Rez,
              .stands = TalkerAnchor::Right,
              .tap = LessonTap::Anywhere},
             {.says = "Tutorials/TimersLobby/2", .at = {kitchen}, .stands = TalkerAnchor::BottomRight, .tap = LessonTap::Anywhere}});
        // The tour has waited for taps, so the camera is tested again before it is sent back to
        // the lobby.
        if (camera) camera->AutoZoom(camera->LobbyBoundsSampled(), 0.3f, true);
        co_await RealSeconds(0.4);
    }
    co_await lesson->Step({.says = wasOnItsWay ? "Tutorials/TimersLobby/3a" : "Tutorials/TimersLobby/3",
                           .at = {"JournalSummoner"},
                           .who = TalkerPortrait::Rez,
                           .stands = TalkerAnchor::Center});
    if (!co_await OpenJournal(station)) co_return;
    co_await RealSeconds(0.5);
    co_await Buy(lesson, station, "Tutorials/TimersLobby/4");
    co_await HurryForNothing(lesson, station);
    co_await LetUnpack(lesson);
    co_await CloseJournal(lesson);
    if (animations) co_await animations->PlayUpgradeAnimation();
    co_await PointAtPlay(lesson, "Tutorials/TimersLobby/7");
    lesson->End();
}

}
