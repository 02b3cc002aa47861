#pragma once
#include <cstddef>

namespace velmora {

/// Makes a list as long as that: `make` gives what is missing at its end, `dispose` hears of each that goes, the last one first.
template <class List, class Make, class Dispose> void ProvideItemsCount(List& list, std::size_t count, Make make, Dispose dispose) {
    while (list.size() > count) {
        dispose(list.back());
        list.pop_back();
    }
    while (list.size() < count) list.push_back(make());
}

}
