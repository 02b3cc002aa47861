#include "level/boosters/TokensTutor.h"
#include "core/Installer.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "engine/object/Container.h"
#include "meta/lessons/Lesson.h"
#include "meta/rewards/PurchaseSuccessPresentWindow.h"
#include "meta/rewards/RewardSlot.h"
#include "state/configs/IConfigProvider.h"
#include "state/wallet/TokensController.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const Installer installer("TokensTutor", [](Container& c) { c.Single<TokensTutor>().As<IRewardDisplayCustomizer>(); });

static constexpr double longestWait = 20;   // for the window and its chest, in seconds

bool TokensTutor::ShouldShowTokensTutor() const {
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
    const int needed = tokens->GetTokensToBooster(booster), extra = needed - reward.GetToken(booster);
    tokens->NotifyTokensTutorWatched();
    if (extra > 0) {
        CashData missing;
        missing.CashId = "TutorExtraTokens";
        missing.SetToken(booster, extra);
        wallet.Payroll(missing, {"tokens_tutor", "chest_window"});
        reward.SetToken(booster, needed);
    }
    Explain(ItemIds::TokenItemIds().Get(booster));
}

Ref<RewardSlot> TokensTutor::FindSlot(const std::string& token) const {
    const Ref<PurchaseSuccessPresentWindow> window = windows.CurrentWindow<PurchaseSuccessPresentWindow>();
    if (!window || !window->IsShown()) return {};
    for (const Ref<RewardSlot>& slot : window->node->FindAll<RewardSlot>())
        if (slot->IsActive() && slot->VisualData().ItemName == token) return slot;
    return {};
}

Task<> TokensTutor::Explain(std::string token) {
    const double end = Clock::RealNow() + longestWait;
    co_await Until([this, token, end] { return FindSlot(token) || Clock::RealNow() > end; });
    co_await RealSeconds(1);   // now everything has landed
    if (!FindSlot(token)) co_return;
    Lesson lesson("tokens");
    for (const char* term : {"Tokens/Tutor/1", "Tokens/Tutor/2", "Tokens/Tutor/3"}) {
        const Ref<RewardSlot> slot = FindSlot(token);
        if (!slot) co_return;   // its window has gone
        co_await lesson.Step({.says = term, .at = {slot->node}, .tap = LessonTap::Anywhere});
    }
    lesson.End();
}

}
