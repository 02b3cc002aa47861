#pragma once
#include "engine/object/Inject.h"
#include "engine/time/DateTime.h"

namespace velmora {

class Preferences;

/// What a tester has moved the time of one feature by. This device remembers it under the key; players have none.
class TimeOffsetHelper {
public:
    explicit TimeOffsetHelper(std::string playerPrefsKey);
    TimeSpan Offset() const { return offset; }
    void SetOffset(TimeSpan moved);
    DateTime GetTimeWithOffset(DateTime time) const { return time + offset; }

private:
    Preferences& preferences = Inject();
    std::string playerPrefsKey;
    TimeSpan offset;
};

}
