#pragma once
#include "app/GameServices.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "engine/object/Container.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "state/wallet/WalletController.h"
#include "tests/LoadGameState.h"
#include <map>

namespace velmora {

/// The game from its start on, with what an earlier one has saved. Where something is given, no other remote settings come.
struct OneStart : GameServices {
    OneStart() { Start(); }
    explicit OneStart(std::map<std::string, std::string> remote) {
        outside.Single(settings.emplace(std::move(remote))).As<IRemoteSettingsProvider>();
        Start();
    }
    ~OneStart() {
        for (Task<bool> saving = Get<GameState>().ForceSavePlayerState(); !saving.IsDone(); Loop::Frame(1 / 60.0)) Background::WaitForAll();
    }
    int Crystals() { return Get<WalletController>().Commons.CurrentCrystals(); }

private:
    void Start() {
        LoadGameState(*this);
        // Longer than a second, so that whatever looks around once a second has done so.
        for (int i = 0; i < 70; ++i) Get<DependenciesOfOptionalFeatures>().Prepare(), Background::WaitForAll(), Loop::Frame(1 / 60.0);
    }

    struct Settings : RemoteSettingsProvider {
        explicit Settings(std::map<std::string, std::string> said) : said(std::move(said)) {}
        Task<std::string> GetStringAsync(std::string key) override { co_return said[key]; }
        std::map<std::string, std::string> said;
    };
    std::optional<Settings> settings;
    Container outside;
};

}
