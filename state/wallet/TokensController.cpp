/*
 * Answers what the settings and the save say about tokens: which boosters have them, how many make
 * one, how many the player holds. It also converts held tokens after the state has loaded, when
 * the settings carry a newer migration version than the save. Crediting and spending happen
 * elsewhere, in TokensWalletOperationsController, which asks this class for its rules.
 */
#include "state/wallet/TokensController.h"
#include "core/IStateProvider.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/events/StateEvents.h"
#include "messages/BoosterState.h"
#include "messages/BoostersState.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/BoostersController.h"
#include <cmath>
#include <limits>

namespace velmora {

static const SettingsEntry<TokensDataSet> tokenSettings("TokensSettings");

// The initializer reads concentratedDevelopment, so that member must stay declared before enabled.
// The answer is taken once; with the feature off nothing listens for the load and no tokens are
// converted.
TokensController::TokensController() : enabled(concentratedDevelopment.IsFeatureAllowed("Tokens")) {
    if (enabled) Listen<State_Loaded, &TokensController::ConvertOldTokens>();
}

bool TokensController::IsUnlocked() const { return progress.IsLevelReached(config.DataSet().general.unlockLevel, "Core"); }

bool TokensController::ContainsToken(BoosterName booster) const { return config.DataSet().tokensDatas.Has(booster); }

int TokensController::GetTokensToBooster(BoosterName booster) const {
    const TokensDataSet::TokensData* data = config.DataSet().tokensDatas.Find(booster);
    // The largest int serves as a price out of reach: Payroll divides the held tokens by it, and
    // any smaller count gives 0 boosters.
    return data ? data->requiredQuantity : std::numeric_limits<int>::max();
}

bool TokensController::IsTokenDisabled(BoosterName booster) const { return config.DataSet().tokensDatas.Get(booster).disabled; }
int TokensController::GetTokensCount(BoosterName booster) const { return boosters.FindBoosterState(booster).tokens; }

BoosterName TokensController::TutorialTokenType() const { return config.DataSet().general.tutorialTokenType; }
bool TokensController::IsTokensTutorPassed() const { return stateProvider.State().boosters.OrNew().tokensTutorPassed; }
void TokensController::NotifyTokensTutorWatched() {
    stateProvider.State().boosters.OrNew().tokensTutorPassed = true;
    StateChangedEvent::Fire();
}

/// Halves go to the even number.
void TokensController::ConvertOldTokens() {
    PlayerState& player = stateProvider.State();
    const int newest = config.DataSet().general.userTokenMigrationVersion;
    // A save whose version is equal or higher is left alone, so loading again cannot multiply the
    // tokens twice.
    if (player.boosters.OrNew().userTokensMigrationVersion >= newest) return;
    for (const auto& [booster, change] : config.DataSet().tokensModificationDatas) {
        BoosterState* owned = player.wallet.OrNew().boosters.Find(int(booster));
        if (!owned) continue;
        float tokens = float(owned->tokens);
        // Rounding follows the current floating-point mode, by default to the nearest with halves
        // to even: 5 * 1.5 = 7.5 gives 8, but 3 * 1.5 = 4.5 gives 4. With both values set, the
        // divisor works on the already rounded product.
        if (change.tokensIncrease > 0) tokens = std::nearbyint(tokens * change.tokensIncrease);
        if (change.tokensDecrease > 0) tokens = std::nearbyint(tokens / change.tokensDecrease);
        owned->tokens = int(tokens);
    }
    // Stored even if the player held nothing to convert, so tokens earned later under the new
    // settings stay as they are.
    player.boosters->userTokensMigrationVersion = newest;
    StateChangedEvent::Fire();
}

}
