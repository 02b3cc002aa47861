#pragma once
#include "engine/Random.h"
#include <algorithm>
#include <stdexcept>
#include <vector>

namespace velmora {

template <class List, class T> bool Contains(const List& list, const T& element) {
    return std::ranges::find(list, element) != std::ranges::end(list);
}

/// The first in which this stands; null when there is none. `FindBy(rewards, id, &CashData::CashId)`
template <class List, class T, class Member> auto FindBy(List&& list, const T& wanted, Member member) {
    const auto found = std::ranges::find(std::forward<List>(list), wanted, member);
    return found == std::ranges::end(list) ? nullptr : &*found;
}

/// One of them, the more likely the greater its weight; the first when none has any.
template <class List, class Weight> auto& GetRandomWeightedElement(List& elements, Weight weightOf) {
    if (std::empty(elements)) throw std::invalid_argument("Sequence contains no elements");
    int total = 0;
    for (auto& element : elements) total += weightOf(element);
    int drawn = Random::Shared().Int(0, total);
    for (auto& element : elements)
        if ((drawn -= weightOf(element)) < 0) return element;
    return *std::begin(elements);
}

/// So many different ones in random order; all of them when there are fewer.
template <class T> std::vector<T> GetNRandomElements(std::vector<T> list, int count) {
    Random::Shared().Shuffle(list);
    std::vector<T> chosen;
    for (T& element : list)
        if (int(chosen.size()) < count && !Contains(chosen, element)) chosen.push_back(std::move(element));
    return chosen;
}

/// Whether the source has all that is required; what is required twice must be there twice.
/// Tells what is still missing, and what of the source is of use.
template <class T>
bool HasAllRequiredElements(const std::vector<T>& source, const std::vector<T>& required, std::vector<T>& missing,
                            std::vector<T>& available) {
    missing = required;
    available.clear();
    for (const T& element : source)
        if (auto found = std::ranges::find(missing, element); found != missing.end()) {
            missing.erase(found);
            available.push_back(element);
        }
    return missing.empty();
}
}
