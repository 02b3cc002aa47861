/*
 * Shows the level's clock as a dial and as minutes and seconds, and decides whether that clock
 * runs. It keeps no time of its own: Reset and OnTimeTick read TimeObjective afresh at their
 * events. Whoever wants the clock to stand is entered in pauseSources, and UpdatePause lets it run
 * when that list is empty.
 */
#include "level/hud/StageTimer.h"
#include "core/events/LevelEvents.h"
#include "core/events/TutorialEvents.h"
#include "core/sound/Sound.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "level/goals/ObjectivesController.h"

namespace velmora {

static constexpr int lastSeconds = 10;   // they are announced

template struct Components<StageTimer>;

void StageTimer::Describe(Fields& f) { f(FIELDS(timerCircle, timerText, grad)); }

void StageTimer::OnCreate() {
    Listen<Level_Prepare, &StageTimer::Reset>();
    Listen<Objective_TimeTick, &StageTimer::OnTimeTick>();
    Listen<&StageTimer::OnLessonLock>();
    Reset();
}

// A lesson makes the timer itself one more holder, so the end of the lesson does not start the
// clock while another component still holds it.
void StageTimer::OnLessonLock(const Tutor_LockState_Changed& e) {
    if (e.IsLocked && node->IsActive()) PauseBy(*this);
    else if (!e.IsLocked && Contains(pauseSources, Ref<Component>(this))) UnpauseBy(*this);   // else it began in the lobby
}

int StageTimer::TimeSpent() const { return int(std::floor(objectives.TimeObjective.Time())); }

void StageTimer::PauseBy(Component& source) {
    // A source is entered once however often it pauses, so a single UnpauseBy releases it.
    if (!Contains(pauseSources, Ref(&source))) pauseSources.push_back(&source);
    UpdatePause();
}

void StageTimer::UnpauseBy(Component& source) {
    std::erase(pauseSources, Ref(&source));
    UpdatePause();
}

void StageTimer::UpdatePause() {
    // A holder that was destroyed without letting go would stop the clock for good, so empty
    // references are dropped before the list is judged.
    std::erase_if(pauseSources, [](const Ref<Component>& source) { return !source; });
    objectives.TimeObjective.TimerStarted = pauseSources.empty();
}

void StageTimer::Reset() {
    Fill();
    SetTimer(objectives.TimeObjective.MaxTime());
}

void StageTimer::OnTimeTick() {
    Fill();
    SetTimer(objectives.TimeObjective.TimeLeft());
}

void StageTimer::Fill() {
    const ITimeObjective& clock = objectives.TimeObjective;
    // A maximum of 0 gives an empty dial instead of a division by zero.
    const float share = clock.MaxTime() > 0 ? std::clamp(clock.Time() / clock.MaxTime(), 0.f, 1.f) : 0;
    timerCircle->SetFill(share);
    timerCircle->SetInk(grad(share));
}

void StageTimer::SetTimer(float seconds) {
    // Infinity and NaN become -1, which leaves the label as it was. 75.9 seconds become 75 and
    // read 1:15.
    const int left = std::isfinite(seconds) ? int(std::floor(seconds)) : -1;
    if (left < 0 || left == prevTimeLeft) return;
    // Sounds when the count comes down to 10 from above, not when a reset raises it to 10.
    if (left == lastSeconds && prevTimeLeft > left) Sound::Play(AudioEvent::BubbleDying);
    prevTimeLeft = left;
    timerText->SetText(Format("{0}:{1:D2}", left / 60, left % 60));
}

}
