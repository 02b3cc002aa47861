/*
 * Runs the automated player from switching on to the final report. SetActive hooks up the events
 * and starts Play, which calls Step once a frame; Step hands control to the lesson, the level
 * handler or the menu handler. Events arrive beside that loop: the end of a level updates the
 * counters in Params, writes the journal and may ask for boosters or an upgrade. Begin changes the
 * ads' behaviour once the game's state is loaded, and Finish turns it back.
 */
#include "debug/bot/AutoBot.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/events/LevelEvents.h"
#include "core/events/SettingsEvents.h"
#include "core/events/WalletEvents.h"
#include "core/time/PauseController.h"
#include "core/utils/ApplicationDisabler.h"
#include "debug/DebugScreenVisibilityController.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "engine/time/Clock.h"
#include "engine/ui/Pointer.h"
#include "level/goals/ObjectivesController.h"
#include "level/goals/OrderStats.h"
#include "level/session/LevelStats.h"
#include "level/upgrades/UpgradesController.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorScreen.h"
#include "shop/ads/AdsController.h"
#include "shop/interstitial/InterstitialAdsController.h"
#include "state/GameState.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

static const Installer autoBotInstaller("AutoBot", [](Container& c) { c.Single<AutoBot>().As<IAutoPlayer>(); });

static constexpr double lessonInterval = 0.5;   // real seconds

void AutoBot::SetActive(bool active) {
    // Setting the same state twice does nothing; otherwise the listeners would be added again or a
    // second report written.
    if (std::exchange(isActive, active) == active) return;
    if (!active) return Finish();
    startedAt = Clock::RealNow();
    Params.BeginAnew();
    lastUpgrades.clear();
    // Quitting thus goes through Finish, which saves the journal.
    Listen<&AutoBot::Leave>(application->OnQuit);
    Listen<&AutoBot::OnLevelEnd>();
    Listen<&AutoBot::OnCoins>();
    Listen<&AutoBot::OnCurrency>();
    EventManager::Fire(AutoBot_BotEnabledEvent{this});
    playing = Play();
}

/// What he owns is known.
void AutoBot::Begin() {
    // Set before the ads are touched, so Finish restores them even if a later line here fails.
    hasBegun = true;
    ads->ShowAdvertisementMode(ShowAdMode::SkipAdCheat);
    interstitials->Activate = false;
    Journal.Send("AutoBotEnabled", Format("JournalUpgradesMode: {0}\n{1}\nLooseStreakForBooster: {2}", Params.JournalUpgradesMode,
                                          Params.SessionsSchedule.ToText(), Params.LossesForBooster));
}

void AutoBot::Finish() {
    playing.Stop();
    LevelHandler.DestroyHints();
    Ignore<&AutoBot::Leave>(application->OnQuit);
    Ignore<&AutoBot::OnLevelEnd>();
    Ignore<&AutoBot::OnCoins>();
    Ignore<&AutoBot::OnCurrency>();
    // Skipped hours are added to the real time played: 2 skipped and half an hour at play are
    // reported as 2.5 hours spent, 2 of them waited.
    const TimeSpan waited = TimeSpan::FromHours(Params.SkippedHours), played = TimeSpan::FromSeconds(Clock::RealNow() - startedAt);
    // If he was switched off before Begin ran, the ads were never changed and there is no session
    // to report. The exchange also readies the flag for the next start.
    if (std::exchange(hasBegun, false)) {
        ads->ShowAdvertisementMode(ShowAdMode::Default);
        interstitials->Activate = true;
        Journal.Send("BotFinishWork",
                     Format("Spent time: {0}\nWaited time: {1}\nMatchCount: {2}\nWinCount: {3}\nLoseCount: {4}\nJournalUpgradesMode: {5}\n"
                            "Session emulation: {6}",
                            (played + waited).ToText(), waited.ToText(), Params.WinCount + Params.LoseCount, Params.WinCount,
                            Params.LoseCount, Params.JournalUpgradesMode, Params.SessionEmulationEnabled ? "True" : "False"));
    }
    Journal.Save();
    // A scale of 0 holds the game's clock still; it is left alone, as setting 1 would start the
    // clock again.
    if (Clock::Scale() != 0) Clock::SetScale(1);
    EventManager::Fire(AutoBot_BotDisabledEvent{this});
}

Task<> AutoBot::Play() {
    for (;; co_await NextFrame()) Log::Guarded([this] { Step(); });
}

void AutoBot::Step() {
    // While the testers' pages are open he touches nothing, or his taps would land among the
    // tester's own.
    if (CheaterInfoProvider::IsPossibleInBuild() && testersPages && testersPages->IsScreenEnabled()) return;
    // Asked anew in each step until the controllers have loaded, since he may be switched on
    // earlier than that.
    if (!hasBegun && game->ControllersPostLoaded()) Begin();
    const Ref<TutorScreen> teacher = lesson.Get();   // once a frame: to find one that is hidden takes time
    const bool isExplained = teacher && teacher->IsShown(), isTaught = ScreenLock::IsAny() || isExplained;
    const bool isPlaying = !isTaught && level && level->IsPlaying() && !pause->IsPaused() && !windows->CurrentWindow();
    // Fires on each change from not playing to playing, so also after a pause, a window or a
    // lesson within the same level.
    if (isPlaying && !wasPlaying) LevelHandler.Reset();
    wasPlaying = isPlaying;
    // A lesson goes before the level, and both before the menu. The menu's branch returns early,
    // so the time scale is not set there.
    if (isTaught) FollowLesson();
    else if (isPlaying) LevelHandler.Update();
    else return menuHandler.Update();
    KeepPace(isExplained);
}

