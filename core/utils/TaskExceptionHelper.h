#pragma once
#include "engine/Log.h"
#include "engine/task/Task.h"

namespace velmora {

/// For a step whose failure shall not stop the next ones.
class TaskExceptionHelper {
public:
    /// Waits for it. A failure is logged and goes no further: it gives an empty value.
    template <class T> static Task<T> RethrowException(Task<T> task) {
        try {
            co_return co_await task;
        } catch (const std::exception&) { Log::Exception(); }
        if constexpr (!std::is_void_v<T>) co_return T();
    }
};

}
