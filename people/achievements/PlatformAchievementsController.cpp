/*
 * Reports achievement progress to the platform's game services as one fraction over all stages. A
 * change is passed on at once outside a level; during a level it is skipped, and leaving the level
 * reports the whole set to make up for it.
 */
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/time/Ticker.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "people/achievements/AchievementsProgressController.h"
#include "platform/IGameServicesPlatform.h"

namespace velmora {

namespace {

/// Tells the device how far the player's achievements are. While he plays a level it does not disturb him.
class PlatformAchievementsController : public Object {
public:
    PlatformAchievementsController() {
        Listen<&PlatformAchievementsController::OnProgressChanged>(achievements.OnAchievementProgressModified);
        Listen<Level_Out, &PlatformAchievementsController::ReportAll>();
    }

private:
    void OnProgressChanged(const Ref<Achievement>& achievement) {
        if (!ticker.IsLevelPlayed()) Report(*achievement);
    }
    void ReportAll() {
        for (const Owned<Achievement>& achievement : achievements.Achievements()) Report(*achievement);
    }
    /// One that begins anew after its last stage is never complete.
    void Report(const Achievement& achievement) {
        // Finished stages plus the share of the current one, over the number of stages: stage 1 of
        // 3, half done, gives (1 + 0.5) / 3 = 0.5.
        const float progress = (float(achievement.Stage()) + achievement.Progress().Share()) / float(achievement.StageCount());
        if (progress <= 0) return;
        const AchievementMetaData& data = achievement.MetaData;
        // Anything not completed stays below 1, even if the sum reaches it, so the platform is not
        // told that it is done.
        platform.SetAchievementProgress(data.Id, achievement.IsCompleted() ? 1 : std::min(progress, 0.999f),
                                        texts.Get(data.NameLocalizationKey));
    }

    AchievementsProgressController& achievements = Inject();
    IGameServicesPlatform& platform = Inject();
    Ticker& ticker = Inject();
    Texts& texts = Inject();
};

const Installer platformAchievementsControllerInstaller("PlatformAchievementsController",
                                                        [](Container& c) { c.Single<PlatformAchievementsController>(); });
}

}
