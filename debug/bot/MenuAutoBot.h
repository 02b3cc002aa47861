/*
 * Declares the bot for everything outside a level. The class chooses each step itself, while the
 * attic, home, island and doors bots see to their own windows and trips when it asks them. Wishes
 * and session counts are kept in params, which it only refers to, as it does to the journal; both
 * must outlive it. Its own members remember how far he is in a matter of several steps.
 */
#pragma once
#include "core/SceneSingleton.h"
#include "debug/bot/AtticAutoBot.h"
#include "debug/bot/BotJournal.h"
#include "debug/bot/DoorsAutoBot.h"
#include "debug/bot/HomeAutoBot.h"
#include "debug/bot/IslandAutoBot.h"
#include "debug/bot/SharedParams.h"
#include "engine/ui/Pointer.h"
#include "level/upgrades/UpgradeShop.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class BoostersController;
class EventLobby;
class GameState;
class HotelAccessFacade;
class ISceneLoader;
class LivesController;
class MainMenuController;
class UnionController;
class UpgradesController;
class WinStreakController;
struct RaceTournamentQuestController;
class RegataTournamentQuestController;

/// Answers every window, buys upgrades in the journal, and finds the way from anywhere into the next level.
class MenuAutoBot : public Object {
public:
    MenuAutoBot(SharedParams& params, BotJournal& journal)
        : params(params), journal(journal), attic(journal), home(journal, attic), island(journal), doors(journal) {}
    void Update();

private:
    // One step of each, twice a second.
    void Answer(WindowController& window);
    // Like WatchFilm and HurryDelivery, true only when something was pressed, so that the caller
    // can go on to its next choice.
    bool TakePresent(std::string_view window);
    void AnswerPlayWindow();
    bool WatchFilm(std::string_view window);
    void TypeAndTap(WindowController& window, std::string_view text, std::string_view button);
    void AnswerConfirmConflict(WindowController& window);
    bool BuyWithGivenCrystals(const CashData& price, std::string_view button, const std::string& source);
    bool BuyTickets();
    void GetHelpAndLeave(WindowController& window);
    void AnswerJournal(WindowController& window);
    void GoOn();

    // The id of a shop item, or empty when he wants none: test that before looking the item up.
    std::string WantedUpgrade();
    std::string UpgradeToHurry();   // empty: none, or no film does
    bool HurryDelivery();
    bool FindInList(WindowController& window, const std::string& item);
    bool CanPay(const UpgradeShop::Item& item);
    bool Buy(const UpgradeShop::Item& item);
    void DeliverJournalItems();
    bool OpenJournal();
    bool WantsToGoOut();
    bool GoOut();
    bool FindUnion();
    bool TakeTask();
    void EndSession();
    // Searches from the stage, not only in the window that is being answered.
    bool Tap(std::string_view button) { return TapByName(scenes->Stage(), button); }
    void Wait(double seconds);

    SharedParams& params;
    BotJournal& journal;
    // Must stay above home, which is built with it: members are built in the order of their
    // declaration.
    AtticAutoBot attic;
    HomeAutoBot home;
    IslandAutoBot island;
    DoorsAutoBot doors;
    // No step is taken before this moment. Wait replaces it and doesn't add to it.
    double nextTime = 0;   // real
    // Views, not copies: the names must last until the next comparison.
    std::string_view unanswered, giving;
    int taken = 0;               // presents, in the window that gives some
    std::string chosenUpgrade;   // whose card he has opened
    bool seeksUnion = false, hasSoughtUnion = false;

    // May be empty or inactive, so GoOn tests it before the steps that need it.
    SceneSingleton<MainMenuController> lobby;
    Lazy<EventLobby> eventLobby = Inject();
    Lazy<HotelAccessFacade> access = Inject();
    Lazy<Scenes> scenes = Inject();
    Lazy<ISceneLoader> loader = Inject();
    Lazy<WindowManager> windows = Inject();
    Lazy<BoostersController> boosters = Inject();
    Lazy<GameState> game = Inject();
    Lazy<LivesController> lives = Inject();
    Lazy<WalletController> wallet = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<UpgradeShop> shop = Inject();
    Lazy<UpgradesController> upgrades = Inject();
    Lazy<WinStreakController> streak = Inject();
    Lazy<UnionController> unions = Inject();
    Lazy<RaceTournamentQuestController> race = Inject();
    Lazy<RegataTournamentQuestController> regatta = Inject();
};

}
