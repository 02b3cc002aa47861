#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LocationInfo.h"

namespace velmora {

/// All that is configured of one location, in any hotel branch.
struct LocationDataSet : ConfigDataSet {
    LocationInfo locationInfo;

    void Describe(Fields& f);
    void Check() const;   // refuses one without any balance
    /// Takes the balance variants that this one lacks.
    void MergeWithOverriding(const ConfigDataSet& other) override;
};

}
