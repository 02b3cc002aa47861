#pragma once
#include "core/StateController.h"
#include "messages/BoosterName.h"
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"

namespace velmora {

template <class T> class ApplicationConfig;
class BoostersController;
class IConcentratedDevelopment;
class IStateProvider;
class ProgressControllerFacade;

/// How many tokens make a booster.
class TokensDataSet : public ConfigDataSet {
public:
    struct TokensGeneral {
        LevelId unlockLevel;
        BoosterName tutorialTokenType = BoosterName::None;
        int userTokenMigrationVersion = 0;   // when it grows, what players hold is converted once
        void Describe(Fields& f) { f(FIELDS(unlockLevel, tutorialTokenType, userTokenMigrationVersion)); }
    };
    struct TokensData {
        int requiredQuantity = 0;
        bool disabled = false;
        void Describe(Fields& f) { f(FIELDS(requiredQuantity, disabled)); }
    };
    struct UserTokensModificationData {
        float tokensIncrease = 0, tokensDecrease = 0;   // a factor, then a divisor; 0 changes nothing
        void Describe(Fields& f) { f(FIELDS(tokensIncrease, tokensDecrease)); }
    };

    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(general, tokensDatas, tokensModificationDatas));
    }

    TokensGeneral general;
    OrderedMap<BoosterName, TokensData> tokensDatas;
    OrderedMap<BoosterName, UserTokensModificationData> tokensModificationDatas;
};

/// Tokens are parts of a booster: enough of them become one.
class TokensController : public Object {
public:
    TokensController();

    bool IsEnabled() const { return enabled; }
    bool IsUnlocked() const;
    bool IsActive() const { return IsEnabled() && IsUnlocked(); }
    bool ContainsToken(BoosterName booster) const;   // it is made of tokens
    /// One that has no data never becomes a booster.
    int GetTokensToBooster(BoosterName booster) const;
    bool IsTokenDisabled(BoosterName booster) const;
    int GetTokensCount(BoosterName booster) const;

    /// Which are explained to the player, once.
    BoosterName TutorialTokenType() const;
    bool IsTokensTutorPassed() const;
    void NotifyTokensTutorWatched();

private:
    void ConvertOldTokens();

    ApplicationConfig<TokensDataSet>& config = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& stateProvider = Inject();
    BoostersController& boosters = Inject();
    IConcentratedDevelopment& concentratedDevelopment = Inject();
    const bool enabled;
};

}
