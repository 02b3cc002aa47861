/*
 * Shows a remaining time or some words as a label. Times come through Set or from the function
 * given to CountDown, which Watch asks again each second, and Show writes them in the chosen
 * format.
 */
#include "ui/widgets/PrettyTimer.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "ui/widgets/TimeLabels.h"

namespace velmora {

template struct Components<PrettyTimer>;

void PrettyTimer::Describe(Fields& f) {
    Text::Describe(f);
    f(FIELDS(withLetters));
}

void PrettyTimer::OnEnable() {
    Text::OnEnable();
    Listen<&PrettyTimer::Show>(texts->OnLanguageChanged);
    Show();
    Run(Watch());
}

void PrettyTimer::CountDown(std::function<TimeSpan()> left) {
    timeLeft = std::move(left);
    Set(timeLeft());
}

Task<> PrettyTimer::Watch() {
    for (;; co_await RealSeconds(1))
        if (timeLeft) Set(timeLeft());
}

void PrettyTimer::Set(TimeSpan left) {
    // Part seconds are cut off and a time below zero counts as 0, so 3599.9 s is kept as 3599 and
    // shown as 59:59.
    const std::int64_t seconds = std::max<std::int64_t>(0, left.Ticks() / TimeSpan::PerSecond);
    if (seconds == std::exchange(totalSeconds, seconds)) return;
    Show();
}

void PrettyTimer::Set(std::string term) {
    // No clamped time equals -1, so the next time is written even if it is the one from before the
    // words.
    totalSeconds = -1;
    SetTerm(std::move(term));
}

void PrettyTimer::Show() {
    if (totalSeconds < 0) return;
    const TimeSpan left(totalSeconds * TimeSpan::PerSecond);
    if (withLetters && totalSeconds == 0) return SetTerm("Captions/Over");
    if (withLetters) SetText(GetTimeInLetters(left, *texts));
    else if (left.Days() > 0) SetText(ToPrettyStringWithDays(left));
    else if (left.Hours() > 0) SetText(ToPrettyString(left));
    else SetText(Format("{0:D2}:{1:D2}", left.Minutes(), left.Seconds()));
}

}
