#include "ui/widgets/PrettyTimer.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

static const bool isKnown = (ComponentTypes::Add<PrettyTimer>(), true);

void PrettyTimer::Describe(Fields& f) {
    Text::Describe(f);
    f(FIELDS(withLetters));
}

void PrettyTimer::OnEnable() {
    Text::OnEnable();
    Listen<&PrettyTimer::Show>(texts->OnLanguageChanged);
    Show();
}

void PrettyTimer::Set(TimeSpan left) {
    const std::int64_t seconds = std::max<std::int64_t>(0, left.Ticks() / TimeSpan::PerSecond);
    if (seconds == std::exchange(totalSeconds, seconds)) return;
    Show();
}

void PrettyTimer::Set(std::string term) {
    totalSeconds = -1;
    SetTerm(std::move(term));
}

void PrettyTimer::Show() {
    if (totalSeconds < 0) return;
    const TimeSpan left(totalSeconds * TimeSpan::PerSecond);
    if (withLetters) SetText(InLetters());
    else if (left.Days() > 0) SetText(ToPrettyStringWithDays(left));
    else if (left.Hours() > 0) SetText(ToPrettyString(left));
    else SetText(Format("{0:D2}:{1:D2}", left.Minutes(), left.Seconds()));
}

/// Always two parts, so that the text keeps its width.
std::string PrettyTimer::InLetters() const {
    const TimeSpan left(totalSeconds * TimeSpan::PerSecond);
    auto pair = [this](int large, const char* largeLetter, int small, const char* smallLetter) {
        return Format("{0}{1} {2}{3}", large, texts->Get(largeLetter), small, texts->Get(smallLetter));
    };
    if (left.Days() > 0) return pair(left.Days(), "Timer/D", left.Hours(), "Timer/H");
    if (left.Hours() > 0) return pair(left.Hours(), "Timer/H", left.Minutes(), "Timer/M");
    return pair(left.Minutes(), "Timer/M", left.Seconds(), "Timer/S");
}

}
