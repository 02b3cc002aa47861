#pragma once
#include "core/network/RpcException.h"
#include "engine/task/Task.h"

namespace velmora {

ENUM(ResponseResult, Error, Success);

template <class T = void> struct ServerResponse;

/// How a call to the game server ended. Nothing is thrown: whoever calls asks IsSuccess.
template <> struct ServerResponse<void> {
    velmora::ResponseResult ResponseResult{};
    std::exception_ptr Exception;   // what ended it, if anything did

    bool IsSuccess() const { return ResponseResult == velmora::ResponseResult::Success; }
    /// What the server has said; Unavailable when that is not known.
    RpcStatus Status() const;
    /// The server has refused nothing, and may have done it: only its answer is missing.
    bool IsLost() const;
    static ServerResponse SuccessResponse() { return {velmora::ResponseResult::Success, {}}; }
    static ServerResponse FromException(std::exception_ptr e) { return {velmora::ResponseResult::Error, std::move(e)}; }
};

/// The same with the message that the server sent; an empty one when the call failed.
template <class T> struct ServerResponse : ServerResponse<> {
    T ResponseMessage{};

    static ServerResponse FromResult(T message) { return {SuccessResponse(), std::move(message)}; }
    static ServerResponse FromException(std::exception_ptr e) { return {ServerResponse<>::FromException(std::move(e)), {}}; }
};

/// One call that waits in line for the server. Its task ends well, whatever becomes of the call.
class IRequestCommand {
public:
    virtual ~IRequestCommand() = default;
    virtual Task<> Execute() = 0;
};

}
