/*
 * Works out from the kept exception which status a call ended with, and from that whether its
 * answer is only missing.
 */
#include "core/network/ServerResponse.h"

namespace velmora {

RpcStatus ServerResponse<>::Status() const {
    if (IsSuccess()) return RpcStatus::OK;
    try {
        if (Exception) std::rethrow_exception(Exception);
    } catch (const RpcException& refused) { return refused.StatusCode; } catch (const std::exception&) {
    }
    return RpcStatus::Unavailable;
}

// A std::runtime_error has no status, counts as Unavailable and so as lost; Aborted does not.
bool ServerResponse<>::IsLost() const {
    using enum RpcStatus;
    const RpcStatus status = Status();
    return status == Unavailable || status == DeadlineExceeded || status == Cancelled || status == Unknown || status == Internal ||
           status == Unauthenticated;
}

}