void AutoBot::KeepPace(bool isExplained) {
    // While a lesson is shown the scale stays as it is, unless the game is paused. A screen lock
    // without a shown lesson does not hold the pace back.
    if (Clock::Scale() != 0 && (!isExplained || pause->IsPaused())) Clock::SetScale(Params.TargetTimeScale());
}

/// Taps where the finger points, else anywhere.
void AutoBot::FollowLesson() {
    if (Clock::RealNow() < nextLessonStep || !lesson->IsShown()) return;
    // Counted in real seconds, so a faster game does not make him tap more often than twice a
    // second.
    nextLessonStep = Clock::RealNow() + lessonInterval;
    if (!TapByName(scenes->Stage(), "hole")) TapNode(scenes->Stage(), *lesson->node);
}

/// Those whose tier has changed since the last level are marked.
std::string AutoBot::Upgrades() {
    std::string all;
    ProgressStrategy::Upgrades* saved = shop->SavedUpgrades();
    if (!saved) return all;
    for (auto [id, upgrade] : *saved) {
        const auto last = lastUpgrades.find(id);
        // A tier that went from 1 to 2 gives a line such as "!id:2". An upgrade not met since he
        // was switched on has nothing to compare with and stays unmarked. As the loop also stores
        // the new tiers, a second call would lose the marks.
        all += Format("{0}{1}:{2}\n", last != lastUpgrades.end() && last->second != upgrade.tier ? "!" : "", id, upgrade.tier);
        lastUpgrades[id] = upgrade.tier;
    }
    return all;
}

void AutoBot::OnLevelEnd(const Level_End& e) {
    LevelHandler.DestroyHints();
    // Comes first, because the try number and the requests for help below read the streak as it
    // stands after this level.
    e.Win ? Params.AddWin() : Params.AddLose();
    BotEvent event = Journal.Create(e.Win ? "LevelWin" : "LevelLose");
    event.SetParameter(CustomParameter::Details, Format("TryNum: {0}", Params.LoseStreak + 1));
    const OrderReward& score = objectives->ScoreObjective.Score();
    auto set = [&event](CustomParameter parameter, auto value) { event.SetParameter(parameter, Format("{0}", value)); };
    set(CustomParameter::CoinsEarned, score[ObjectiveType::Gold]);
    set(CustomParameter::LikesEarned, score[ObjectiveType::Likes]);
    set(CustomParameter::SmilesEarned, score[ObjectiveType::Smile]);
    set(CustomParameter::CorrectCheckIn, score[ObjectiveType::MatchKey]);
    set(CustomParameter::GreenOrders, orders->GetCompletedOrdersCount(Order_Speed::FAST));
    set(CustomParameter::OrangeOrders, orders->GetCompletedOrdersCount(Order_Speed::MEDIUM));
    set(CustomParameter::RedOrders, orders->GetCompletedOrdersCount(Order_Speed::SLOW));
    set(CustomParameter::TimeLeft, objectives->TimeObjective.TimeLeft());
    if (stats) set(CustomParameter::LeavedGuests, stats->LeavedGuests());
    if (stats && !e.Win) set(CustomParameter::LoseReason, stats->GetLoseReasonString());
    set(CustomParameter::JournalUpgrades, Upgrades());
    // Runs before the level's event is sent, so the entries about help are sent ahead of it.
    RequestHelp();
    Journal.Send(std::move(event));
    // Must stay last: switching off saves the journal, and this level's event has to be in it by
    // then.
    if (AutoFinishLevel && progress->CurrentProgress().CurrentLevelId().level == *AutoFinishLevel) SetActive(false);
}

/// After so many lost levels he gets what a tester allows him.
void AutoBot::RequestHelp() {
    RequestBoosters();
    // A streak equal to the limit is enough: with 5, a streak of 4 returns here and 5 asks for the
    // upgrade. With session emulation on, the upgrade is not forced, but boosters have been
    // requested already.
    if (Params.LoseStreak < Params.LossesForForcedUpgrade || Params.SessionEmulationEnabled) return;
    Params.RequiredMenuAction.DoUpgradeAtAnyCost = true;
    Journal.Send("DoUpgradeAtAnyCost command", Format("Lose streak {0} > {1}", Params.LoseStreak, Params.LossesForForcedUpgrade));
}

void AutoBot::RequestBoosters() {
    if (Params.LoseStreak < Params.LossesForBooster) return;
    // Replaces the earlier request with the whole set allowed now.
    Params.RequiredMenuAction.UseBoosters = Params.UsedBoosters;
    for (BoosterName booster : Params.UsedBoosters)
        Journal.Send(Format("Use{0}BoosterCommand", booster), Format("Lose streak {0}", Params.LoseStreak));
}

void AutoBot::UseBooster(BoosterName booster, bool use) {
    const bool hasChanged = use ? Params.UsedBoosters.insert(booster).second : Params.UsedBoosters.erase(booster) > 0;
    // Asks at once, so a booster allowed in the middle of a losing streak need not wait for the
    // next lost level. If the set did not change, nothing is requested or journalled again.
    if (hasChanged && hasBegun) RequestBoosters();
}

void AutoBot::OnCoins(const Coins_CountChange& e) { Journal.Send("GoldCountChange", Format("{0}. Diff: {1}", e.Reason, e.Diff)); }

void AutoBot::OnCurrency(const Currency_CountChange& e) {
    // Crystals get their plural by hand and are journalled as "CrystalsCountChange"; other
    // currencies use their own text.
    const std::string name = e.CurrencyName == CurrencyName::Crystal ? "Crystals" : std::string(ToText(e.CurrencyName));
    Journal.Send(name + "CountChange", Format("{0}. Diff: {1}", e.Source, e.Diff));
}

}
