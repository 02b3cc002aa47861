#pragma once
#include "engine/time/DateTime.h"
#include "engine/ui/Text.h"
#include <functional>

namespace velmora {

/// The time that is left, as its owner tells it: "04:07", "23:05:09", "1:02:03:04", or `withLetters` "4m 7s", "23h 5m", "1d 2h", "Over!".
class PrettyTimer : public Text {
public:
    void Describe(Fields& f) override;

    void Set(TimeSpan left);
    /// Asks for it by itself from now on: `timer->CountDown([this] { return cake.EventEndTimeSpan(); });`
    void CountDown(std::function<TimeSpan()> left);
    /// Words in place of a time.
    void Set(std::string term);
    bool withLetters = false;

protected:
    void OnEnable() override;

private:
    void Show();
    Task<> Watch();

    std::function<TimeSpan()> timeLeft;
    std::int64_t totalSeconds = -1;   // as shown; -1: words, or nothing yet
    Lazy<Texts> texts = Inject();
};

}
