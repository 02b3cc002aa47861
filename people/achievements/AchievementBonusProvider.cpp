/*
 * Lets a bonus code push an achievement forward. The text after the prefix is the id of the
 * achievement, which the progress controller looks up. The count is cut to the room that is left
 * both when the bonus is shown and when it is gained, since progress may be made in between.
 */
#include "core/Installer.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "people/achievements/AchievementsProgressController.h"
#include "platform/bonuses/BonusProviders.h"

namespace velmora {

namespace {

constexpr std::string_view achievementCodePrefix = "A=";

/// "A=guests": so many guests more on the way to that trophy.
class AchievementBonusProvider : public IBonusProvider {
public:
    bool IsBonusValid(const std::string& code, int) const override {
        const Achievement* achievement = Find(code);
        return achievement && !achievement->IsCompleted();
    }
    // The code must have passed IsBonusValid, as the achievement is used here without a test.
    // Count keeps the number as it came and only the text is cut: a count of 8 with room for 5
    // reads "+5".
    RewardingBonus GetRewardingBonus(const BonusState& state) const override {
        const Achievement& achievement = *Find(state.code);
        RewardingBonus bonus{.BonusId = state.id, .Code = state.code, .ObjectId = state.objectId, .Count = state.cnt};
        bonus.ExtraItems = {{.SpriteBig = achievement.MetaData.Icon,
                             .SpriteSmall = achievement.MetaData.Icon,
                             .TooltipKey = achievement.MetaData.NameLocalizationKey,
                             .CounterText = Format("+{0}", RestrictCount(achievement, state.cnt))}};
        return bonus;
    }
    void Gain(const RewardingBonus& bonus) override {
        if (Achievement* achievement = Find(bonus.Code)) achievement->Advance(RestrictCount(*achievement, bonus.Count));
    }

private:
    /// No more than it can still use. Nothing from outside takes anything away.
    static int RestrictCount(const Achievement& achievement, int count) { return std::clamp(count, 0, achievement.Room()); }

    Achievement* Find(const std::string& code) const {
        // "A=guests" looks for the id "guests". Both another prefix and an unknown id end in null.
        return code.starts_with(achievementCodePrefix) ? achievements->GetAchievement(code.substr(achievementCodePrefix.size())) : nullptr;
    }

    Lazy<AchievementsProgressController> achievements = Inject();
};

const Installer achievementBonusProviderInstaller("AchievementBonusProvider",
                                                  [](Container& c) { c.Single<AchievementBonusProvider>().As<IBonusProvider>(); });
}

}
