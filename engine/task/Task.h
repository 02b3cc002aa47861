#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "engine/time/Clock.h"
#include <coroutine>
#include <exception>
#include <optional>

namespace velmora {

/// Thrown inside a task that was stopped, at the place where it waits. Never catch it.
struct TaskStopped {};
/// Thrown to those who wait for a task that someone stopped.
struct AwaitedTaskStopped : std::exception {
    const char* what() const noexcept override { return "the awaited task was stopped"; }
};

/// Where a task waits. The frame loop asks each one once a frame whether it is over.
class Wait {
public:
    Wait() = default;
    Wait(const Wait&) = delete;
    virtual ~Wait() = default;
    bool await_ready() const { return false; }
    template <class P> bool await_suspend(std::coroutine_handle<P> waiter) { return Begin(waiter.promise()); }
    void await_resume() { End(); }

protected:
    virtual bool IsOver() { return true; }
    virtual bool IsOverAtOnce() { return false; }

private:
    friend class TaskFrame;
    friend class Tasks;
    bool Begin(TaskFrame& waiter);
    void End();
    void PutBefore(Wait& other);
    void Leave();

    TaskFrame* task = nullptr;
    Wait *previous = this, *next = this;
    std::exception_ptr error;
};

/// What every running task has, whatever it returns.
class TaskFrame {
public:
    std::suspend_never initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
        struct Final {
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(std::coroutine_handle<>) noexcept { return frame.Finish(); }
            void await_resume() noexcept {}
            TaskFrame& frame;
        };
        return Final{*this};
    }
    void unhandled_exception();

protected:
    explicit TaskFrame(std::coroutine_handle<> self) : self(self) {}
    TaskFrame(const TaskFrame&) = delete;
    void Keep(const Object& object, std::string_view itsClass);

private:
    friend class AnyTask;
    friend class ObjectLinks;
    friend class TaskGroup;
    friend class Wait;
    friend class Tasks;
    std::coroutine_handle<> Finish();
    /// Only for one object: what it waits for goes on when it is another object's.
    void Stop(const ObjectLinks::Life* only = nullptr);
    void LeaveObject();
    void EndWithItsObject();
    void Release();

    std::coroutine_handle<> self;
    std::exception_ptr error;
    int holders = 0;
    bool isDone = false, isStopped = false, hasStopped = false, isErrorHeard = false;
    Wait* wait = nullptr;           // stands in the frame loop
    TaskFrame* awaited = nullptr;   // waits for another task; neither: it runs right now
    TaskFrame* waiters = nullptr;   // who waits for this one, in order
    TaskFrame* nextWaiter = nullptr;
    ObjectLinks::Life* object = nullptr;   // whose memory it keeps
    std::string_view objectClass;
    TaskFrame *previousOfObject = nullptr, *nextOfObject = nullptr;
};

/// A started task; copies mean the same one.
class AnyTask {
    friend class TaskFrame;
    friend class Tasks;

public:
    AnyTask() = default;
    AnyTask(const AnyTask& other) : frame(other.frame) {
        if (frame) ++frame->holders;
    }
    AnyTask(AnyTask&& other) noexcept : frame(std::exchange(other.frame, nullptr)) {}
    AnyTask& operator=(AnyTask other) noexcept {
        std::swap(frame, other.frame);
        return *this;
    }
    ~AnyTask() {
        if (frame) frame->Release();
    }

    bool IsDone() const { return !frame || frame->isDone || frame->isStopped; }
    bool HasFailed() const { return frame && (frame->error || frame->hasStopped); }
    /// Ends it where it waits; its scope guards run inside this call. One that runs right now ends at its next wait.
    void Stop();

protected:
    friend class TaskGroup;
    explicit AnyTask(TaskFrame* frame) : frame(frame) { ++frame->holders; }
    void ThrowFailure();
    bool BeginWait(TaskFrame& waiter);
    void EndWait(TaskFrame& waiter);
    TaskFrame* frame = nullptr;
};

template <class T> class TaskPromise;

template <class T> class TaskAwaiter;

/// Everything that waits. Starts at once, goes on when nobody holds it, and may be awaited by several.
template <class T = void> class Task : public AnyTask {
public:
    using AnyTask::AnyTask;

    TaskAwaiter<T> operator co_await() const& { return TaskAwaiter<T>(*this); }
    TaskAwaiter<T> operator co_await() && { return TaskAwaiter<T>(std::move(*this)); }

private:
    template <class, class...> friend class TaskPromiseOf;
};

template <class T> class TaskPromise : public TaskFrame {
public:
    void return_value(T v) { value.emplace(std::move(v)); }
    std::optional<T> value;

protected:
    using TaskFrame::TaskFrame;
};
template <> class TaskPromise<void> : public TaskFrame {
public:
    void return_void() {}

protected:
    using TaskFrame::TaskFrame;
};

template <class T> class TaskAwaiter : Task<T> {
public:
    explicit TaskAwaiter(Task<T> task) : Task<T>(std::move(task)) {}
    bool await_ready() const { return false; }
    template <class P> bool await_suspend(std::coroutine_handle<P> h) { return this->BeginWait(*(waiter = &h.promise())); }
    T await_resume() {
        this->EndWait(*waiter);
        if constexpr (!std::is_void_v<T>) return *static_cast<TaskPromise<T>*>(this->frame)->value;
    }

private:
    TaskFrame* waiter = nullptr;
};

/// Asked through pointers, because a lambda's own type is not complete inside it.
template <class A>
concept IsObject = std::is_convertible_v < std::remove_reference_t<A>
*, const Object* > ;
template <class A>
concept TaskParameter = !std::is_pointer_v<A> && (!std::is_reference_v<A> || IsObject<A>);

template <class T, class... A> class TaskPromiseOf : public TaskPromise<T> {
    static_assert((TaskParameter<A> && ...),
                  "a task outlives its caller: it must be a member of an Object (no lambda) and take values and Refs");

public:
    TaskPromiseOf(auto&&... a) : TaskPromise<T>(std::coroutine_handle<TaskPromiseOf>::from_promise(*this)) { KeepFirst(a...); }
    Task<T> get_return_object() { return Task<T>(this); }

private:
    void KeepFirst() {}
    void KeepFirst(const auto& first, const auto&...) {
        if constexpr (IsObject<decltype(first)>) this->Keep(first, TypeName<std::remove_cvref_t<decltype(first)>>());
    }
};

/// The frame loop's side.
class Tasks {
public:
    static void Update();
    static void StopAll();
    /// Those that are the object's own methods. What another object does for them goes on.
    static void StopAllOf(const Object& object);
};

class NextFrame : public Wait {};

class Seconds : public Wait {   // game time
public:
    explicit Seconds(double seconds) : end(Clock::Now() + seconds) {}

private:
    bool IsOver() override { return Clock::Now() >= end; }
    double end;
};

class RealSeconds : public Wait {
public:
    explicit RealSeconds(double seconds) : end(Clock::RealNow() + seconds) {}

private:
    bool IsOver() override { return Clock::RealNow() >= end; }
    double end;
};

/// Does not wait at all when it holds already.
template <class Condition> class Until : public Wait {
public:
    explicit Until(Condition condition) : condition(std::move(condition)) {}

private:
    bool IsOver() override { return condition(); }
    bool IsOverAtOnce() override { return condition(); }
    Condition condition;
};

}

template <class T, class... A> struct std::coroutine_traits<velmora::Task<T>, A...> {
    using promise_type = velmora::TaskPromiseOf<T, A...>;
};
