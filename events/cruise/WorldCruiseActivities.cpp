/*
 * Decides what the lobby does for a running cruise, and in which state each thing gets its turn.
 * FindOwed offers unpaid presents to the shared list of owed rewards, and the activities lead
 * aboard, count up points, tell how seas ended and move the ship. They work together through flags
 * saved on the blocks: being aboard sets the ground for an end window later, and that window waits
 * until nothing is owed. Show often awaits windows or lessons, so the state is asked again
 * afterwards.
 */
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/object/Container.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "events/cruise/WorldCruiseLobbyWidget.h"
#include "events/cruise/WorldCruiseLobbyWindow.h"
#include "events/cruise/WorldCruisePersistentData.h"
#include "events/cruise/WorldCruiseTutorials.h"
#include "events/cruise/WorldCruiseWindows.h"
#include "events/room/LeaveEventLobbyActivity.h"
#include "meta/lessons/Lesson.h"
#include "meta/rewards/OwedRewards.h"
#include "ui/activities/LobbyStep.h"
#include "ui/activities/LobbyVisit.h"
#include "ui/lobby/EventLobby.h"

namespace velmora {

namespace {

/// Who was there hears in a window that the ship has left this sea.
bool IsEndUntold(const WorldCruiseBlock& sea) {
    return sea.Flag(WorldCruiseBlock::BlockShown) && !sea.Flag(WorldCruiseBlock::ShownEndWindow);
}

/// What seas still owe that the ship has left, and then the present for all tickets, whatever lobby the player is in.
std::optional<OwedReward> FindOwed() {
    WorldCruiseFacade& cruise = Inject();
    if (WorldCruiseBlock* block = cruise.FindOwedBlock()) {
        const CashData waiting = block->Sum(PassState::Ready);
        // Holds the block and claims when it is called, so nothing is marked as taken while the
        // window is merely being prepared.
        const auto pay = [block] { block->ClaimAll(); };
        // False for a sea of an earlier cruise, or when the time is over.
        const bool sailsOn = block->EventId() == cruise.EventId() && !cruise.IsTimeOver();
        // If a window about the sea's end follows, a plain display of the reward is enough.
        // Otherwise this window has to explain by itself where the presents come from.
        if (sailsOn && IsEndUntold(*block)) return OwedReward{RewardDisplayingModel{.CashData = waiting}, pay};
        return OwedReward{BonusesWindowModel{.Items = waiting,
                                             .Title = "WorldCruise/Worldcruise/AutorewardWindow/Title",
                                             .Body = "WorldCruise/Worldcruise/AutorewardWindow/Text",
                                             .Button = "WorldCruise/Worldcruise/AutorewardWindow/ReceiveButton"},
                          pay};
    }
    // Reached when no sea owes anything, so the main reward comes after the presents of the seas.
    // An empty id means that there is none.
    const std::string event = cruise.FindOwedEventReward();
    if (event.empty()) return {};
    // The id is copied into the callback, as the local one is gone when the reward is paid.
    return OwedReward{RewardDisplayingModel{.CashData = cruise.MainReward(event), .ChestPicture = "pictures/cruise/chest"},
                      [&cruise, event] { cruise.ReceiveEventReward(event); }};
}
const OwedRewards owed("WorldCruise", &FindOwed);

class CruiseActivity : public LiveEventActivity {
protected:
    LiveEvent& Event() const override { return *cruise; }
    // Asks for an active cruise first, so HasWork may use the active block without checking that
    // itself.
    bool IsDue() const override { return cruise->IsActive() && HasWork(); }
    virtual bool HasWork() const = 0;
    Task<> GoAboard() {
        eventLobby->Enter(MainMenuType::WorldCruise);
        // Gives the lobby a frame to take up the request before the activity ends.
        co_await NextFrame();
    }
    Lazy<WorldCruiseFacade> cruise = Inject();
    Lazy<EventLobby> eventLobby = Inject();
};

/// Leads aboard once in each sea. The first time a finger shows where the way there is.
class WorldCruiseStartEventActivity : public CruiseActivity {
    bool HasWork() const override {
        // The tile must be in the scene, because the lesson points at its node.
        return !visit.isOver && !cruise->IsTimeOver() && tile && !cruise->ActiveBlock().Flag(WorldCruiseBlock::BlockShown);
    }
    Task<> Show() override {
        // Set before anything is awaited, so this activity tries once in a visit even if the
        // lesson is broken off.
        visit.isOver = true;
        if (!cruise->GetGlobalScenarioState(WorldCruiseFacade::IsShownLobbyWidget)) {
            Lesson lesson("world_cruise_lobby_widget");
            const bool isSeen = co_await lesson.Step({.says = "Tutorials/WorldCruise/Lobby/Hostess",
                                                      .at = {tile->node},
                                                      .stands = TalkerAnchor::BottomRight,
                                                      .tap = LessonTap::Anywhere});
            // Leaves without setting the flag, so the finger is shown again on another visit, and
            // the player is not led aboard this time.
            if (!isSeen) co_return;
            cruise->SetGlobalScenario(WorldCruiseFacade::IsShownLobbyWidget, true);
            lesson.End();
        }
        co_await GoAboard();
    }
    OnceAVisit visit;
    SceneSingleton<WorldCruiseLobbyWidget> tile;
};

/// Lets the tile count up what levels have brought.
class WorldCruiseShowCurrencyAnimationActivity : public CruiseActivity {
    bool HasWork() const override { return tile && tile->HasNewScore(); }
    Task<> Show() override { return tile->AnimateScore(); }
    SceneSingleton<WorldCruiseLobbyWidget> tile;
};

/// Tells of each sea that is over, once the player has all that it owed him; and at last ends the cruise.
class WorldCruiseEndBlockWindowsActivity : public CruiseActivity {
    WorldCruiseBlock* FindEnded() const {
        for (int number = 0; number < cruise->BlocksCount(); ++number) {
            WorldCruiseBlock& block = cruise->Block(number);
            // Takes the lowest number first, so several seas that ended are told in the order in
            // which the ship passed them.
            if (IsEndUntold(block) && cruise->IsBlockOver(number)) return &block;
        }
        return nullptr;
    }
    bool HasWork() const override {
        // Waits for all debts to be paid, since whether a sea counts as won depends on its rewards
        // being taken.
        return !cruise->FindOwedBlock() && cruise->FindOwedEventReward().empty() && (FindEnded() || cruise->IsTimeOver());
    }
    Task<> Show() override {
        while (WorldCruiseBlock* block = FindEnded()) {
            // Set before the window opens. FindEnded passes over this block from now on, which is
            // what lets the loop come to its end.
            block->SetFlag(WorldCruiseBlock::ShownEndWindow);
            const bool isWon = block->AreAllRewardsTaken();
            analytics.SendEvent("event_end", {{"id", block->ReportId()},
                                              {"type", "world_cruise"},
                                              {"amount", block->ReceivedFreeCount()},
                                              {"result", isWon ? "win" : "lose"}});
            if (isWon) co_await windows.ShowWindowCoroutine<WorldCruiseWinWindow>("lobby", block->Number(), block->HasTicket());
            else co_await windows.ShowWindowCoroutine<WorldCruiseLoseWindow>("lobby", block->Number(), block->HasTicket());
        }
        // Windows were awaited above, so the cruise may be gone by now, and the lines below need
        // an active one.
        if (!cruise->IsActive()) co_return;
        // Three ways on: a cruise whose time is over is finished; on deck, the main window opens
        // if the last sea shown is not the active one; outside, the player is led aboard if he has
        // not seen this sea.
        if (cruise->IsTimeOver()) cruise->NotifyCanFinishEvent();
        else if (deck && seen.GetLastShownBlockNumber(cruise->EventId()) != cruise->ActiveBlockNumber())
            co_await windows.ShowWindowCoroutine<WorldCruiseMainWindow>("world_cruise");                    // on which the ship sails on
        else if (!deck && !cruise->ActiveBlock().Flag(WorldCruiseBlock::BlockShown)) co_await GoAboard();   // to see where it is now
    }
    AnalyticsController& analytics = Inject();
    WorldCruisePersistentDataProvider& seen = Inject();
    SceneSingleton<WorldCruiseLobbyWindow> deck;
};

/// On the ship: explains it, and lets it sail on with what the player has won.
class WorldCruiseLobbyActivity : public CruiseActivity {
    // The deck is tested first, as there is nothing to ask for news when the player is not on the
    // ship.
    bool HasWork() const override { return deck && (deck->HasNews() || starting.IsDue() || firstProgress.IsDue()); }
    Task<> Show() override {
        // The first lesson takes the whole turn. News about the ship waits until the step is
        // wanted again.
        if (starting.IsDue()) co_return co_await starting.Play(deck.Get());
        if (deck->HasNews()) co_await deck->PlayMoveShipAnim();
        // The deck is tested again, because the player can have left it while the ship was moving.
        if (deck && firstProgress.IsDue()) co_await firstProgress.Play(deck.Get());
    }
    SceneSingleton<WorldCruiseLobbyWindow> deck;
    WorldCruiseStartingTutorial& starting = Inject();
    WorldCruiseFirstProgressTutorial& firstProgress = Inject();
};

class WorldCruiseExitToCoreActivity : public LeaveEventLobbyActivity {
    LiveEvent& Event() const override { return *cruise; }
    Lazy<WorldCruiseFacade> cruise = Inject();
};

// Hands over the address of Bind, so the steps are bound when the installer runs.
const Installer installer("WorldCruiseActivitiesInstaller",
                          &LobbySteps<WorldCruiseStartEventActivity, WorldCruiseShowCurrencyAnimationActivity,
                                      WorldCruiseEndBlockWindowsActivity, WorldCruiseLobbyActivity, WorldCruiseExitToCoreActivity>::Bind);

}

}
