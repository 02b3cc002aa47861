/*
 * Counts a bonus up from "+0" to its full amount and then closes the window by itself. Setup has
 * to come before the window is shown, because HandleWindowShown reads the stored coins. Showing
 * starts the count and the timer, and OnDisable ends both.
 */
#include "level/early/EarlyLevelCompletionWindow.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowSample.h"

namespace velmora {

static constexpr float countTime = 1;
static constexpr double WindowShowDuration = 3;

static const WindowClass<EarlyLevelCompletionWindow> early;
static const WindowSample<EarlyLevelCompletionWindow> sample("early", 174);

void EarlyLevelCompletionWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(extraCoinsText));
}

void EarlyLevelCompletionWindow::Setup(int bonusCoins) {
    coins = bonusCoins;
    extraCoinsText->SetText("+0");
}

void EarlyLevelCompletionWindow::HandleWindowShown() {
    Sound::Play(AudioEvent::WinStarCounter);
    // The label is captured and tested at each step, so the callback does not reach through the
    // window.
    counting.Replace(Tween::Value(0, float(coins), countTime, [label = extraCoinsText](float value) {
                         if (label) label->SetText(Format("+{0}", int(value)));
                     }).For(this));
    counting.OnComplete([label = extraCoinsText] {
        if (label) Tween::Punch(label->node, 0.3f, 0.5f).Play();
    });
    autoHide = AutoHide();
}

Task<> EarlyLevelCompletionWindow::AutoHide() {
    co_await Seconds(WindowShowDuration);
    // During the wait something else may have hidden the window.
    if (IsShown()) Hide();
}

void EarlyLevelCompletionWindow::OnDisable() {
    autoHide.Stop();
    counting.Kill();
}

}
