#include "core/network/RpcException.h"
#include "engine/Log.h"

namespace velmora {

static void LogRpcException(std::string_view name, const RpcException& exception) {
    switch (exception.StatusCode) {
        case RpcStatus::Aborted:
        case RpcStatus::Cancelled: return Log::Info("{0} {1}", name, exception.StatusCode);
        case RpcStatus::Unavailable:
        case RpcStatus::Unknown: return Log::Warning("{0}", exception.what());
        default: Log::Exception();
    }
}

void LogFailedRequest(std::string_view name) {
    try {
        throw;
    } catch (const RpcException& exception) { LogRpcException(name, exception); } catch (const std::exception& exception) {
        try {
            std::rethrow_if_nested(exception);
        } catch (const RpcException& inner) { return LogRpcException(name, inner); } catch (...) {
        }
        Log::Exception();
    }
}

}
