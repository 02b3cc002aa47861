#pragma once
#include <cstdint>

namespace velmora {

class Fields;

/// A moment in a record's ticks. People write it as "2026-12-01 10:00", servers send ticks.
struct WrittenDate {
    std::int64_t& ticks;
    void DescribeValue(Fields& f);
};

}
