/*
 * Starts a whole game for the tests of the house and gives them short ways to act in it.
 * HousePlayer loads the game from a folder, puts the player on a level and lets some frames run;
 * after that Pay, Pass and Play move money and time. OtherSettings stands in for the remote
 * settings and answers the keys it was given itself.
 */
#pragma once
#include "app/GameServices.h"
#include "core/IStateProvider.h"
#include "core/time/TimeController.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "headquarters/Headquarters.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/LoadGameState.h"
#include <gtest/gtest.h>

namespace velmora {

/// Remote settings that say something else.
struct OtherSettings : RemoteSettingsProvider {
    // Keys that are not in the list go on to the real provider.
    Task<std::string> GetStringAsync(std::string key) override {
        if (const std::string* other = said.Find(key)) co_return *other;
        co_return co_await RemoteSettingsProvider::GetStringAsync(key);
    }
    OrderedMap<std::string, std::string> said;
};

/// Somebody who has got far enough for the house, or has finished all hotels.
struct HousePlayer {
    // The house is made by Start, which already uses the game, the settings and the container.
    // These must therefore stay declared above it.
    explicit HousePlayer(const std::string& saves, LevelId level = {0, 1, 6}, OrderedMap<std::string, std::string> said = {})
        : house(Start(saves, said)), wallet(game.Get<WalletController>()) {
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel(level);
        Play(2.5);
    }
    Headquarters& Start(const std::string& saves, OrderedMap<std::string, std::string> said) {
        // The folder and the settings have to be in place before the state is loaded, as loading
        // may already read them.
        Folders::SetPersistent(saves);
        settings.said = said;
        outside.Single(settings).As<IRemoteSettingsProvider>();
        LoadGameState(game);
        return game.Get<Headquarters>();
    }
    void Play(double seconds) {
        // Steps of a tenth of a second, so Play(2.5) runs 25 frames. Background work is awaited
        // before each, so its results don't depend on the speed of the machine.
        for (int i = 0; i < seconds * 10; ++i) {
            Background::WaitForAll();
            Loop::Frame(0.1);
            game.Get<GameState>().Update();
        }
    }
    void Pass(double hours) {
        // Moves only the clock; the 11 frames after it let the game notice.
        game.Get<TimeController>().DebugMove(TimeSpan::FromHours(hours));
        Play(1.1);
    }
    // The id has to exist, here as in Lot: neither checks what it finds.
    const DecorData& Thing(std::string_view id) { return *house.data.FindDecor(id); }
    const HQShopItem& Lot(std::string_view look) {
        return *std::ranges::find_if(house.data.shopData.shopItems, [&](const HQShopItem& lot) { return house.SoldLook(lot).id == look; });
    }
    int Count(std::string_view item) { return wallet.GetItemCount(item); }
    void Pay(const CashData& reward) { wallet.Payroll(reward, {"test"}); }

    GameServices game;
    OtherSettings settings;
    Container outside;
    Headquarters& house;
    WalletController& wallet;
};

inline constexpr std::string_view coin = ItemIds::HeadquartersCoin, compliment = ItemIds::HeadquartersPrestigePoint;

}
