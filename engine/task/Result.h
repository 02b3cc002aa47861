#pragma once
#include "engine/task/Task.h"

namespace velmora {

/// An answer that comes once: the first one set stands, and all who await it get it.
template <class T> class Result {
    class Answer : public Wait {
    public:
        explicit Answer(Result& result) : result(result) {}
        T await_resume() {
            Wait::await_resume();
            return *result.value;
        }

    private:
        bool IsOver() override { return result.IsSet(); }
        bool IsOverAtOnce() override { return result.IsSet(); }
        Result& result;
    };

public:
    /// False when there was one already.
    bool Set(T answer) {
        if (value) return false;
        value.emplace(std::move(answer));
        return true;
    }
    bool IsSet() const { return value.has_value(); }
    const T& Get() const { return value.value(); }
    void Reset() { value.reset(); }
    Answer operator co_await() { return Answer(*this); }

private:
    std::optional<T> value;
};

}
