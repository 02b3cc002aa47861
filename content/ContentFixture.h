/*
 * Gives content tests a container filled with services that fetching needs, a folder of assets
 * made for the test and a network switched by hand. Frame plays one turn of the main loop and
 * moves the clock by a fixed step; Finish repeats it until a task is done. Entry and CatalogOf
 * write catalogs as JSON, for a server to send or a test to load.
 */
#pragma once
#include "content/bundles/BundlesController.h"
#include "core/EventManager.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/network/NetworkController.h"
#include "engine/LogRecorder.h"
#include "engine/asset/Assets.h"
#include "engine/file/Digest.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/net/LocalServer.h"
#include "engine/object/Container.h"
#include "engine/task/Background.h"
#include <gtest/gtest.h>

namespace velmora {

/// A network that is there when the test says so.
struct TestNetwork : Object, INetworkInfoProvider {
    NetworkReachability ConnectionType() const override { return NetworkReachability::ReachableViaLocalAreaNetwork; }
    bool IsNetworkReachable() const override { return isOnline; }
    bool IsNetworkPhysicalActive() const override { return isOnline; }
    bool IsNetworkReachabilityValid() const override { return true; }
    Task<bool> ForceUpdateNetworkReachability() override { co_return isOnline; }
    TimeSpan TimeSinceReachabilityUpdated() const override { return {}; }
    OverrideNetworkReachabilityState GetOverride() const override { return {}; }
    void SetOverride(OverrideNetworkReachabilityState) override {}

    void Set(bool online) {
        isOnline = online;
        // Fired after the flag is set, so a listener that asks the network back sees the new
        // state. The connection type stays the local one even when offline.
        EventManager::Fire(Network_ConnectionStatusChanged{online, ConnectionType()});
    }
    bool isOnline = true;
};

/// For tests of content: a game with a folder of assets of its own, and what it needs to fetch more.
struct ContentFixture : testing::Test, Object {
    ContentFixture() {
        container.Single(network).As<INetworkInfoProvider>();
        container.Single<Http>();
        container.Single<NetworkController>();
        container.Single(assets);
        container.Single<BundlesController>();
    }

    static void Frame(double seconds = 1 / 64.0) {
        // Background work is waited for first, so what it has posted to the main thread runs in
        // this same turn, and tasks then update with the clock already moved.
        Background::WaitForAll();
        MainThread::RunPosted();
        Clock::Advance(seconds);
        Tasks::Update();
    }
    template <class T> static T Finish(Task<T> task) {
        while (!task.IsDone()) Frame();
        // The finished task is awaited once more to take its value out. Read has nothing left to
        // wait for, so it ends within the call and value is filled before it is moved out. T must
        // have a default value.
        struct Reader : Object {
            Task<> Read(Task<T> from) { value = co_await from; }
            T value{};
        } reader;
        reader.Read(std::move(task));
        return std::move(reader.value);
    }
    static void Finish(Task<> task) {
        while (!task.IsDone()) Frame();
    }

    static std::string Entry(const std::string& address, const std::string& content) {
        return Format(R"({"address": "{0}", "size": {1}, "sha256": "{2}"})", address, content.size(), ToHex(Sha256(content)));
    }
    static std::string CatalogOf(const std::vector<std::pair<std::string, std::string>>& files, const std::string& groups = "") {
        std::string entries;
        for (const auto& [address, content] : files) entries += (entries.empty() ? "" : ", ") + Entry(address, content);
        return R"({"files": [)" + entries + R"(], "groups": {)" + groups + "}}";
    }

    LogRecorder log;
    TestNetwork network;
    TemporaryFolder folder;
    Container container;
    // Its paths are built from folder, so it must stay declared after it.
    Assets assets{folder / "assets", folder / "cache"};
};

}
