/*
 * Turns the exception being handled into an event for listeners or a log entry of fitting weight,
 * rethrowing it to learn its type.
 */
#include "core/network/RpcException.h"
#include "core/EventManager.h"
#include "engine/Log.h"

namespace velmora {

static void LogRpcException(std::string_view name, const RpcException& exception) {
    switch (exception.StatusCode) {
        case RpcStatus::Aborted:
        case RpcStatus::Cancelled: return Log::Info("{0} {1}", name, exception.StatusCode);
        case RpcStatus::NotFound:   // these three say that others were quicker
        case RpcStatus::AlreadyExists:
        case RpcStatus::FailedPrecondition:
        case RpcStatus::Unavailable:
        case RpcStatus::Unknown: return Log::Warning("{0}", exception.what());
        default: Log::Exception();
    }
}

void FireCallFinished(std::string host, std::string method, double seconds) {
    // Whole milliseconds, cut off and not rounded: 0.25 seconds become 250. The status starts as
    // OK and stays so if no exception is being handled.
    GameServerCallFinished finished{std::move(host), std::move(method), int(seconds * 1000)};
    try {
        // A bare throw with nothing to rethrow would end the program, hence the question first.
        // LogFailedRequest does not ask, so it must be called inside a handler.
        if (std::current_exception()) throw;
    } catch (const RpcException& exception) {
        finished.StatusCode = exception.StatusCode;
        finished.Message = exception.what();
    } catch (const std::exception& exception) {
        finished.StatusCode = RpcStatus::Unknown;
        finished.Message = exception.what();
    }
    EventManager::Fire(std::move(finished));
}

void LogFailedRequest(std::string_view name) {
    try {
        throw;
    } catch (const RpcException& exception) { LogRpcException(name, exception); } catch (const std::exception& exception) {
        try {
            // Does nothing if no exception is nested. An inner one of another type is dropped, and
            // the outer one is logged below.
            std::rethrow_if_nested(exception);
        } catch (const RpcException& inner) { return LogRpcException(name, inner); } catch (...) {
        }
        Log::Exception();
    }
}

}
