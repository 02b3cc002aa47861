#pragma once
#include <string_view>
#include <utility>

namespace velmora {

[[noreturn]] void ThrowNotLent(std::string_view type);

/// What an event shows of a thing that someone else owns, for as long as the event is delivered; false when there is none.
/// It can't be copied, and with it the record: neither a member nor a task can keep it. Take `const Level_End&`, and copy what you need.
template <class T> class Lent {
public:
    Lent() = default;
    Lent(const T& shown [[clang::lifetimebound]]) : shown(&shown) {}
    /// From a pointer, a Ref, an optional or a part of a saved message, which may be empty.
    template <class Holder>
        requires std::is_convertible_v<decltype(*std::declval<const Holder&>()), const T&>
    Lent(const Holder& holder) : shown(holder ? &static_cast<const T&>(*holder) : nullptr) {}
    Lent(const Lent&) = delete;

    explicit operator bool() const { return shown; }
    const T* operator->() const { return &**this; }
    const T& operator*() const {
        if (!shown) ThrowNotLent(__PRETTY_FUNCTION__);
        return *shown;
    }

private:
    const T* shown = nullptr;
};

}
