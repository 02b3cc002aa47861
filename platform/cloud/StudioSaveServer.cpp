/*
 * Keeps saves on an HTTP server, as Base64 inside JSON, and offers itself to the container as an
 * ISaveServer. Get and Put share the same way of building addresses, signing and checking answers.
 * An answer that leaves it open whether a save exists becomes an exception, so a caller never
 * mistakes a failure for an empty account.
 */
#include "core/BuildConfigsSettings.h"
#include "core/Installer.h"
#include "core/device/DeviceInfo.h"
#include "core/network/NetworkController.h"
#include "engine/Format.h"
#include "engine/file/Base64.h"
#include "engine/file/Digest.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/record/Json.h"
#include "platform/accounts/CloudAccounts.h"
#include "platform/cloud/ISaveServer.h"
#include "state/configs/GeneralConfigs.h"
#include <stdexcept>

namespace velmora {

namespace {

// The body of an upload. Version, device and time fill themselves in when it is created, so Put
// names just the rest.
struct RequestSaveDataDto {
    int stateVersion = GeneralConfigs::StateVersion;
    std::string appVersion, deviceId = DeviceId(), idfa;
    std::int64_t time = Clock::UtcNow().UnixSeconds();
    std::string fbId, appleId, data;
    void Describe(Fields& f) { f(FIELDS(stateVersion, appVersion, deviceId, idfa, time, fbId, appleId, data)); }
};

/// The publisher's own server. It sleeps in a build that names none.
class StudioSaveServer : public Object, public ISaveServer {
public:
    bool IsAvailable() const override { return !build.SaveURL.empty(); }
    Task<std::optional<std::string>> Get(const CloudAccount& account) override;
    Task<> Put(const CloudAccount& account, std::string save) override;
    // A publisher who keeps saves keeps the world of all players, too.
    Task<std::optional<std::string>> GetWorld(const CloudAccount&) override { co_return std::nullopt; }
    Task<> PutWorld(const CloudAccount&, std::string) override { co_return; }

private:
    // The path "set" becomes SaveURL, then "/set?state_version=" and the number of the state
    // version.
    std::string Address(const std::string& path) const {
        return Format("{0}/{1}?state_version={2}", build.SaveURL, path, GeneralConfigs::StateVersion);
    }
    // The key goes into the hash behind the text, and what is sent is the hash in hex.
    std::string Sign(const std::string& text) const { return ToHex(Md5(text + build.ServerKey)); }

    BuildConfigsSettings& build = Inject();
    NetworkController& network = Inject();
};

const Installer studioSaveServerInstaller("StudioSaveServer", [](Container& c) { c.Single<StudioSaveServer>().As<ISaveServer>(); });
}

static constexpr double downloadTimeout = 30;   // seconds

static void Check(const HttpResponse& response, std::string_view what) {
    if (!response.IsSuccess()) throw std::runtime_error(Format("{0} failed. StatusCode:{1}; {2}", what, response.status, response.error));
}

Task<std::optional<std::string>> StudioSaveServer::Get(const CloudAccount& account) {
    // The account's id becomes part of the path, so it has to be escaped.
    const std::string address = Address(Format("{0}/{1}", account.kind.route, EscapeForAddress(account.Id())));
    const HttpResponse response = co_await network.GetRequest(address, Sign(account.Id()), downloadTimeout);
    // A 404 means "no save yet" when the request itself went through. With a network failure it
    // goes on to Check instead.
    if (response.status == 404 && response.failure == HttpFailure::None) co_return std::nullopt;
    Check(response, "Save download");
    const JsonDocument answer(response.body);   // throws for the page of a Wi-Fi that wants a password
    const Json data = answer.Root()["data"];
    // An answer without the record proves nothing about the save, so it throws. A record with an
    // empty text does mean that there is none.
    if (!data.IsRecord()) throw std::runtime_error("Save download failed. There is no save in the answer");
    const std::string save(data["data"].GetText());
    if (save.empty()) co_return std::nullopt;
    // Text that can't be decoded as Base64 is handed on as it came.
    co_return FromBase64(save).value_or(save);
}

Task<> StudioSaveServer::Put(const CloudAccount& account, std::string save) {
    // The id goes into appleId for Apple and into fbId for any other kind of account.
    RequestSaveDataDto request{.appVersion = build.applicationVersion, .data = ToBase64(save)};
    (account.kind.name == "Apple" ? request.appleId : request.fbId) = account.Id();
    // Signs the device and time taken from the request itself. A second look at the clock could
    // give another second, and the signature would no longer match the body.
    Check(co_await network.PostRequest(Address("set"), ToJson(request), Sign(request.deviceId + std::to_string(request.time))),
          "SaveUpload");
}

}
