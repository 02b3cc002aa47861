#include "level/tutorial/Tutors.h"
#include "core/Installer.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/task/TaskGroup.h"
#include "engine/time/Clock.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/ShowJournal.h"
#include "level/upgrades/UpgradeAnimationManager.h"
#include "level/upgrades/UpgradesController.h"
#include "level/windows/PlayWindow.h"
#include "meta/lessons/Lesson.h"
#include "state/configs/GeneralConfigs.h"
#include "state/progress/HotelsId.h"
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

static const Installer installer("Tutors", [](Container& c) { c.Single<Tutors>(); });

Tutors::Tutors() = default;
Tutors::~Tutors() = default;

template <auto Lesson> static Task<> Give() {
    Tutors& tutors = Inject();
    return (tutors.*Lesson)();
}
static const LobbyTutor smiles("SmileGoalTutor", &Give<&Tutors::SmileGoalTutor>);
static const LobbyTutor soap("SoapUpgradeTutor", &Give<&Tutors::SoapUpgradeTutor>);
static const LobbyTutor sandwich("SandwichTutor", &Give<&Tutors::SandwicherTutor>);

/// Without a finger a tap anywhere goes on.
static TutorScreenArgs Step(Ref<Node> target, Size hole, std::string term, TalkerPortrait who, TalkerAnchor anchor, bool hasFinger = true) {
    const bool isAtRight = anchor == TalkerAnchor::TopRight || anchor == TalkerAnchor::Right || anchor == TalkerAnchor::BottomRight;
    TutorScreenArgs step;
    if (target) step.Targets = {{.target = target, .size = hole}};
    if (!term.empty())
        step.TalkerDates = {{.Term = std::move(term),
                             .Portrait = who,
                             .Anchor = anchor,
                             .Direction = isAtRight ? TalkerDirection::Left : TalkerDirection::Right,
                             .ShowTapToContinue = !hasFinger}};
    step.Fade = true;
    step.NoFingers = !hasFinger;
    return step;
}

// Smiles

/// It waits for the window before the level, and the lobby does not wait for it.
Task<> Tutors::SmileGoalTutor() {
    smiles = TeachSmiles();
    return {};
}

Task<> Tutors::TeachSmiles() {
    co_await windows.WaitWindowShownAsync(WindowType::PlayWindow);
    lesson = std::make_unique<Lesson>("smile_goal");
    AtEnd over([this] { lesson.reset(); });
    co_await RealSeconds(1);
    auto inWindow = [this](const char* name) {
        const Ref<PlayWindow> window = windows.CurrentWindow<PlayWindow>();
        return window ? window->node->FindNode(name) : Ref<Node>();
    };
    if (Ref<Node> goal = inWindow("objectivesWidget"))
        co_await lesson->Step(Step(goal, {2, 1.6f}, "Tutorials/Smiles/1", TalkerPortrait::Riruzo, TalkerAnchor::BottomLeft, false));
    const Ref<Node> play = inWindow("playButton");
    if (!play) co_return;
    TutorScreenArgs last = Step(play, {2.7f, 1.1f}, "Tutorials/Smiles/2", TalkerPortrait::Riruzo, TalkerAnchor::Right);
    last.OnActionCompleted = [this](Ref<Node>) {
        if (lesson) lesson->End();
    };   // the window closes with that tap
    co_await lesson->Step(std::move(last));
    lesson->End();
}

// What upgrade lessons share

Task<bool> Tutors::OpenJournal(std::string upgrade) {
    journalInLobby.Cancel();
    windows.ShowWindow<JournalWindow>("tutor", std::move(upgrade));
    co_return co_await InTime(windows.WaitWindowShownAsync(WindowType::JournalWindow), longestWait);
}

/// What the player lacks for it he is given. He may close the journal, and then has learned something else.
Task<> Tutors::Buy(std::string upgrade, std::string term) {
    while (Ref<JournalWindow> journal = windows.CurrentWindow<JournalWindow>()) {
        const std::optional<UpgradeShop::Item> item = shop.GetItem(upgrade);
        if (!item || shop.GetTierState(upgrade, 1) != UpgradeTierState::Missing) co_return;
        const int price = item->Next().Price.GetCoins();
        if (upgrades.Coins() < price)
            wallet.Payroll(CashData{{ItemIds::CurrentRegionCoinId, price}}, {"SoapUpgradeTutor", "ResourcesForUpgrade"},
                           {.branch = HotelsId::CoreHotelId, .currentHotel = true});
        co_await lesson->Step(
            Step(journal->node->FindNode("upgradeButton"), {2.5f, 1.2f}, term, TalkerPortrait::Riruzo, TalkerAnchor::BottomLeft));
        co_await NextFrame();
    }
}

/// What has come already is the player's to unpack.
Task<> Tutors::LetUnpack() {
    co_await RealSeconds(0.5);
    if (!upgrades.HasFinishedUpgrades() && windows.CurrentWindow<JournalWindow>()) co_return;
    lesson->LetPlayerAct(true);
    const double end = Clock::RealNow() + 3 * longestWait;
    co_await Until([this, end] { return windows.CurrentWindow<JournalWindow>() || !windows.IsBusy() || Clock::RealNow() > end; });
    lesson->LetPlayerAct(false);
}

