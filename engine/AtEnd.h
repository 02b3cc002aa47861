#pragma once
#include <utility>

namespace velmora {

/// Does it when the scope is left, however that happens: `AtEnd reset([this] { isRunning = false; });`
template <class F> class AtEnd {
public:
    explicit AtEnd(F action) : action(std::move(action)) {}
    AtEnd(const AtEnd&) = delete;
    ~AtEnd() { action(); }

private:
    F action;
};

}
