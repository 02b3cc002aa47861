#pragma once
#include "engine/Log.h"
#include "engine/object/ClassName.h"
#include "state/configs/ConfigDataSet.h"
#include <algorithm>
#include <functional>

namespace velmora::MergeUtils {

/// Lays a list over another: a record replaces the one with its key, a new one joins.
/// `MergeUtils::MergeWithOverriding(boosters, variant.boosters, &BoosterInfo::id);`
template <class R, class Key>
void MergeWithOverriding(std::vector<R>& base, const std::vector<R>& variant, Key key, bool sortResult = true) {
    std::ranges::sort(base, {}, key);
    std::size_t known = base.size();
    for (const R& record : variant) {
        auto end = base.begin() + known;
        auto same = std::ranges::lower_bound(base.begin(), end, std::invoke(key, record), {}, key);
        if (same != end && std::invoke(key, *same) == std::invoke(key, record)) *same = record;
        else base.push_back(record);
    }
    if (sortResult && base.size() > known) std::ranges::sort(base, {}, key);
}

/// The other one as a T; nothing and a line in the log when it is of another class.
template <class T> const T* CheckConfigType(const ConfigDataSet& other) {
    auto* same = dynamic_cast<const T*>(&other);
    if (!same) Log::Error("{0} received when {1} is required!", ClassName(other), TypeName<T>());
    return same;
}

}
