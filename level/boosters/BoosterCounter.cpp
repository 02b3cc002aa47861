/*
 * Shows exactly one of four signs for each pair of count and state.
 */
#include "level/boosters/BoosterCounter.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"

namespace velmora {

template struct Components<BoosterCounter>;

void BoosterCounter::Describe(Fields& f) { f(FIELDS(counterText, plus, check, infinitive)); }

void BoosterCounter::Set(int val, CounterState state) {
    // 99 is still written out, 100 becomes "99+". The text is set even while another sign hides
    // it.
    counterText->SetText(val > 99 ? "99+" : Format("{0}", val));
    counterText->SetActive(state == CounterState::Idle && val > 0);
    plus->SetActive(state == CounterState::Idle && val < 1);
    check->SetActive(state == CounterState::Active);
    infinitive->SetActive(state == CounterState::Infinitive);
}

}
