/*
 * Builds a running game for tests: faked remote settings, loaded saves, a level pushed far enough
 * forward, then some frames so that things can settle. The helpers look up the main expedition's
 * island at each call instead of keeping it, so they follow it if it is replaced. Play lets frames
 * run, while Pass moves the clock without any frame.
 */
#pragma once
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "engine/time/Clock.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionEnergy.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/Island.h"
#include "headquarters/TestHouse.h"
#include "shop/TestShop.h"

namespace velmora {

/// Make it before the player: a short expedition runs beside the long one, to the same island.
struct SecondIsland {
    GivenData<TemporaryExpeditionListDataSet> given{[] {
        TemporaryExpeditionListDataSet list;
        list.expeditionMainInfos.push_back({.ConfigPath = "Configs/ExpeditionRoomOne", .EventId = "room_one"});
        return list;
    }()};
};

/// Somebody who has got far enough for the first island, and stands on it.
struct IslandPlayer {
    explicit IslandPlayer(const std::string& saves, const std::string& setting = R"({"enabled": true})", const std::string& logbook = "")
        : wallet(game.Get<WalletController>()) {
        // The saves folder and the settings are in place before LoadGameState, so that the loaded
        // game starts from them.
        Folders::SetPersistent(saves);
        settings.said["ExpeditionEventRemoteData"] = setting;
        settings.said["ExpeditionMapRemoteData"] = R"({"enabled": false})";
        settings.said["ExpeditionBattlePassRemote"] = logbook;
        outside.Single(settings).As<IRemoteSettingsProvider>();
        LoadGameState(game);
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
        game.Get<DependenciesOfOptionalFeatures>().Prepare();
        Play(2.5);
    }
    void Play(double seconds) {
        // Ten frames of 0.1 to the second: 2.5 gives 25 frames. Background work is waited for
        // before each frame, which keeps a run repeatable.
        for (int i = 0; i < seconds * 10; ++i) {
            Background::WaitForAll();
            Loop::Frame(0.1);
            game.Get<GameState>().Update();
        }
    }
    void Pass(double seconds) {
        Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::FromSeconds(seconds));
        game.Get<ExpeditionEnergy>().Refill();
    }
    Expedition& Main() { return game.Get<Expeditions>().main; }
    Island& Here() { return *Main().TheIsland(); }
    // The id must be on the map, as the result is dereferenced unchecked.
    const Thing& At(std::uint64_t id) { return *Here().map.Find(id); }
    const CraftData& Recipe(const std::string& id) { return *std::ranges::find(Here().data.craftData, id, &CraftData::CraftId); }
    int Count(std::string_view item) { return wallet.GetItemCount(item); }
    void Pay(const CashData& reward) { wallet.Payroll(reward, {"test"}); }

    // The change is tried only if the payment went through.
    bool Work(std::uint64_t id) { return Here().Pay(At(id)) && Here().Change(At(id)); }
    bool Take(std::uint64_t station, const std::string& recipe) {
        // Takes the first production of that recipe with no time left; false if none is ready.
        for (const Production& made : Here().Productions(At(station)))
            if (made.recipe->CraftId == recipe && made.left <= TimeSpan()) return Here().Take(At(station), made.index);
        return false;
    }
    /// People talk, and he listens to all of it.
    void Listen() {
        while (const IslandDialog* dialog = Here().story.NextDialog()) Here().story.EndDialog(dialog->Id);
    }

    GameServices game;
    OtherSettings settings;
    Container outside;
    // Stands after game because it is initialised from it, and members are initialised in order of
    // declaration.
    WalletController& wallet;
};

}
