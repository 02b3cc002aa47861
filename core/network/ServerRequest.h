#pragma once
#include "core/debug/DebugLog.h"
#include "core/network/RpcException.h"
#include "core/network/ServerResponse.h"

namespace velmora {

/// One call to the game server. It is sent once, however many ask for it, and all of them get the same answer.
/// A failure is logged, and is an answer too.
template <class T = void> class ServerRequest : public Object, public IRequestCommand {
public:
    Task<> Execute() final {
        if (!std::exchange(executed, true)) sending = Send();
        try {
            co_await sending;
        } catch (const AwaitedTaskStopped&) {}   // cancelled: it has failed
    }
    Task<ServerResponse<T>> Result() {
        co_await Execute();
        co_return response;
    }
    /// Whoever waits for it goes on with a failure. One that was not sent yet never is.
    void Cancel() {
        executed = true;
        sending.Stop();
    }

protected:
    /// The call itself. It may throw.
    virtual Task<T> SendServerRequest() = 0;
    virtual std::string Host() const { return ""; }
    /// Developers read these in the log: no tokens, no passwords.
    virtual std::string DebugRequestName() const = 0;
    virtual std::string DebugRequestBody() const = 0;
    /// How it ended. A request whose answer holds no secret may show more.
    virtual std::string GetResponseString(const ServerResponse<T>& answer) const { return std::string(ToText(answer.ResponseResult)); }

private:
    Task<> Send() {
        const double begin = Clock::RealNow();
        try {
            DebugLog("{0} sent: {1}", DebugRequestName(), DebugRequestBody());
            ServerResponse<T> answer;
            if constexpr (std::is_void_v<T>) {
                co_await SendServerRequest();
                answer = ServerResponse<>::SuccessResponse();
            } else answer = ServerResponse<T>::FromResult(co_await SendServerRequest());
            DebugLog("{0} response: {1}", DebugRequestName(), GetResponseString(answer));
            response = std::move(answer);
            FireCallFinished(Host(), DebugRequestName(), Clock::RealNow() - begin);
        } catch (const std::exception&) {
            response = ServerResponse<T>::FromException(std::current_exception());
            FireCallFinished(Host(), DebugRequestName(), Clock::RealNow() - begin);
            LogFailedRequest(DebugRequestName());
        }
    }

    ServerResponse<T> response;
    Task<> sending;
    bool executed = false;
};

}
