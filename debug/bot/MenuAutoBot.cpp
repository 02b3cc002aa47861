/*
 * Finds the way through everything between two levels by pressing buttons that it looks up by
 * name. Update lets one step through after each pause: with a window open Answer deals with it,
 * without one GoOn looks for the way on. The next step looks at the screen anew, so a matter that
 * takes several steps is carried in chosenUpgrade, seeksUnion and the wishes in
 * params.RequiredMenuAction. A tap reports whether it worked, and a failed one lets the next
 * choice have its turn.
 */
#include "debug/bot/MenuAutoBot.h"
#include "core/ISceneLoader.h"
#include "engine/Log.h"
#include "engine/time/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollList.h"
#include "hotels/access/HotelAccessFacade.h"
#include "level/streak/WinStreakController.h"
#include "level/upgrades/JournalSummoner.h"
#include "level/upgrades/JournalWindow.h"
#include "level/upgrades/UpgradesController.h"
#include "people/unions/UnionController.h"
#include "state/GameState.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"
#include "tournaments/tasks/TournamentQuestController.h"
#include "ui/lobby/EventLobby.h"
#include "ui/lobby/IOwnLives.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/place/FurnishedPlaceView.h"
#include <array>

namespace velmora {

// These are named for Is<>() alone. JournalWindow is included, as its page is asked for after a
// dynamic_cast.
class AdditionalWindow;
class ConfirmConflictWindow;
class DizerUzuzaMainWindow;
class EnterUserNameWindow;
class PlayWindow;
class UnionsMainWindow;
class WinStreakProlongWindow;

// afterChoice is shorter than the usual interval and replaces it, so that a choice goes on sooner
// than an ordinary step.
static constexpr double updateInterval = 0.5, afterPress = 1, afterChoice = 0.4;   // real seconds
static constexpr int immortalSeconds = 60 * 60;

/// Where a window's own way out isn't the right answer: the first of these buttons that can be pressed.
struct WindowAnswer {
    std::string_view window;
    // In order of preference. Shorter rows leave the rest empty, and Answer skips those.
    std::array<std::string_view, 3> buttons;
};
// Once the films are out of the way, a window with a row here gets nothing but these buttons: when
// none can be pressed, Answer still stops, and the next step tries again. Its presents and its
// HideButton are not looked at.
static constexpr WindowAnswer answers[] = {
    {"BonusesWindowController", {"gainRewardButton"}},
    {"BundleNetworkErrorWindow", {"reloadButton"}},
    {"ConflictWindow", {"keepOurs"}},   // nothing is lost: the other device still has its own
    {"CriticalRecommendationJournalInfoWindow", {"acceptButton"}},
    {"DailyRewardMainWindow", {"rewardButton", "HideButton"}},
    {"ExpeditionMapChangeEventWindow", {"goOnButton"}},
    {"HotelQuestEventWindow", {"declineBtn", "CloseButton"}},
    {"LevelExitWindow", {"stayButton"}},
    {"LocSwitchWindow", {"getBtn"}},
    {"PetTutorialDialogWindow", {"secondButton"}},
    {"OfferRejectWindow", {"yesBtn"}},
    {"OfferwallRewardWindow", {"gainButton"}},
    {"OldTelevisorWindow", {"getRewardBtn", "CloseButton"}},
    {"PauseWindow", {"continueButton"}},
    {"ProfileRedactorWindow", {"saveProfileWindowButton"}},
    {"PurchaseSuccessPresentWindow", {"getBtn"}},
    {"QuitGameWindow", {"returnButton"}},
    {"RaceTournamentMainWindow", {"startButton", "firstTask", "HideButton"}},
    {"RegataMainWindow", {"startButton", "firstTask", "HideButton"}},
    {"SuperHardLevelDeclineWindow", {"stayButton", "okButton"}},
    {"WinStreakCakeApplyRewardWindow", {"takeButton"}},
    {"LunaParkAnnouncementWindow", {"startButton"}},
    {"WinStreakCakeMainWindow", {"HideButton"}},
    {"TovanAnniversaryRewardWindow", {"gainRewardButton"}},
    {"WinWindow", {"continueButton"}},
};
/// Films that pay him.
struct WindowFilm {
    std::string_view window;
    std::string_view button, told;
};
// Looked up before the answers, as two of these windows have a row there too: otherwise the button
// that leaves would be pressed first.
static constexpr WindowFilm films[] = {
    {"OldTelevisorWindow", "adBtn", "TV advertisement"},
    {"TelevisorWindow", "showAdButton", "TV advertisement"},
    {"WinWindow", "showAdsButton", "Win window double cash"},
};
/// What else a window may give.
static constexpr std::string_view presents[] = {"takeButton",    "takeRewardButton",  "collectButton",
                                                "receiveButton", "claimRewardButton", "claimFreeButton"};
static constexpr int mostPresents = 20;   // of one window: some button may lead nowhere
/// These go by themselves.
static constexpr std::string_view passing[] = {"ConnectionWindow", "DummyAd", "LevelFailedWindow", "ObjectivesWindow"};

void MenuAutoBot::Wait(double seconds) { nextTime = Clock::RealNow() + seconds; }

void MenuAutoBot::Update() {
    if (Clock::RealNow() < nextTime) return;
    // Set before the step, so that whatever the step does can put its own pause in place of this
    // one.
    Wait(updateInterval);
    const Ref<WindowController> window = windows->CurrentWindow();
    if (!window) return GoOn();
    if (window->IsShown() && !window->IsUnread()) Answer(*window);
}

// The order counts: windows with rules of their own come first, then the other bots, then the
// tables, and at last the general ways out. Several branches end only if they could press
// something, and otherwise leave the window to those below.
void MenuAutoBot::Answer(WindowController& window) {
    // Another window came between, so he has to open the card anew before he buys.
    if (!window.Is<JournalWindow>()) chosenUpgrade.clear();
    if (window.Is<PlayWindow>()) return AnswerPlayWindow();
    if (window.Is<EnterUserNameWindow>()) return TypeAndTap(window, "BotName", "saveButton");
    if (window.Is<ConfirmConflictWindow>()) return AnswerConfirmConflict(window);
    if (window.Is<WinStreakProlongWindow>() && BuyWithGivenCrystals(streak->Price(), "OkButton", "winstreak_renew")) return;
    if (window.Is<AdditionalWindow>()) return BuyTickets() ? void() : GetHelpAndLeave(window);
    if (window.Is<DizerUzuzaMainWindow>() && attic.Move()) return;
    if (attic.BuyAtMarket(window)) return Wait(afterPress);
    if (auto* journalWindow = dynamic_cast<JournalWindow*>(&window))
        return journalWindow->ActivePageType() == JournalWindowPageType::BoostersShop ? GetHelpAndLeave(window) : AnswerJournal(window);
    if (home.Answer(window) || island.Answer(window) || doors.Answer(window)) return Wait(afterChoice);
    // The wish is used up at the first sight of this window, whether or not he can join. If he
    // can't, it is treated below like any other.
    if (window.Is<UnionsMainWindow>() && std::exchange(seeksUnion, false) && Tap("joinButton")) return;
    const std::string_view kind = window.Kind().Name();
    if (std::ranges::count(passing, kind) || WatchFilm(kind)) return;
    if (const auto* answer = std::ranges::find(answers, kind, &WindowAnswer::window); answer != std::end(answers)) {
        // any_of stops at the first tap that works. For RaceTournamentMainWindow that is
        // startButton, else firstTask, else HideButton.
        std::ranges::any_of(answer->buttons, [this](std::string_view button) { return !button.empty() && Tap(button); });
        return;
    }
    if (TakePresent(kind) || (window.HideButton && TapButton(scenes->Stage(), *window.HideButton))) return;
    // Reached when the window has no button to close it, or when that can't be pressed now.
    if (const std::function<void()> back = window.CreateCommand()) return back();
    // One warning for a kind, not one at every step, until another unanswered kind comes between.
    if (!window.HideButton && std::exchange(unanswered, kind) != kind) Log::Warning("WindowHandler doesn't implemented for type {0}", kind);
}

// Only taps that worked are counted, and the count starts anew when a different kind of window
// asks. After 20 the result is false, and Answer goes on to close the window. Where ++taken is
// reached it gives at least 1, so it doesn't change the result.
bool MenuAutoBot::TakePresent(std::string_view window) {
    if (std::exchange(giving, window) != window) taken = 0;
    return taken < mostPresents && std::ranges::any_of(presents, [this](std::string_view button) { return Tap(button); }) && ++taken;
}

bool MenuAutoBot::WatchFilm(std::string_view window) {
    const auto* film = std::ranges::find(films, window, &WindowFilm::window);
    // The tap comes last in the condition, so nothing is pressed for somebody who watches no
    // films.
    if (!params.WatchesAds || film == std::end(films) || !Tap(film->button)) return false;
    journal.Send("Advertisement", std::string(film->told));
    return true;
}

/// One that follows a level is closed when the lobby has something to buy.
void MenuAutoBot::AnswerPlayWindow() {
    const bool buysThings = params.JournalUpgradesMode != JournalUpgradesMode::Hardcore;
    // In the lobby itself a wanted upgrade doesn't close the window: with one that he can't pay,
    // GoOn would press play again, and he would open and close it for ever.
    const bool isAfterLevel = lobby && !lobby->IsActive();
    if (((isAfterLevel && !WantedUpgrade().empty()) || (buysThings && WantsToGoOut())) && Tap("CloseButton")) return;
    std::set<BoosterName>& wanted = params.RequiredMenuAction.UseBoosters;
    // Goes through a copy, since the loop erases from the set. With A and B wanted, the first step
    // taps A and returns; once A is active, the next step erases it and taps B. One that isn't
    // available, or whose button can't be pressed, is dropped, so it can't keep him from playing.
    for (BoosterName booster : std::set(wanted)) {
        if (!boosters->IsBoosterActive(booster) && boosters->IsBoosterAvailable(booster) && Tap(ToText(booster))) return;
        wanted.erase(booster);
    }
    if (!Tap("superHardPlayButton")) Tap("playButton");
}

// The field is emptied first, so that the new text doesn't join what stood there. Without a field
// nothing is pressed, and a later step tries again.
void MenuAutoBot::TypeAndTap(WindowController& window, std::string_view text, std::string_view button) {
    const Ref<InputField> field = window.node->Find<InputField>(false);
    if (!field) return;
    field->SetText("");
    field->Type(text);
    Tap(button);
}

/// It asks for the digits in its text.
void MenuAutoBot::AnswerConfirmConflict(WindowController& window) {
    // The window must have a node of this name. All digits are kept in their order: "Type 40 and
    // 7" gives "407".
    std::string code = window.node->FindNode("text")->box.text;
    std::erase_if(code, [](char c) { return c < '0' || c > '9'; });
    TypeAndTap(window, code, "confirmBtn");
}

/// He is given those that he lacks.
bool MenuAutoBot::BuyWithGivenCrystals(const CashData& price, std::string_view button, const std::string& source) {
    // At a price of 50 crystals and with 30 in the wallet he gets 20. With 60 the difference is
    // negative and nothing is given. A failed tap doesn't take the gift back.
    const int missing = price.GetCrystals() - wallet->Commons.CurrentCrystals();
    if (missing > 0) wallet->Payroll({{ItemIds::Crystals, missing}}, {"debug", source});
    return Tap(button);
}

/// For the levels of an event that has its own.
bool MenuAutoBot::BuyTickets() {
    const IOwnLives* tickets = IOwnLives::Here();
    // Crystals are given only where an event has lives of its own and they don't suffice for a
    // level. False sends the caller on to GetHelpAndLeave.
    if (!tickets || tickets->CanStartLevel() || !BuyWithGivenCrystals(tickets->Price(), "buyBtn", "not_enough_tickets")) return false;
    journal.Send("AddCrystals", "Haven't tickets to continue");
    return true;
}

/// Somebody without lives or boosters is sold some here. He is given them.
void MenuAutoBot::GetHelpAndLeave(WindowController& window) {
    // With sessions emulated, no lives means a film or the end of the session. Without, he gets an
    // hour of immortality and a life. After a film he returns at once and leaves the window to the
    // next step.
    if (lives->Lives() == 0 && params.SessionEmulationEnabled) {
        if (params.WatchesAds && Tap("adButton")) return journal.Send("AdvertisementViewed", "Lives restored");
        EndSession();
    }
    if (lives->Lives() == 0 && !params.SessionEmulationEnabled) {
        CashData immortality;
        immortality.SetBuff(BuffName::Immortality, immortalSeconds);
        wallet->Payroll(immortality, {"debug", "AdditionalWindow"});
        lives->AddLive();
        journal.Send("BecomeImmortalUsed", "Haven't lives to continue");
    }
    for (BoosterName booster : params.RequiredMenuAction.UseBoosters) {
        // Adds only what he has run out of and may use. The wish stays in the set, since
        // AnswerPlayWindow has yet to use it.
        if (boosters->GetBoosterCount(booster) > 0 || !boosters->IsBoosterAvailable(booster)) continue;
        boosters->AddFreeBooster(booster);
        journal.Send("booster added", std::string(ToText(booster)));
    }
    if (window.HideButton) TapButton(scenes->Stage(), *window.HideButton);
}

std::string MenuAutoBot::WantedUpgrade() {
    // In this mode he wants nothing until he has lost.
    if (params.JournalUpgradesMode == JournalUpgradesMode::Hardcore && params.LoseStreak == 0) return "";
    if (!params.FullUpgradeJournalEnabled) return shop->RecommendedUpgrade();
    // The first in the shop's order that can be bought next; one on its way is passed over. The
    // price doesn't count here: CanPay and Buy see to it.
    for (const UpgradeShop::Item& item : shop->Items())
        if (!item.Data().Hidden && !item.IsJournalLocked() && item.CanBuyNext() && !upgrades->IsOnItsWay(*shop->GetUpgradeData(item.Id())))
            return item.Id();
    return "";
}

std::string MenuAutoBot::UpgradeToHurry() {
    // Once HurryDelivery has missed the film button, JournalAdsUnavailable makes this empty, so
    // GoOn no longer opens the journal for a film.
    if (!params.SessionEmulationEnabled || !params.WatchesAds || params.JournalAdsUnavailable) return "";
    for (const UpgradeShop::Item& item : shop->Items())
        if (const UpgradeState* upgrade = shop->GetUpgradeData(item.Id()); upgrade && !upgrade->packed && upgrades->IsOnItsWay(*upgrade))
            return item.Id();
    return "";
}

/// With a film for each, as long as there are some.
bool MenuAutoBot::HurryDelivery() {
    const std::string coming = UpgradeToHurry();
    if (coming.empty()) return false;
    // Takes two steps: the first opens the card, the next presses the film button. chosenUpgrade
    // is kept, so another film for the same item needs no new tap on its card. If the card can't
    // be tapped, the button is tried at once.
    if (chosenUpgrade != coming && Tap(coming)) {
        chosenUpgrade = coming;
        Wait(afterChoice);
        return true;
    }
    params.JournalAdsUnavailable = !Tap("adButton");
    if (params.JournalAdsUnavailable) return false;
    journal.Send("Advertisement", "Delivery ads");
    Wait(afterPress);
    return true;
}

/// Scrolls until it is in sight, and taps it.
bool MenuAutoBot::FindInList(WindowController& window, const std::string& item) {
    const Ref<ScrollList> list = window.node->Find<ScrollList>(false);
    bool isFound = Tap(item);
    // Without a list the first tap alone decides. The loop ends at the place where the tap worked,
    // and doesn't scroll back.
    for (int i = 0; !isFound && list && i < list->Count(); ++i) list->ScrollTo(i), isFound = Tap(item);
    return isFound;
}

/// One after the other, until the first that he can't pay.
void MenuAutoBot::AnswerJournal(WindowController& window) {
    // An upgrade takes two steps: with A wanted, the first opens A's card and notes it, the second
    // clears the note and buys. The next tier of A then starts with its card again. If the card
    // isn't found or the purchase fails, he goes on to close the journal.
    if (HurryDelivery()) return;
    params.RequiredMenuAction.OpenJournal = false;
    const std::string wanted = WantedUpgrade();
    if (!wanted.empty() && chosenUpgrade != wanted && FindInList(window, wanted)) {
        chosenUpgrade = wanted;
        return Wait(afterChoice);
    }
    const bool isChosen = !wanted.empty() && chosenUpgrade == wanted;
    chosenUpgrade.clear();
    if (isChosen && Buy(*shop->GetItem(wanted))) return Wait(afterPress);
    if (wanted.empty() && home.BuyDecor(window)) return Wait(afterPress);
    const LocationInfoRef hotel = progress->CurrentProgress().CurrentLocation();
    if (hotel && access->PendingReward(hotel->Name)) return;   // he waits for the present that all upgrades have earned
    if (window.HideButton) TapButton(scenes->Stage(), *window.HideButton);
}

bool MenuAutoBot::CanPay(const UpgradeShop::Item& item) {
    const CashData& price = item.Price();
    // Both must suffice: 500 coins and 4 crystals don't pay for 100 coins and 5 crystals.
    return upgrades->Coins() >= price.GetCoins() && upgrades->Crystals() >= price.GetCrystals();
}

/// The one whose card is open.
bool MenuAutoBot::Buy(const UpgradeShop::Item& item) {
    const CashData& price = item.Price();
    const bool canPay = CanPay(item);
    // The exchange stands first, so one purchase uses up the wish even if he could pay. The whole
    // price is given then, not only what he lacks.
    const bool isGiven =
        std::exchange(params.RequiredMenuAction.DoUpgradeAtAnyCost, false) || (params.FullUpgradeJournalEnabled && !canPay);
    if (isGiven) wallet->Payroll(price, {"debug", "journal_upgrade"}, {.branch = progress->CurrentProgress().Id(), .currentHotel = true});
    if (!(isGiven || canPay)) return false;
    // Put together before the tap, since the purchase may move NextTier on.
    const std::string told = Format("Upgrade {0}. Tier: {1}", item.Id(), item.NextTier());
    if (!Tap("upgradeButton")) return false;
    journal.Send("UpgradeJournalItem", told);
    return true;
}

/// No window is open: he is on his way into the game, or in the lobby.
void MenuAutoBot::GoOn() {
    // Checks run from special places to the plain lobby, and each ends the step when it has acted
    // or must wait. The play button comes last, after union, task and trips.
    const bool buysThings = params.JournalUpgradesMode != JournalUpgradesMode::Hardcore;
    if (const SceneSingleton<FurnishedPlaceView> place; place && place->IsStaying())
        return buysThings ? home.Furnish(*place) : void(Tap("exitButton"));
    if (island.IsThere()) return island.Play();
    if (!lobby || !lobby->IsActive()) {
        if (Tap("okButton") || Tap("playButton")) Wait(afterPress);
        return;
    }
    if (windows->IsBusy() || loader->LoadingInProgress() || lobby->AnyActivityIsRunning()) return;
    // EndSession sets the wins back to 0, so the next step goes on with a new session.
    if (params.SessionEmulationEnabled && params.SessionWins >= params.SessionsSchedule.WinsPerSession) return EndSession();
    if (!params.SessionEmulationEnabled && !params.WaitsForDeliveries) DeliverJournalItems();
    if (upgrades->HasFinishedUpgrades()) {   // they are about to be unpacked, in the hotel only
        if (eventLobby->IsInside()) Tap("exitButton");
        return;
    }

    MenuActions& required = params.RequiredMenuAction;
    const std::string wanted = WantedUpgrade();
    // Without the look at the price, an upgrade that is too dear would open the journal in vain
    // again and again.
    if (!wanted.empty() && (params.FullUpgradeJournalEnabled || CanPay(*shop->GetItem(wanted)))) required.OpenJournal = true;
    // With nothing to buy, the wish for an upgrade at any cost can't be met. It is dropped, or the
    // next line would keep opening the journal.
    if (wanted.empty()) required.OpenJournal = buysThings && home.WantsDecor(), required.DoUpgradeAtAnyCost = false;
    if ((required.OpenJournal || required.DoUpgradeAtAnyCost || !UpgradeToHurry().empty()) && OpenJournal()) return Wait(afterPress);
    if (lives->Lives() == 0 && (Tap("takeLivesButton") || Tap("givenLife"))) return Wait(afterChoice);   // from his union
    if (FindUnion() || TakeTask() || (buysThings && GoOut()) || Tap("playButton")) Wait(afterPress);
}

// Must name the same places as GoOut, with the same count. AnswerPlayWindow closes its window on
// this answer, and if GoOut then went nowhere, play would open it again.
bool MenuAutoBot::WantsToGoOut() {
    const int levels = params.WinCount + params.LoseCount;
    return home.WantsToGo(levels) || island.WantsToGo(levels) || doors.WantsToGo(levels);
}

bool MenuAutoBot::GoOut() {
    const int levels = params.WinCount + params.LoseCount;
    return home.GoThere(levels) || island.GoThere(levels) || doors.GoThere(levels);
}

/// Some let him wait, so he asks only once.
bool MenuAutoBot::FindUnion() {
    if (hasSoughtUnion || !unions->IsFeatureUIAvailable() || unions->IsPlayerUnionMember()) return false;
    // Both flags take the result of the tap: if the button can't be pressed, neither is set, and
    // he tries again later.
    return seeksUnion = hasSoughtUnion = Tap("unionButton");
}

/// His car or his union's yacht waits for it.
bool MenuAutoBot::TakeTask() {
    const auto isWorthALook = [](TournamentQuestController& tasks) {
        // Worth it when he has no task yet and there is one to take.
        return !tasks.GetActiveQuest() && !tasks.GetAvailableQuestsConfigs().empty();
    };
    return (isWorthALook(*race) && Tap("raceButton")) || (isWorthALook(*regatta) && Tap("regattaButton"));
}

bool MenuAutoBot::OpenJournal() {
    // GoOn has made sure of the lobby before. Within an event a missing journal is no reason to
    // warn.
    const Ref<JournalSummoner> summoner = lobby->node->Find<JournalSummoner>(false);
    if (!summoner && !eventLobby->IsInside()) Log::Warning("MainMenuHandler: can't find journal button!");
    return summoner && TapButton(scenes->Stage(), *summoner->node->Find<Button>());
}

/// What he has bought comes at once.
void MenuAutoBot::DeliverJournalItems() {
    for (const UpgradeShop::Item& item : shop->Items())
        if (const UpgradeState* upgrade = shop->GetUpgradeData(item.Id()); upgrade && upgrades->IsOnItsWay(*upgrade))
            upgrades->PlusTimeById(item.Id(), float(upgrades->GetTimeLeft(*upgrade).TotalHours()) + 1);
}

/// He plays again some hours later.
void MenuAutoBot::EndSession() {
    const SessionsSchedule& schedule = params.SessionsSchedule;
    // Sessions count from 0. With 3 a day, number 2 is the last: SleepHours pass, and the next is
    // number 0.
    const bool isLastOfDay = params.SessionNum + 1 >= schedule.SessionsPerDay;
    const int hours = isLastOfDay ? schedule.SleepHours : schedule.HoursBetweenSessions;
    // Sent before the counts are set back, so that it tells of the session just ended.
    journal.Send("WaitNextSession", Format("WaitHours: {0}\nSessionNum: {1}\nSession wins: {2}\nSessionLosses: {3}", hours,
                                           params.SessionNum, params.SessionWins, params.SessionLosses));
    game->PlusTime(float(hours));
    params.SkippedHours += hours;
    params.SessionNum = isLastOfDay ? 0 : params.SessionNum + 1;
    params.SessionWins = params.SessionLosses = 0;
}

}
