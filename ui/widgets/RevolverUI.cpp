/*
 * Turns a row of cards around one position, counted in cards, that may run past either end.
 * Arrows, taps and drops all go through TurnTo, which animates the position, while a drag changes
 * it directly; Place then derives the look of each card from it. Up to two cards stand still,
 * without arrows.
 */
#include "ui/widgets/RevolverUI.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<RevolverUI>;

void RevolverUI::Describe(Fields& f) { f(FIELDS(elements, previousArrowButton, nextArrowButton, step, sideScale, switchDuration)); }

void RevolverUI::OnEnable() {
    Listen<&RevolverUI::Previous>(previousArrowButton->OnClick);
    Listen<&RevolverUI::Next>(nextArrowButton->OnClick);
}

int RevolverUI::Count() const { return int(elements->Children().size()); }
int RevolverUI::CentralElementIndex() const {
    const int count = std::max(1, Count());
    // The second remainder lifts negative values: with 5 cards, position -1 gives -1 + 5 = 4.
    return (int(std::lround(position)) % count + count) % count;
}

void RevolverUI::Setup(int centralElement) {
    turning.Kill();
    position = float(centralElement);
    Place();
    ElementCentered(CentralElementIndex());
}

float RevolverUI::Away(int element) const {
    // The remainder takes the shorter way round: with 5 cards and position 4, card 0 is 1 away,
    // not -4. Two cards stand at -0.5 and 0.5.
    return IsRing() ? std::remainder(float(element) - position, float(Count())) : float(element) - float(Count() - 1) / 2;
}

/// Whoever is out of sight changes sides there.
void RevolverUI::Place() {
    // A card changes sides at half the count, so it must be invisible by then. With 3 cards the
    // edge is 1.5, and a card fades between 1.25 and 1.5.
    const float edge = std::min(2.f, float(Count()) / 2);
    for (int i = 0; i < Count(); ++i) {
        Node& card = *elements->Children()[i];
        const float away = Away(i), far = std::min(1.f, std::abs(away));
        card.position = {away * step, 0};
        if (!IsRing()) continue;
        const float size = 1 + (sideScale - 1) * far;
        card.scale = {size, size};
        card.alpha = std::clamp((edge - std::abs(away)) * 4, 0.f, 1.f);
    }
    previousArrowButton->SetActive(IsRing());
    nextArrowButton->SetActive(IsRing());
}

Task<> RevolverUI::TurnTo(float wanted, float seconds) {
    if (!IsRing()) co_return;
    turning.Replace(Tween::Value(position, wanted, seconds, [this](float now) {
                        position = now;
                        Place();
                    }).For(this).Ease(Ease::InOutSine));
    // A later turn may replace `turning` during the wait. The copy still asks about this one, so a
    // turn that was cut short doesn't report a centred card.
    const Tween mine = turning;
    co_await mine.Ended();
    if (mine.IsComplete()) ElementCentered(CentralElementIndex());
}

void RevolverUI::Turn(int by) { TurnTo(std::round(position) + float(by), switchDuration); }
// Aims at the nearest turn of the ring: from position 4 of 5 cards, card 0 is reached at 5 and not
// back at 0.
Task<> RevolverUI::SwitchToElement(int element, float seconds) { return TurnTo(std::round(position + Away(element)), seconds); }

void RevolverUI::Click() {
    const float away = (pressedAt.x - Layout::OnScreen(*node).Centre().x) / step;
    // A tap within half a card of the middle does nothing; one farther out turns by a single card,
    // however far it is.
    if (std::abs(away) > 0.5f) Turn(away > 0 ? 1 : -1);
}

void RevolverUI::Drag(Vec2, Vec2 by) {
    turning.Kill();
    position -= by.x / step;
    Place();
}

void RevolverUI::Drop(Vec2) { TurnTo(std::round(position), switchDuration); }

}