Task<> Tutors::CloseJournal() {
    if (Ref<JournalWindow> journal = windows.CurrentWindow<JournalWindow>()) journal->Hide();
    const double end = Clock::RealNow() + longestWait;
    co_await Until([this, end] { return !windows.IsBusy() || Clock::RealNow() > end; });
}

Task<> Tutors::PointAtPlay(std::string term) {
    if (!playButton.PlayButtonWidget) co_return;
    playButton.PlayButtonWidget->Animate();
    co_await RealSeconds(1.2);
    if (playButton.PlayButtonWidget)
        co_await lesson->Step(
            Step(playButton.PlayButtonWidget->node, {3.4f, 1.3f}, std::move(term), TalkerPortrait::Rez, TalkerAnchor::Right));
}

Task<> Tutors::StartLevel() {
    if (starter) co_await starter->LevelStartTask();
}

// The soap

Task<> Tutors::SoapUpgradeTutor() {
    upgrades.PushAutoUnlocks();
    for (const char* soap : {"ny_soap", "001a_mop_holder"}) {
        if (!shop.GetItem(soap)) continue;
        if (shop.GetTierState(soap, 1) != UpgradeTierState::Missing) co_return;
        co_await TeachSoap(soap);
        co_return co_await StartLevel();
    }
}

Task<> Tutors::TeachSoap(std::string soap) {
    lesson = std::make_unique<Lesson>("soap_upgrade");
    AtEnd over([this] { lesson.reset(); });
    co_await RealSeconds(1);
    lesson->BeginStep();
    if (!co_await OpenJournal(soap)) co_return;
    co_await RealSeconds(0.5);
    co_await Buy(soap, "Tutorials/Ftue/Tutorials/Upgrade/Hostess_ 1");
    co_await LetUnpack();
    co_await CloseJournal();
    co_await PointAtPlay("");
    lesson->End();
}

// The sandwiches

Task<> Tutors::SandwicherTutor() {
    upgrades.PushAutoUnlocks();
    const std::string station = "ny_sandwitcher";
    if (!shop.GetItem(station) || shop.GetTier(station) >= 1) co_return;
    co_await TeachSandwiches(station);
    co_await StartLevel();
}

bool Tutors::IsOnItsWay(const std::string& upgrade) {
    const UpgradeState* saved = shop.GetUpgradeData(upgrade);
    return saved && upgrades.IsOnItsWay(*saved);
}

Task<> Tutors::HurryForNothing(std::string station) {
    GeneralConfigs::FreePayoff = true;
    AtEnd paidAgain([] { GeneralConfigs::FreePayoff = false; });
    while (Ref<JournalWindow> journal = IsOnItsWay(station) ? windows.CurrentWindow<JournalWindow>() : Ref<JournalWindow>()) {
        co_await lesson->Step(Step(journal->node->FindNode("payoffBtn"), {2.5f, 1.2f}, "Tutorials/TimersLobby/5", TalkerPortrait::Riruzo,
                                   TalkerAnchor::BottomLeft));
        co_await NextFrame();
    }
}

Task<> Tutors::TeachSandwiches(std::string station) {
    const bool wasOnItsWay = IsOnItsWay(station);
    lesson = std::make_unique<Lesson>("sandwitcher");
    AtEnd over([this] { lesson.reset(); });
    if (!wasOnItsWay && camera) {
        camera->AutoZoom(camera->HotelBoundsSampled(), 0.3f, false);
        co_await RealSeconds(1.5);
        const Ref<Node> kitchen = Waypoint::Get("HotelRoot/floor/kitchen");
        co_await lesson->Step(Step(kitchen, {1.5f, 1.5f}, "Tutorials/TimersLobby/1", TalkerPortrait::Rez, TalkerAnchor::Right, false));
        co_await lesson->Step(
            Step(kitchen, {1.5f, 1.5f}, "Tutorials/TimersLobby/2", TalkerPortrait::Riruzo, TalkerAnchor::BottomRight, false));
        if (camera) camera->AutoZoom(camera->LobbyBoundsSampled(), 0.3f, true);
        co_await RealSeconds(0.4);
    }
    co_await lesson->Step(Step(Waypoint::Get("JournalSummoner"), {1.3f, 1.3f},
                               wasOnItsWay ? "Tutorials/TimersLobby/3a" : "Tutorials/TimersLobby/3", TalkerPortrait::Rez,
                               TalkerAnchor::Center));
    if (!co_await OpenJournal(station)) co_return;
    co_await RealSeconds(0.5);
    co_await Buy(station, "Tutorials/TimersLobby/4");
    co_await HurryForNothing(station);
    co_await LetUnpack();
    co_await CloseJournal();
    if (animations) co_await animations->PlayUpgradeAnimation();
    co_await PointAtPlay("Tutorials/TimersLobby/7");
    lesson->End();
}

}
