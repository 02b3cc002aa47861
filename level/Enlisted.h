#pragma once
#include <algorithm>
#include <vector>

namespace velmora {

/// All things of one kind that are enabled, in the order in which they were: `for (Suite* suite : Enlisted<Suite>::All())`.
/// A thing joins in its OnEnable and leaves in its OnDisable. Who may enable or disable some in a walk walks a copy.
template <class T> class Enlisted {
public:
    static const std::vector<T*>& All() { return list; }
    static void Join(T& one) {
        if (std::find(list.begin(), list.end(), &one) == list.end()) list.push_back(&one);
    }
    static void Leave(T& one) { std::erase(list, &one); }

private:
    static inline std::vector<T*> list;
};

}
