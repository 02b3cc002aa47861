/*
 * Hangs up a ribbon with a button and lets it fall when the button is pressed. OnEnable lets the
 * button grow in, BeCut makes it pressable and waits, and Cut sets isCut, which ends that wait.
 * The owner has to run BeCut, since OnEnable leaves the button dead.
 */
#include "headquarters/house/HeadquartersWelcomeBannerView.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<HeadquartersWelcomeBannerView>;

static constexpr float fallTime = 1.1f;   // seconds

void HeadquartersWelcomeBannerView::Describe(Fields& f) { f(FIELDS(left, right, bow, sign, cutButton)); }

/// The button comes when the ribbon has been seen.
void HeadquartersWelcomeBannerView::OnEnable() {
    Listen<&HeadquartersWelcomeBannerView::Cut>(cutButton->OnClick);
    cutButton->SetInteractable(false);
    cutButton->node->scale = {};
    Sequence().Interval(1).Append(Tween::Scale(cutButton->node, 1, 0.35f).Ease(Ease::OutBack)).Play();
}

Task<> HeadquartersWelcomeBannerView::BeCut() {
    // As long as the interval in OnEnable, so the button takes taps from when it starts to grow.
    co_await RealSeconds(1);
    cutButton->SetInteractable(true);
    co_await Until([this] { return isCut; });
    // The longest tweens in Cut last fallTime, so the task ends when the pieces are down.
    co_await RealSeconds(fallTime);
}

void HeadquartersWelcomeBannerView::Cut() {
    // The first tap gets the old false and goes on; a later one gets true and stops here.
    if (std::exchange(isCut, true)) return;
    cutButton->SetActive(false);
    Sound::Play(AudioEvent::Confetti);
    Tween::Fade(sign, 0, 0.3f).Play();
    for (const auto& [half, turn] : {std::pair(left, 38.f), {right, -38.f}}) {
        Tween::Turn(half, turn, fallTime).Ease(Ease::InQuad).Play();
        Tween::Move(half, {turn < 0 ? 260.f : -260.f, 1300}, fallTime).Ease(Ease::InQuad).Play();
    }
    Tween::Turn(bow, 50, fallTime).Play();
    Tween::Move(bow, {60, 1200}, fallTime).Ease(Ease::InQuad).Play();
}

}
