/*
 * Fills a scrolling list with the achievements whose location is ready, sorted by urgency, and
 * lets the player collect rewards or go on with a stage. Setup fixes the order and row indexes
 * then point into that list, so rows keep their places after a reward is taken. Once the window is
 * shown, either a lesson or a short wait comes first; after it all stages are marked as shown and
 * the rows are refreshed.
 */
#include "people/achievements/AchievementsWindow.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "meta/lessons/Lesson.h"
#include "people/achievements/AchievementsProgressController.h"
#include "people/achievements/CompleteButtonCommand.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowClass.h"
#include <algorithm>
#include <tuple>

namespace velmora {

static const WindowClass<AchievementsWindow> achievementsWindow;

void AchievementsWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(scroll, achievementItem, completedCountLabel));
}

void AchievementsWindow::Setup() {
    listed = InOrder();
    scroll->Show<AchievementItem>(int(listed.size()), *achievementItem, [this](AchievementItem& item, int index) { Fill(item, index); });
    scroll->node->scroll = {};
    UpdateProgressLabel();
}

std::vector<Ref<Achievement>> AchievementsWindow::InOrder() const {
    std::vector<Ref<Achievement>> all;
    for (const Owned<Achievement>& achievement : achievements.Achievements())
        if (achievements.IsAchievementLocationReady(*achievement)) all.push_back(&*achievement);
    // False sorts before true, so achievements with a reward lead, then those with unseen stages,
    // then unfinished ones. The share is negated to put the nearest to its goal first: 0.8 and 0.5
    // become -0.8 and -0.5. The name settles what is left equal.
    std::ranges::stable_sort(all, {}, [this](const Ref<Achievement>& one) {
        return std::tuple(!one->HasAvailableRewards(), achievements.CheckAchievementStagesShown(*one), one->IsCompleted(),
                          -one->Progress().Share(), texts.Get(one->MetaData.NameLocalizationKey));
    });
    return all;
}

void AchievementsWindow::Fill(AchievementItem& item, int index) {
    const Ref<Achievement>& achievement = listed[std::size_t(index)];
    if (!achievement) return;   // another save has been loaded
    item.Set(*achievement, achievements.CheckAchievementStagesShown(*achievement));
    Listen<&AchievementsWindow::TakeReward>(item.OnTakeRewardButton);
    Listen<&AchievementsWindow::Complete>(item.OnCompleteButton);
}

void AchievementsWindow::UpdateProgressLabel() {
    int count = 0, all = 0;
    for (const Ref<Achievement>& achievement : listed) {
        // A looped achievement starts over, so it has no final number of stages to count towards.
        if (achievement->MetaData.IsLooped) continue;
        count += std::min(achievement->Stage(), achievement->StageCount());
        all += achievement->StageCount();
    }
    completedCountLabel->SetTerm("Achievements/completionProgress", {{"count", count}, {"maxCount", all}});
}

void AchievementsWindow::HandleWindowShown() {
    const Ref<Node> first = scroll->ItemAt(0);
    const bool isNews = achievements.HasAvailableReward() || achievements.HasNotShownAchievementStages();
    if (first && isNews && !achievements.IsWindowTutorFinished()) Run(ShowTutor(first->Get<AchievementItem>()));
    else Run(ShowIncreasedStages());
}

Task<> AchievementsWindow::ShowIncreasedStages() {
    // The pause leaves the unseen marks up for a moment before they are cleared.
    co_await RealSeconds(1);
    achievements.SetAllAchievementsShown();
    scroll->Refresh();
}

Task<> AchievementsWindow::ShowTutor(Ref<AchievementItem> item) {
    {
        Lesson lesson("achievements_window");
        co_await RealSeconds(0.5);
        bool isSeen = co_await lesson.Step({.says = "Achievements/WindowTutor/Hostess/3", .at = {item->node}, .tap = LessonTap::Anywhere});
        // The item may be gone after the wait. When it holds a reward, taking it marks the tutor
        // as finished in TakeReward; without one, the other branch has to do so.
        if (isSeen && item && item->TakeRewardButtonEnabled())
            isSeen = co_await lesson.Step(
                {.says = "Achievements/WindowTutor/Hostess/4", .at = {item->node->FindNode("takeRewardButton")}, .isLast = true});
        else if (isSeen) achievements.SetWindowTutorFinished();
        if (isSeen) lesson.End();
    }
    co_await ShowIncreasedStages();
}

void AchievementsWindow::TakeReward(const Ref<AchievementItem>& item) {
    const Ref<Achievement> achievement = item->Shown();
    if (!achievement) return;
    // Read before the rewards are received, since afterwards the achievement no longer offers
    // them.
    const CashData reward = achievement->AvailableRewards();
    achievement->ReceiveAllAvailableRewards();
    achievements.SetAchievementShown(*achievement);
    achievements.SetWindowTutorFinished();
    if (!achievement->HasAvailableRewards())
        for (const auto& [id, amount] : reward.Items()) resources.Launch(id, amount, item->Present());
    scroll->Refresh();
}

void AchievementsWindow::Complete(const Ref<AchievementItem>& item) {
    if (item->Shown()) complete.Invoke(item->Shown()->StageData());
}

}
