/*
 * Checks that a ServerRequest is sent once, gives whoever asks the same answer, takes failure and
 * cancellation for answers, and reaches the statistics. Count is the request under test: it stays
 * open until the next frame, then returns or throws what its function says. Asker waits for the
 * result, so hasAnswer shows that the waiting ended. Tasks::Update lets open calls finish, so a
 * test looks at the results after it.
 */
#include "core/network/ServerRequest.h"
#include "core/IRemoteSettingsProvider.h"
#include "core/analytics/TechAnalyticsSender.h"
#include "core/device/FeatureAvailabilityChecker.h"
#include "core/network/ConnectionTester.h"
#include "core/network/NetworkInfoProvider.h"
#include "core/network/ServerCallsAnalytics.h"
#include "engine/LogRecorder.h"
#include "tests/AnalyticsRecorder.h"
#include <functional>
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Count : ServerRequest<int> {
    explicit Count(std::function<int()> answer) : answer(std::move(answer)) {}
    Task<int> SendServerRequest() override {
        // Counted before the first wait, so a call that is cancelled halfway still counts as sent.
        ++sent;
        // Keeps the call under way until the next Tasks::Update; without it the first asker would
        // have the answer before a second could join or anyone could cancel.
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
    // The call is over by now, so this asker gets the kept response at once, with no further
    // Update.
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
    // The status decides how loud the log is: Cancelled is neither warning nor error, Unavailable
    // is a warning, Internal and an exception without a status are errors. In the last case the
    // Aborted nested inside the runtime_error is what counts, so it is as quiet as Cancelled.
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

TEST(ServerRequest, IsToldToStatisticsWhereTheSettingsAskForIt) {
    struct Settings : Object, IRemoteSettingsProvider {
        std::string_view SourceName() const override { return "test"; }
        int SourceBasePriority() const override { return 0; }
        velmora::InitStatus InitStatus() const override { return InitStatus::Success; }
        Task<std::vector<std::string>> GetKeysAsync() override { co_return {}; }
        // Allows the feature by the second name that ServerCallsAnalytics passes to SendEvent;
        // other keys get an empty text.
        Task<std::string> GetStringAsync(std::string key) override { co_return key == "AllowedFeaturesList0" ? "grpc_request_result" : ""; }
        Task<velmora::InitStatus> GetReadyAsync() override { co_return InitStatus::Success; }
    } settings;
    struct Tester : Object, IConnectionTester {
        bool HasLink() const override { return false; }
        Task<bool> TestConnectionAsync() override { co_return false; }
    } offline;
    LogRecorder log;
    Container container;
    container.Single(settings).As<IRemoteSettingsProvider>();
    container.Single(offline).As<IConnectionTester>();
    container.Single<NetworkInfoProvider>().As<INetworkInfoProvider>();
    container.Single<FeatureAvailabilityChecker>();
    container.Single<TechAnalyticsSender>();
    container.Single<ServerCallsAnalytics>();
    AnalyticsRecorder told(container);
    // Its constructor begins to listen, so it must exist before the first call ends.
    container.Get<ServerCallsAnalytics>();
    Count good([] { return 7; }), bad([]() -> int { throw RpcException(RpcStatus::Cancelled, std::string(150, 'x')); });
    for (Count* call : {&good, &bad}) {
        call->Execute();
        Tasks::Update();
        const std::string heard = told.Take();
        EXPECT_TRUE(heard.starts_with(R"(grpc_wrapper_event {"name":"game_server_request_result","host":"local","method":"Count","time":)"))
            << heard;
        // The time differs from run to run, so the text is compared before and after it. The quote
        // right after the hundredth x proves that the message of 150 was cut.
        const std::string end = call == &good ? R"("statusCode":"OK","message":"","tryNum":1,"netReachable":false)"
                                              : R"("statusCode":"Cancelled","message":")" + std::string(100, 'x') + "\"";
        EXPECT_NE(heard.find(end), heard.npos) << heard;
    }
}

TEST(ServerRequest, WhoWaitsForACancelledOneGoesOn) {
    LogRecorder log;
    Count running([] { return 7; }), notSent([] { return 7; });
    Asker first, second;
    first.Ask(&running);
    // Stops the call while the first asker waits: Execute catches AwaitedTaskStopped, and Result
    // returns the untouched response, whose default is Error.
    running.Cancel();
    notSent.Cancel();
    second.Ask(&notSent);
    Tasks::Update();
    for (Asker* asker : {&first, &second}) EXPECT_TRUE(asker->hasAnswer && !asker->response.IsSuccess());
    EXPECT_EQ(notSent.sent, 0);
    EXPECT_EQ(log.text, "");
}

}
