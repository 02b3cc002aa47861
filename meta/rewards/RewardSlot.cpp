/*
 * Shows one item of a reward and, for tokens, plays how they fill the bar of their booster.
 * SetItemVisualData decides whether the item counts as a token; TurnOverAndCount then flips the
 * slot and moves the tokens over, emptying the bar at each completed booster. A lesson can hold a
 * full bar through staysFull.
 */
#include "meta/rewards/RewardSlot.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Text.h"
#include "state/wallet/TokensController.h"
#include <cmath>

namespace velmora {

static constexpr float turnTime = 0.15f, counterDuration = 1;
static constexpr double untilCounting = 0.5, activation = 0.7;   // seconds

void RewardSlot::Describe(Fields& f) {
    ItemWidgetOverridable::Describe(f);
    f(FIELDS(lock, tokenRoot, tokensBar, tokenBarText, tokenCounter));
}

void RewardSlot::SetItemVisualData(const ItemVisualData& item) {
    ItemVisualData shown = item;
    if (item.ItemType == ItemIds::ItemType::Avatar) shown.CounterText = texts.Get("Advertising/NoAdsOffer/Slot/AvatarTag");
    ItemWidgetOverridable::SetItemVisualData(shown);
    token = ItemIds::TryGetTokenName(item.ItemName).value_or(BoosterName::None);
    // A token unknown to the controller is shown as a plain item.
    if (token != BoosterName::None && !tokens->ContainsToken(token)) token = BoosterName::None;
    tokenRoot->SetActive(false);
}

Task<> RewardSlot::Count(bool isCredited) {
    const int needed = tokens->GetTokensToBooster(token);
    // Works back to what he had before. With 10 needed, 5 coming and 2 left after crediting, 2 - 5
    // = -3 becomes 7: the bar fills from 7 to 10, empties and ends at 2.
    int coming = VisualData().ItemCount, has = tokens->GetTokensCount(token) - (isCredited ? coming : 0);
    while (has < 0) has += needed;   // they have made boosters since
    co_await Tween::Scale(node, {0, 1}, turnTime).Play().Ended();
    tokenRoot->SetActive(true);
    ShowTokens(float(has), float(coming));
    co_await Tween::Scale(node, 1, turnTime).Play().Ended();
    co_await RealSeconds(untilCounting);
    for (const int all = coming; coming > 0;) {
        const int step = std::min(coming, needed - has);
        auto show = [this, has, coming](float added) { ShowTokens(float(has) + added, float(coming) - added); };
        // Each step takes its share of one second: 3 of 5 tokens take 0.6, the other 2 take 0.4.
        co_await Tween::Value(0, float(step), counterDuration * float(step) / float(all), show).For(this).Play().Ended();
        has += step;
        coming -= step;
        if (has < needed) continue;
        co_await Until([this] { return !staysFull; });
        Tween::Punch(node, 0.3f, float(activation), 3).Play();   // a booster is complete
        co_await RealSeconds(activation);
        ShowTokens(float(has = 0), float(coming));
    }
}

void RewardSlot::ShowTokens(float has, float stillComing) {
    const int needed = tokens->GetTokensToBooster(token);
    tokensBar->box.fill = has / float(needed);
    tokenBarText->SetText(Format("{0}/{1}", int(has), needed));
    // Rounded up while the bar's text is rounded down, so the two add up: halfway from 7 to 8 with
    // 3 coming, they read 7 and +3.
    tokenCounter->SetText(stillComing < 1 ? "" : Format("+{0}", int(std::ceil(stillComing))));
}

}
