/*
 * Keeps a lambda in a fixed place inside the object. Calls, moves and destruction go through a
 * table of three plain functions, one table for each lambda type. The pointer to that table also
 * tells whether there is a lambda: null means empty.
 */
#pragma once
#include <cstddef>
#include <new>
#include <type_traits>
#include <utility>

namespace velmora {

/// A small lambda, kept in place: it costs no heap, and the compiler refuses one that is too large.
template <class... A> class Callable {
public:
    Callable() = default;
    template <class F>
        requires std::is_invocable_v<F&, A...>
    Callable(F action) : kind(&kindOf<F>) {
        static_assert(sizeof(F) <= sizeof(place), "it holds too much: keep that in the object and take a Ref to it");
        new (place) F(std::move(action));
    }
    Callable(Callable&& other) noexcept { Take(other); }
    Callable& operator=(Callable&& other) noexcept {
        if (this == &other) return *this;
        Clear();
        Take(other);
        return *this;
    }
    ~Callable() { Clear(); }

    explicit operator bool() const { return kind; }
    // Needs a lambda to be there: an empty one has a null kind.
    void operator()(A... a) { kind->call(place, a...); }

private:
    struct Kind {
        void (*call)(void* at, A... a);
        void (*move)(void* from, void* to);
        void (*destroy)(void* at);
    };
    template <class F>
    static constexpr Kind kindOf{[](void* at, A... a) { (*static_cast<F*>(at))(a...); },
                                 [](void* from, void* to) { new (to) F(std::move(*static_cast<F*>(from))); },
                                 [](void* at) { static_cast<F*>(at)->~F(); }};

    // Builds over place without destroying what was there, so this must be empty already.
    void Take(Callable& other) {
        if (other.kind) other.kind->move(other.place, place);
        kind = other.kind;
        other.Clear();
    }
    void Clear() {
        // The kind goes first, so a destructor that comes back here finds nothing to destroy
        // twice.
        if (const Kind* old = std::exchange(kind, nullptr)) old->destroy(place);
    }

    alignas(std::max_align_t) std::byte place[64];
    const Kind* kind = nullptr;
};

}
