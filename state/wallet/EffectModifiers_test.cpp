/*
 * Follows one container through adding, a refused duplicate, the total by type, and a save and
 * load over old data.
 */
#include "state/wallet/EffectModifiers.h"
#include "engine/LogRecorder.h"
#include "messages/EffectModifiers.h"
#include <gtest/gtest.h>

namespace velmora {

TEST(EffectModifiers, OfOneTypeAreAddedUpAndSavedInThousandths) {
    LogRecorder log;
    const EffectModifierType type = EffectModifierType::FashionFeverWechselReward, other{1};
    CommonEffectModifiersContainer effects;
    EXPECT_EQ(effects.GetTotalModifier(type), EffectModifier());
    effects.AddModifier({type, "dress"}, {1.5f, 0});
    effects.AddModifier({type, "hat"}, {1.2345f, -0.0015f});
    effects.AddModifier({other, "hat"}, {9, 9});
    effects.AddModifier({type, "hat"}, {7, 7});
    EXPECT_NE(log.text.find("already exists!"), log.text.npos);
    // 1.5 and 1.2345 make 2.7345 times, which is 173.45 more than 100, less the small addition.
    // Neither the refused 7 nor the other type's 9 takes part.
    EXPECT_FLOAT_EQ(effects.GetTotalModifier(type).GetModificationDiff(100), 173.45f - 0.0015f);

    EffectModifierContainerProfileData saved;
    // Five old entries, so that saving three must reuse some and remove two.
    for (int i = 0; i < 5; ++i) saved.modifiers.Add();
    effects.WriteStateToProfileData(saved);
    effects.LoadFromProfileData(saved);
    EXPECT_EQ(saved.modifiers.size(), 3);
    // 1234.5 thousandths are cut to 1234, not rounded to 1235.
    EXPECT_FLOAT_EQ(effects.GetModifier({type, "hat"}).Multiplier, 1.234f);
    EXPECT_FLOAT_EQ(effects.GetModifier({type, "hat"}).Addition, -0.001f);
    EXPECT_EQ(effects.GetTotalModifier(other), (EffectModifier{9, 9}));
}

}
