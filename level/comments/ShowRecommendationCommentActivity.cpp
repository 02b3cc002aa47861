#include "level/comments/CharacterCommentsController.h"
#include "level/upgrades/RecommendationController.h"
#include "ui/activities/ActivityGeneratorAggregator.h"

namespace velmora {

namespace {

/// Somebody says once that an upgrade is overdue, when nobody has spoken for a while.
class ShowRecommendationCommentActivity : public Object, public LegacyActivityBase {
public:
    FocusActivity TryGetActivity() override {
        if (!comments.IsTimeToSpeak() || !recommendations.IsShowRecommendationCommentAvailable(MainMenuType::Main)) return {};
        const std::string upgrade = recommendations.RecommendedUpgradeId();
        if (upgrade == advised) return {};
        return [this, upgrade] {
            advised = upgrade;
            comments.ShowCriticalRecommendationComment();
            return Task<>();   // nobody has to wait for it
        };
    }

private:
    static inline std::string advised;   // lobbies come and go
    CharacterCommentsController& comments = Inject();
    RecommendationController& recommendations = Inject();
};
const LobbyGenerator generator("ShowRecommendationCommentActivity", &LobbyGenerator::New<ShowRecommendationCommentActivity>);

}

}
