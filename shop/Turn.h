#pragma once
#include "engine/time/DateTime.h"

namespace velmora {

/// Something that runs for a time, rests for a time and begins anew. It answers for any moment, however long nobody has looked.
struct Turn {
    DateTime start;
    TimeSpan lifetime = TimeSpan::Max;   // Max: until it is sold out, from when on it rests
    TimeSpan rest;
    int count = 0, quantity = 0;   // sold, of how many; 0: of any number

    DateTime End() const { return start + lifetime; }
    DateTime Next() const { return start + (IsSoldOut() && lifetime == TimeSpan::Max ? rest : lifetime + rest); }
    bool IsSoldOut() const { return quantity > 0 && count >= quantity; }
    bool IsRunning(DateTime now) const { return !IsSoldOut() && now < End(); }

    /// The one that is at that moment. Who sets the clock back waits no longer than the whole time.
    Turn At(DateTime now) const {
        Turn turn = *this;
        if (start > now) turn.start = now;
        const TimeSpan whole = turn.Next() - turn.start;
        if (whole <= TimeSpan() || now < turn.Next()) return turn;
        turn.start += TimeSpan((now - turn.start).Ticks() / whole.Ticks() * whole.Ticks());
        turn.count = 0;
        return turn;
    }
};

}
