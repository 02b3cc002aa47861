#include "level/comments/CharacterCommentsController.h"
#include "level/upgrades/RecommendationController.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

namespace {

/// Somebody says once that an upgrade is overdue, when nobody has spoken for a while.
class ShowRecommendationCommentActivity : public LobbyStep {
public:
    bool IsWanted() const override {
        return comments.IsTimeToSpeak() && recommendations.IsShowRecommendationCommentAvailable(MainMenuType::Main) &&
               recommendations.RecommendedUpgradeId() != advised;
    }
    Task<> Show() override {
        advised = recommendations.RecommendedUpgradeId();
        comments.ShowCriticalRecommendationComment();
        return {};   // nobody has to wait for it
    }

private:
    std::string advised;
    CharacterCommentsController& comments = Inject();
    RecommendationController& recommendations = Inject();
};
const LobbySteps<ShowRecommendationCommentActivity> generator;

}

}
