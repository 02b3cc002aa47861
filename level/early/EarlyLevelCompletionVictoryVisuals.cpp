/*
 * Plays the celebration at the end of a level: guests cheer, rockets fly, the hostess speaks, and
 * then the window with the bonus coins is announced. Play sets the pace and owns the cheering and
 * the rockets as tasks of its own, which its cleanup stops. PlaySkippable lets a tap race against
 * Announce, except while the tutorial has not been shown yet. Announce waits for the score widget,
 * then for the tutorial, then shows the window.
 */
#include "level/early/EarlyLevelCompletionVictoryVisuals.h"
#include "core/events/LevelEvents.h"
#include "engine/AtEnd.h"
#include "engine/animator/Animator.h"
#include "engine/task/TaskGroup.h"
#include "engine/ui/Pointer.h"
#include "level/boosters/RocketBooster.h"
#include "level/early/EarlyLevelCompletionTutorialController.h"
#include "level/early/EarlyLevelCompletionWindow.h"
#include "level/hud/BarkController.h"
#include "level/hud/GameUICleaner.h"
#include "level/hud/ScoreObjWidget.h"
#include "level/people/Guest.h"
#include "level/people/PersonWalker.h"
#include "level/people/Servant.h"
#include "level/session/HotelGuestsFacade.h"
#include "level/stations/Suite.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

// Seconds; the first ones and the last of the game's time
static constexpr double GuestHappyDelay = 0.3, BeforeSkipAnimationDelay = 1.5, WindowShowDelay = 0.2;
static constexpr double LastPaymentDelay = 0.5;   // what the last guest paid flies past her
static constexpr double GuestHappyRepeatInterval = 2, FireworksDelay = 0.2, ObjectiveCompletionAnimTimeout = 7;
static constexpr float HostessTooltipDuration = 7;

static Ref<BarkBubble> LetHostessSpeak() {
    SceneSingleton<BarkController> barks;
    const Ref<Servant> hostess = Servant::GetServant(ServantRole::Hostess);
    // Without a hostess or a place for her bubble the celebration goes on silently; the caller
    // must expect an empty result.
    if (!barks || !hostess || !hostess->bubblePin) return {};
    return barks->Play(hostess->bubblePin, {.term = "Windows/Ftue/FastLevelEnd/Tooltip", .seconds = HostessTooltipDuration});
}

/// Who is in his room celebrates at the open door.
void EarlyLevelCompletionVictoryVisuals::RevealGuestsInSuites() {
    // Walks over a copy, so the loop holds even if the list of enabled guests changes meanwhile.
    for (Guest* guest : std::vector(Guest::EnabledGuests()))
        if (guest->Suite()) guest->Suite()->SetDoorOpen(true);
}

Task<> EarlyLevelCompletionVictoryVisuals::CheerAgainAndAgain() {
    // The wait stands in the step of the loop, so the first cheer comes at once and the next ones
    // every 2 real seconds. It never ends by itself: Play has to stop it.
    for (;; co_await RealSeconds(GuestHappyRepeatInterval))
        for (Guest* guest : std::vector(Guest::EnabledGuests())) {
            // A guest on the lift is left out of this round only and is asked again in the next.
            if (const Ref<PersonWalker> walker = guest->Walker(); walker && walker->IsOnLift()) continue;
            if (const Ref<Animator> face = guest->Animator()) face->SetBool("SuppressEmote", false);   // now all are pleased
            guest->PlayEmote(Emote::Happy);
        }
}

Task<> EarlyLevelCompletionVictoryVisuals::FireRockets() {
    co_await RealSeconds(FireworksDelay);
    RocketBooster::PlayVisualOnlyForAll();
}

EarlyLevelCompletionVictoryVisuals::EarlyLevelCompletionVictoryVisuals() {
    Listen<Level_Reset, &EarlyLevelCompletionVictoryVisuals::Stop>();
}

Task<> EarlyLevelCompletionVictoryVisuals::PlayLevelEndAnimations(int bonusCoins) {
    playing = Play(bonusCoins);
    co_await Until([this] { return playing.IsDone(); });
}

/// However it ends, nothing of it stays behind.
Task<> EarlyLevelCompletionVictoryVisuals::Play(int bonusCoins) {
    GameUICleaner::HideAll();
    Ref<BarkBubble> speech;
    RevealGuestsInSuites();
    HotelGuestsFacade::FreezeServants();
    co_await Seconds(GuestHappyDelay);
    Task<> cheering = CheerAgainAndAgain(), rockets = FireRockets();
    // It refers to the locals above, so it must be declared after them: it is then destroyed
    // first, while they still exist.
    AtEnd clean([this, &speech, &cheering, &rockets] {
        cheering.Stop();
        rockets.Stop();
        if (speech) speech->Hide();
        windows.TryForceHideWindow<EarlyLevelCompletionWindow>();
    });
    co_await Seconds(LastPaymentDelay);
    speech = LetHostessSpeak();
    // The rest of the delay: 0.5 seconds have passed before the hostess speaks, 1.0 follows, and
    // so the skippable part begins 1.5 seconds after the cheering.
    co_await Seconds(BeforeSkipAnimationDelay - LastPaymentDelay);
    co_await PlaySkippable(bonusCoins);
}

Task<> EarlyLevelCompletionVictoryVisuals::WaitForTap() {
    Pointer& pointer = Inject();
    // Cleared for each wait, or a tap from an earlier one would end it at once.
    wasTapped = false;
    Listen<&EarlyLevelCompletionVictoryVisuals::OnTap>(pointer.OnDown);
    // Stops listening also when the announcement wins and this task is stopped.
    AtEnd deaf([this, &pointer] { Ignore<&EarlyLevelCompletionVictoryVisuals::OnTap>(pointer.OnDown); });
    co_await Until([this] { return wasTapped; });
}

/// A tap ends it, but not the first time, when it is explained.
Task<> EarlyLevelCompletionVictoryVisuals::PlaySkippable(int bonusCoins) {
    if (!tutorial.IsTutorialShown()) {
        co_await Announce(bonusCoins);
        co_return;
    }
    // Both run side by side and the first to finish ends the other. If a tap comes while the
    // window is open, the cleanup in Play hides it.
    Task<> announcement = Announce(bonusCoins), tap = WaitForTap();
    AtEnd stop([&] { announcement.Stop(), tap.Stop(); });
    co_await AnyOf({announcement, tap});
}

Task<> EarlyLevelCompletionVictoryVisuals::Announce(int bonusCoins) {
    SceneSingleton<ScoreObjWidget> score;
    if (score && !score->IsGoalMetShown()) {
        // The end is worked out once, when the condition is made: 7 real seconds from now. A
        // widget that vanishes ends the wait too, so a missing animation can't hold up the window
        // for good.
        co_await Until([score, end = Clock::RealNow() + ObjectiveCompletionAnimTimeout] {
            return !score || score->IsGoalMetShown() || Clock::RealNow() > end;
        });
        co_await Seconds(WindowShowDelay);
    }
    // Has to come before the window, as its step points at the score widget in the hotel. It
    // returns at once when the tutorial was shown before.
    co_await tutorial.TryPlayBeforeWinWindow();
    co_await windows.ShowWindowCoroutine<EarlyLevelCompletionWindow>("level", bonusCoins);
}

}
