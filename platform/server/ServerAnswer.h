#pragma once
#include "core/network/RpcException.h"
#include "engine/record/Fields.h"
#include "platform/server/GameServer.h"
#include "platform/server/ServerWorld.h"
#include <functional>

namespace velmora {

/// Who makes a call, as his session says. Ids inside the call only say whom he means.
struct ServerPlayer {
    const std::string id;
    ServerWorld& world;
    const std::int64_t now;   // seconds since 1970
    std::vector<std::pair<std::string, std::string>>& news;

    /// Him or another one, if he is online, and only when the call ends well.
    template <Described T> void Tell(std::string player, int code, const T& content) {
        news.emplace_back(std::move(player), ToJson(ServerNotification{code, ToJson(content)}));
    }
};

/// What the server answers to a call, beside the client that makes it:
///
///     static const ServerAnswer info("union_info", [](ServerPlayer& caller, const UnionInfoPayload& asked) {
///         if (asked.id.empty()) throw RpcException(RpcStatus::NotFound, "there is no such union");
///         return InfoOf(caller.world, asked.id);
///     });
///
/// All that it changes holds when it has ended well, and nothing of it when it throws. It runs on any thread, so it knows the world only.
class ServerAnswer : Named<std::function<std::string(ServerPlayer& caller, std::string_view asked)>> {
public:
    template <class F> ServerAnswer(std::string_view call, F answer) : Named(call, Wrap(std::function(std::move(answer)))) {}
    using Named::Find;

    /// Refuses a text that is no such record.
    template <class Asked> static Asked Read(std::string_view text) {
        Asked asked;
        try {
            FromJson(text, asked);
        } catch (const std::exception& error) { throw RpcException(RpcStatus::InvalidArgument, error.what()); }
        return asked;
    }

private:
    template <class Answer> static auto Wrap(std::function<Answer(ServerPlayer&)> answer) {
        return [answer](ServerPlayer& caller, std::string_view) -> std::string {
            if constexpr (std::is_void_v<Answer>) return answer(caller), "";
            else return ToJson(answer(caller));
        };
    }
    template <class Answer, class Asked> static auto Wrap(std::function<Answer(ServerPlayer&, const Asked&)> answer) {
        return [answer](ServerPlayer& caller, std::string_view text) -> std::string {
            const Asked asked = Read<Asked>(text);
            if constexpr (std::is_void_v<Answer>) return answer(caller, asked), "";
            else return ToJson(answer(caller, asked));
        };
    }
};

}
