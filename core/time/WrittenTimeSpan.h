#pragma once
#include "engine/time/DateTime.h"

namespace velmora {

/// A length of time in data. People write "8h" or "1d 12h", servers send ticks.
struct WrittenTimeSpan : TimeSpan {
    using TimeSpan::TimeSpan;
    WrittenTimeSpan(TimeSpan span) : TimeSpan(span) {}

    static std::optional<TimeSpan> Parse(std::string_view text);
    void DescribeValue(Fields& f);
};

}
