/*
 * Queues the calls of one feature so that each begins when the one before it has ended, well or
 * badly. Send turns the payload into JSON and Enqueue chains the call behind the last one;
 * SendAfter waits for its turn and then runs a Call, which goes through the shared GameServerAuth.
 */
#pragma once
#include "core/network/ServerRequest.h"
#include "engine/object/Owned.h"
#include "platform/client/GameServerAuth.h"

namespace velmora {

/// A feature's calls to the game's server, which go one after the other:
///
///     ServerResponse<UnionInfo> answer = co_await calls.Send<UnionInfo>("union_info", UnionInfoPayload{id});
class ServerCalls : public Object {
public:
    /// What players write in confidence stays out of the log.
    enum class Words { Logged, Private };
    explicit ServerCalls(Words words = Words::Logged) : words(words) {}

    // Without a payload the body is an empty string, not an empty JSON object.
    template <class Answer = void> Task<ServerResponse<Answer>> Send(std::string name) { return Enqueue<Answer>(std::move(name), ""); }
    template <class Answer = void, Described Asked> Task<ServerResponse<Answer>> Send(std::string name, const Asked& asked) {
        return Enqueue<Answer>(std::move(name), ToJson(asked));
    }
    template <class Answer = void> Task<ServerResponse<Answer>> Send(std::string name, const Message& asked) {
        return Enqueue<Answer>(std::move(name), asked.ToSnakeCaseJson());
    }

private:
    template <class Answer> class Call : public ServerRequest<Answer> {
    public:
        Call(GameServerAuth& server, std::string asker, std::string name, std::string asked, Words words)
            : server(server), asker(std::move(asker)), name(std::move(name)), asked(std::move(asked)), words(words) {}

    private:
        Task<Answer> SendServerRequest() override {
            const std::string text = co_await server.Call(name, asked, asker);
            if constexpr (!std::is_void_v<Answer>) {
                Answer answer;
                // An empty text leaves the answer with its default values instead of failing in
                // the parser.
                if (!text.empty()) FromJson(text, answer);
                co_return answer;
            }
        }
        std::string Host() const override { return server.Host(); }
        std::string DebugRequestName() const override { return name; }
        // Gives an empty body when the words are private; the name of the call is still told.
        std::string DebugRequestBody() const override { return words == Words::Private ? "" : asked; }

        GameServerAuth& server;
        const std::string asker, name, asked;
        const Words words;
    };

    template <class Answer> Task<ServerResponse<Answer>> Enqueue(std::string name, std::string asked) {
        // The asker is read now, not when the call's turn comes, so a call that waits in the queue
        // stays bound to whoever was asking when it was made.
        Task<ServerResponse<Answer>> call = SendAfter<Answer>(last, server.Asker(), std::move(name), std::move(asked));
        // The next call will wait for this one. With A running, B waits for A and C waits for B,
        // since last is replaced at each call.
        last = WaitFor<Answer>(call);
        return call;
    }
    template <class Answer>
    Task<ServerResponse<Answer>> SendAfter(Task<> previous, std::string asker, std::string name, std::string asked) {
        if (!previous.IsDone()) co_await previous;
        previous = {};   // or the first call would stay until the last one has gone
        Owned<Call<Answer>> call = Make<Call<Answer>>(server, std::move(asker), std::move(name), std::move(asked), words);
        co_return co_await call->Result();
    }
    /// Ends with the call, however that does.
    template <class Answer> Task<> WaitFor(Task<ServerResponse<Answer>> call) {
        // An exception belongs to whoever awaits the call itself. Let through here, it would also
        // break the next call in the queue, which awaits this task.
        try {
            co_await call;
        } catch (const std::exception&) {}
    }

    const Words words;
    Task<> last;
    GameServerAuth& server = Inject();
};

}
