/*
 * A debug page with one row for each achievement, from which a tester can move it on, reset it or
 * forget them all. The buttons go through Advance and the controller's own methods, and write
 * nothing to the save themselves.
 */
#include "core/debug/DebugPage.h"
#include "engine/asset/Texts.h"
#include "people/achievements/AchievementsProgressController.h"
#include "people/achievements/ShowAchievements.h"

namespace velmora {
namespace {

/// Takes nobody through four thousand wishes.
class AchievementsPanel : public DebugPage {
    void List(DebugRows& rows) override {
        if (achievements.Achievements().empty()) return void(rows.Text("Achievements data isn't ready."));
        rows.Button("Look at them", [this] {
            show.Open("debug");
            CloseScreen();
        });
        for (const Owned<Achievement>& achievement : achievements.Achievements()) {
            const AchievementProgress progress = achievement->Progress();
            // The buttons are pressed long after the loop has ended, so they keep this reference
            // by value. "Next stage" adds just what is missing: at 7 of 10 it advances by 3.
            const Ref<Achievement> one = &*achievement;
            rows.Text("{0}: stage {1} of {2}, {3}/{4}", texts.Get(one->MetaData.NameLocalizationKey), one->Stage(), one->StageCount(),
                      progress.Count, progress.Target)
                .Button("+1", [one] { one->Advance(1); })
                .Button("Next stage", [one] { one->Advance(one->Progress().Target - one->Progress().Count); })
                .Button("Reset", [one] { one->DebugReset(); });
        }
        rows.Button("Forget all", [this] { achievements.DebugForget(); });
    }

    AchievementsProgressController& achievements = Inject();
    ShowAchievements& show = Inject();
    Texts& texts = Inject();
};

const DebugPageEntry achievementsPage("Achievements", TypeOf<AchievementsPanel>());
}
}
