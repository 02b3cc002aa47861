#pragma once
#include "debug/bot/LevelAutoBot.h"
#include "debug/bot/MenuAutoBot.h"
#include "engine/task/Task.h"
#include "engine/ui/Pointer.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorScreen.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/lobby/ILevelSession.h"

namespace velmora {

/// Plays levels as somebody who knows how: looks again and again at what the guests want, and taps it.
class Player : public Object {
public:
    float reaction = 0.2f;   // seconds between his taps
    /// Loses a level by looking on after its lesson, and tries again.
    Task<> LoseAndWin() {
        do GoOn(), co_await RealSeconds(0.2f);
        while (!level || !level->IsPlaying());
        do FollowTheHand(), co_await RealSeconds(0.2f);
        while (level->IsPlaying());
        co_await Play(1);
    }
    /// Lets the guests wait, and buys no second chance.
    Task<> LookOn() {
        for (;; co_await RealSeconds(1))
            if (level && level->IsPlaying()) TapByName(scenes->Stage(), "HideButton");
    }
    /// So many levels, or as long as there is time.
    Task<> Play(int levels) {
        for (bool wasPlaying = false;; co_await RealSeconds(reaction)) {
            const bool isPlaying = level && level->IsPlaying();
            if (!wasPlaying && isPlaying) --levels;
            wasPlaying = isPlaying;
            if (isPlaying) TapSomething();
            else if (levels > 0) GoOn();
        }
    }

private:
    /// To the next level, without buying anything. When the map is open he stays in his hotel.
    void GoOn() {
        if (FollowTheHand() || TapByName(scenes->Stage(), "tutor")) return;
        const LocationInfoRef hotel = progress->IsReady() ? progress->CurrentProgress().CurrentLocation() : nullptr;
        if (hotel && TapByName(scenes->Stage(), hotel->Name)) return;
        params.JournalUpgradesMode = JournalUpgradesMode::Hardcore;
        journal.SetEnabled(false);
        menus.Update();
    }
    bool FollowTheHand() {
        if (TapByName(scenes->Stage(), "hole")) return true;
        const bool onlySpeaks = ScreenLock::IsAny() && tutor && tutor->IsShown();
        if (onlySpeaks) tutor->Click();
        return onlySpeaks;
    }
    void TapSomething() {
        if (FollowTheHand() || TapByName(scenes->Stage(), "HideButton") || TapByName(scenes->Stage(), "getBtn")) return;
        bot.TapSomething();
    }

    SharedParams params;
    BotJournal journal;
    MenuAutoBot menus{params, journal};
    LevelAutoBot bot;
    SceneSingleton<ILevelSession> level;
    SceneSingleton<TutorScreen> tutor;
    Lazy<Scenes> scenes;
    Lazy<ProgressControllerFacade> progress;
};

}
