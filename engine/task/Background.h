#pragma once
#include "engine/task/Task.h"
#include <atomic>

namespace velmora {

/// Work for another thread, or from one. Whoever holds it last frees it.
class Job {
public:
    virtual ~Job() = default;

private:
    friend class Background;
    friend class MainThread;
    virtual void Do() = 0;
};

/// Runs things in the frame loop that other threads hand over.
class MainThread {
public:
    template <class F> static void Post(F action) {
        struct Posted : Job {
            explicit Posted(F f) : action(std::move(f)) {}
            void Do() override { action(); }
            F action;
        };
        Add(new Posted(std::move(action)));
    }
    /// The frame loop's side.
    static void RunPosted();

private:
    static void Add(Job* job);
};

/// Worker threads. What they do must not touch the game's objects.
class Background {
public:
    /// Waits until no job is open: without a display, a slow disk must not cost game time.
    static void WaitForAll();
    /// Counts something as open that runs on a thread of its own.
    static void Opened();
    static void Closed();

private:
    template <class F> friend auto InBackground(F work) -> Task<decltype(work())>;
    static void Add(Job* job);
};

/// `std::string text = co_await InBackground([path] { return Read(path); });`
template <class F> auto InBackground(F work) -> Task<decltype(work())> {
    using R = decltype(work());
    struct Outcome {
        std::atomic<int> holders{2};
        std::atomic<bool> isDone{false};
        std::exception_ptr error;
        std::optional<std::conditional_t<std::is_void_v<R>, bool, R>> value;
        void Release() {
            if (--holders == 0) delete this;
        }
    };
    /// Waits in any case: whether the worker was quick must not change what comes first.
    struct Done : Wait {
        explicit Done(Outcome& o) : outcome(o) {}
        bool IsOver() override { return outcome.isDone; }
        Outcome& outcome;
    };
    struct Working : Job {
        Working(F f, Outcome* o) : work(std::move(f)), outcome(o) {}
        ~Working() override { outcome->Release(); }
        void Do() override {
            try {
                if constexpr (std::is_void_v<R>) work();
                else outcome->value.emplace(work());
            } catch (...) { outcome->error = std::current_exception(); }
            outcome->isDone = true;
        }
        F work;
        Outcome* outcome;
    };
    struct Holder {
        Outcome* outcome = new Outcome;
        ~Holder() { outcome->Release(); }
    } holder;
    Background::Add(new Working(std::move(work), holder.outcome));
    co_await Done(*holder.outcome);
    if (holder.outcome->error) std::rethrow_exception(holder.outcome->error);
    if constexpr (!std::is_void_v<R>) co_return std::move(*holder.outcome->value);
}

}
