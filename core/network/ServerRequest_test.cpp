#include "core/network/ServerRequest.h"
#include "engine/LogRecorder.h"
#include <functional>
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Count : ServerRequest<int> {
    explicit Count(std::function<int()> answer) : answer(std::move(answer)) {}
    Task<int> SendServerRequest() override {
        ++sent;
        co_await NextFrame();
        co_return answer();
    }
    std::string DebugRequestName() const override { return "Count"; }
    std::string DebugRequestBody() const override { return "{}"; }
    std::function<int()> answer;
    int sent = 0;
};

struct Asker : Object {
    Task<> Ask(Ref<Count> request) {
        response = co_await request->Result();
        hasAnswer = true;
    }
    ServerResponse<int> response;
    bool hasAnswer = false;
};

}

TEST(ServerRequest, IsSentOnceAndAnswersAll) {
    Count count([] { return 7; });
    Asker first, second, late;
    first.Ask(&count);
    second.Ask(&count);
    Tasks::Update();
    late.Ask(&count);
    for (Asker* asker : {&first, &second, &late}) EXPECT_TRUE(asker->response.IsSuccess() && asker->response.ResponseMessage == 7);
    EXPECT_EQ(count.sent, 1);
}

TEST(ServerRequest, AnswersAFailureAndLogsItAsItDeserves) {
    struct Case {
        std::function<int()> fail;
        const char* logged;
        int warnings, errors;
    };
    for (const Case& each : {Case{[]() -> int { throw RpcException(RpcStatus::Cancelled, "gone"); }, "Count Cancelled\n", 0, 0},
                             {[]() -> int { throw RpcException(RpcStatus::Unavailable, "no server"); }, "no server\n", 1, 0},
                             {[]() -> int { throw RpcException(RpcStatus::Internal, "broken"); }, "broken\n", 0, 1},
                             {[]() -> int { throw std::runtime_error("no memory"); }, "no memory\n", 0, 1},
                             {[]() -> int {
                                  try {
                                      throw RpcException(RpcStatus::Aborted, "gone");
                                  } catch (...) { std::throw_with_nested(std::runtime_error("while counting")); }
                              },
                              "Count Aborted\n", 0, 0}}) {
        LogRecorder log;
        Count count(each.fail);
        Asker asker;
        asker.Ask(&count);
        Tasks::Update();
        EXPECT_TRUE(asker.hasAnswer && !asker.response.IsSuccess());
        EXPECT_EQ(log.text, each.logged);
        EXPECT_EQ(log.warnings, each.warnings);
        EXPECT_EQ(log.errors, each.errors);
    }
}

TEST(ServerRequest, WhoWaitsForACancelledOneGoesOn) {
    LogRecorder log;
    Count running([] { return 7; }), notSent([] { return 7; });
    Asker first, second;
    first.Ask(&running);
    running.Cancel();
    notSent.Cancel();
    second.Ask(&notSent);
    Tasks::Update();
    for (Asker* asker : {&first, &second}) EXPECT_TRUE(asker->hasAnswer && !asker->response.IsSuccess());
    EXPECT_EQ(notSent.sent, 0);
    EXPECT_EQ(log.text, "");
}

}
