/*
 * Fills up a reward with the tokens that are missing for one booster, then explains tokens in
 * three steps. A list of rewards is narrowed to the first one that isn't locked, and
 * CustomizeFreeReward does the rest once ShouldShowTokensTutor agrees.
 */
#include "level/boosters/TokensTutor.h"
#include "core/Installer.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "engine/object/Container.h"
#include "state/configs/IConfigProvider.h"
#include "state/wallet/TokensController.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const Installer tokensTutorInstaller("TokensTutor", [](Container& c) { c.Single<TokensTutor>().As<IRewardDisplayCustomizer>(); });

bool TokensTutor::ShouldShowTokensTutor() const {
    // Comes before the first use of tokens, so the token type isn't asked for while configs are
    // still loading.
    if (!configs.AllConfigsReady()) return false;
    const BoosterName booster = tokens->TutorialTokenType();
    return !tokens->IsTokensTutorPassed() && tokens->IsActive() && tokens->ContainsToken(booster) && !tokens->IsTokenDisabled(booster) &&
           concentratedDevelopment.IsFeatureAllowed("TokensTutor");
}

void TokensTutor::CustomizeRewards(std::vector<RewardDisplayingModel>& rewards) {
    const auto shown = std::ranges::find_if(rewards, [](const RewardDisplayingModel& reward) { return !reward.IsLockedRewards; });
    if (shown != rewards.end()) CustomizeFreeReward(shown->CashData);
}

/// The missing tokens are paid at once, and the lesson counts as seen with them: it must not pay a second time.
void TokensTutor::CustomizeFreeReward(CashData& reward) {
    if (!ShouldShowTokensTutor()) return;
    const BoosterName booster = tokens->TutorialTokenType();
    // With 10 tokens to a booster and 4 in the reward, extra is 6: the wallet gets 6 and the card
    // shows 10. A reward with 10 or more stays as it is and is still explained.
    const int needed = tokens->GetTokensToBooster(booster), extra = needed - reward.GetToken(booster);
    tokens->NotifyTokensTutorWatched();
    if (extra > 0) {
        CashData missing;
        missing.CashId = "TutorExtraTokens";
        missing.SetToken(booster, extra);
        wallet.Payroll(missing, {"tokens_tutor", "chest_window"});
        reward.SetToken(booster, needed);
    }
    const auto step = [](const char* term) { return LessonStep{.says = term, .at = {"token"}, .tap = LessonTap::Anywhere}; };
    Explain(ItemIds::TokenItemIds().Get(booster), "tokens", {step("Tokens/Tutor/1"), step("Tokens/Tutor/2"), step("Tokens/Tutor/3")}, 2);
}

}
