#pragma once
#include "engine/record/Enum.h"
#include <stdexcept>

namespace velmora {

/// How a call to the game server can end, by the numbers of its protocol.
ENUM(RpcStatus, OK, Cancelled, Unknown, InvalidArgument, DeadlineExceeded, NotFound, AlreadyExists, PermissionDenied, ResourceExhausted,
     FailedPrecondition, Aborted, OutOfRange, Unimplemented, Internal, Unavailable, DataLoss, Unauthenticated);

struct RpcException : std::runtime_error {
    RpcException(RpcStatus status, const std::string& what) : std::runtime_error(what), StatusCode(status) {}
    RpcStatus StatusCode;
};

/// Fired when a call to the game server has ended, however it did.
struct GameServerCallFinished {
    std::string Host;   // empty: the game itself
    std::string MethodFullName;
    int TimeMs = 0;
    RpcStatus StatusCode{};
    std::string Message;   // what went wrong
};
void FireCallFinished(std::string host, std::string method, double seconds);   // inside a handler: that exception has ended it

/// Logs the exception that is being handled as loudly as it deserves: a call that was given up is no error.
void LogFailedRequest(std::string_view name);

}
