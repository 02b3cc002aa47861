/*
 * Reads settings from a temporary folder through the container, as a user of the interface would,
 * and expects the answers as soon as the calls return.
 */
#include "state/configs/RemoteSettingsProvider.h"
#include "engine/asset/Assets.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Container.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Reader : Object {
    Task<> Read(std::string key) { value = co_await settings.GetStringAsync(std::move(key)); }
    Task<> ReadKeys() { keys = co_await settings.GetKeysAsync(); }
    IRemoteSettingsProvider& settings = Inject();
    // Tells a read that has not finished from one that answered with an empty string.
    std::string value = "unread";
    std::vector<std::string> keys;
};

}

TEST(RemoteSettings, AnswerAtOnceFromTheFolder) {
    TemporaryFolder folder;
    WriteWhole(folder / "Configs/RemoteSettings/DailyBonus.json", "{\r\n}\n");
    // It lies outside the settings folder, so it must be neither readable nor among the keys.
    WriteWhole(folder / "Configs/Other.json", "{}");
    Assets assets(folder / "", folder / "cache");
    Container container;
    container.Single(assets);
    container.Single<RemoteSettingsProvider>().As<IRemoteSettingsProvider>();
    container.Single<Reader>();
    Reader& reader = container.Get<Reader>();

    reader.Read("DailyBonus");
    // The two line feeds are gone, and five characters have become three.
    EXPECT_EQ(reader.value, "{\r}");
    reader.Read("Other");
    EXPECT_EQ(reader.value, "");
    reader.ReadKeys();
    EXPECT_EQ(reader.keys, std::vector<std::string>{"DailyBonus"});
}

}
