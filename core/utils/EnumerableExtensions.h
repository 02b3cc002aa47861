#pragma once
#include "engine/Random.h"
#include <algorithm>
#include <stdexcept>
#include <vector>

namespace velmora {

template <class List, class T> bool Contains(const List& list, const T& element) {
    return std::ranges::find(list, element) != std::ranges::end(list);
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
        if (int(chosen.size()) < count && std::ranges::find(chosen, element) == chosen.end()) chosen.push_back(std::move(element));
    return chosen;
}

/// What is still missing of the required ones; one that is required twice must be there twice.
template <class T> std::vector<T> MissingElements(const std::vector<T>& source, std::vector<T> required) {
    for (const T& element : source)
        if (auto found = std::ranges::find(required, element); found != required.end()) required.erase(found);
    return required;
}

}
