/*
 * Reports the player's decision on the policy to a server and asks it whether a newer policy is
 * out. Decide stores the decision and starts Follow, which replaces any talk still running with a
 * new one. All progress lies in the preferences, so a restart takes up whatever the server has not
 * confirmed.
 */
#include "platform/consent/PolicyServer.h"
#include "core/BuildConfigsSettings.h"
#include "core/Installer.h"
#include "core/device/DeviceInfo.h"
#include "core/network/NetworkController.h"
#include "core/utils/JsonParseHelper.h"
#include "core/utils/StubbornAsync.h"
#include "engine/file/Digest.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "engine/time/DateTime.h"
#include <charconv>

namespace velmora {

static const Installer gdprAdapterInstaller("GdprAdapterInstaller", [](Container& c) { c.Single<PolicyServer>(); });

// Stored in the preferences as numbers, so the order must stay as it is; a value put in the middle
// would change the meaning of old decisions.
ENUM(PolicyStateType, None, Accepted, Rejected, Outdated);

static constexpr std::string_view stateKey = "Policy_State", timeKey = "Policy_DecisionTime", isToldKey = "Policy_ServerIsUpToDate";

namespace {

/// As the server knows them.
struct PolicyDto {
    std::string deviceId;
    int platform = 2;
    std::int64_t time = 0;
    std::string idfa, idfaError = "NOT_SUPPORTED";   // this device has no number for advertisers
    std::string appVersion;
    void Describe(Fields& f) { f(FIELDS(deviceId, platform, time, idfa, idfaError, appVersion)); }
};

struct ResponseDto {
    struct User {
        // True by default, so an answer that leaves the field out, such as {"data": {}}, outdates
        // nothing.
        bool acceptedLastPolicy = true;
        void Describe(Fields& f) { f(FIELDS(acceptedLastPolicy)); }
    } data;
    void Describe(Fields& f) { f(FIELDS(data)); }
};

}

bool PolicyServer::IsOutdated() const { return preferences.GetInt(stateKey) == int(PolicyStateType::Outdated); }

void PolicyServer::Decide(bool isAccepted) {
    preferences.SetInt(stateKey, int(isAccepted ? PolicyStateType::Accepted : PolicyStateType::Rejected));
    preferences.SetText(timeKey, std::to_string(Clock::UtcNow().UnixSeconds()));
    // Saved together with the decision, so a game that ends before the server answers uploads it
    // after the next start.
    preferences.SetInt(isToldKey, false);
    preferences.Save();
    Follow();
}

void PolicyServer::Follow() {
    following.Stop();   // a newer decision replaces the one on its way
    // Before the first decision there is nothing to tell.
    if (preferences.Has(stateKey)) following = TalkToServer();
}

Task<> PolicyServer::TalkToServer() {
    co_await Until([this] { return !build.PolicyServerAddress.empty(); });   // a remote setting may name it
    // The policy is checked once the upload has succeeded. If either fails, both are tried again
    // after a pause, and an upload that is already confirmed returns at once.
    for (StubbornAsync attempts("[GDPR]"); !co_await attempts.Try(UploadToServer()) || !co_await attempts.Try(CheckNewPolicy());)
        co_await attempts.Pause();
}

/// The key itself never leaves the game.
std::string PolicyServer::Token(std::int64_t time) const { return ToHex(Md5(DeviceId() + std::to_string(time) + build.PolicyServerKey)); }

Task<bool> PolicyServer::UploadToServer() {
    // An outdated acceptance must stop here: the next line would take it for not accepted and send
    // a rejection.
    if (preferences.GetInt(isToldKey) || IsOutdated()) co_return true;
    const bool isAccepted = preferences.GetInt(stateKey) == int(PolicyStateType::Accepted);
    PolicyDto decision{.deviceId = DeviceId(), .appVersion = build.applicationVersion};
    // The time of the decision, not of the sending, goes into both body and token. If the text
    // can't be read it stays 0.
    const std::string decided = preferences.GetText(timeKey);
    std::from_chars(decided.data(), decided.data() + decided.size(), decision.time);
    const HttpResponse answer = co_await network.PostRequest(build.PolicyServerAddress + (isAccepted ? "/policy/accept" : "/policy/reject"),
                                                             ToJson(decision), Token(decision.time));
    if (!answer.IsSuccess()) co_return false;
    // Set after the server has confirmed; any failure before this leaves the decision waiting.
    preferences.SetInt(isToldKey, true);
    preferences.Save();
    co_return true;
}

Task<bool> PolicyServer::CheckNewPolicy() {
    const std::int64_t now = Clock::UtcNow().UnixSeconds();
    const HttpResponse answer = co_await network.GetRequest(
        Format("{0}/policy/status?deviceId={1}&idfa=&time={2}", build.PolicyServerAddress, DeviceId(), now), Token(now));
    // A 404 also fails the check below, so the next round begins with UploadToServer, which now
    // finds the flag cleared.
    if (answer.status == 404) preferences.SetInt(isToldKey, false);   // it has forgotten this device
    ResponseDto said;
    if (!answer.IsSuccess() || !TryParse(answer.body, said)) co_return false;
    // A rejection is left as it is; just an acceptance can go out of date.
    if (!said.data.acceptedLastPolicy && preferences.GetInt(stateKey) == int(PolicyStateType::Accepted)) {
        preferences.SetInt(stateKey, int(PolicyStateType::Outdated));
        preferences.Save();
    }
    co_return true;
}

}
