/*
 * Declares the window that lists achievements, with a handler for each of a row's two buttons.
 * Setup builds the list and the other methods only read it.
 */
#pragma once
#include "people/achievements/AchievementItem.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AchievementsProgressController;
class CompleteButtonCommand;
class Lesson;
class ResourceFlyingController;
class ScrollList;
class Texts;

/// The cabinet in which the player's trophies stand. Those with a present come first.
class AchievementsWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void HandleWindowShown() override;

private:
    std::vector<Ref<Achievement>> InOrder() const;
    void Fill(AchievementItem& item, int index);
    void TakeReward(const Ref<AchievementItem>& item);
    void Complete(const Ref<AchievementItem>& item);
    void UpdateProgressLabel();
    Task<> ShowIncreasedStages();
    Task<> ShowTutor(Ref<AchievementItem> item);

    // Element n belongs to row n of the scroll. An entry can become empty while the window is
    // open, which Fill checks before using it.
    std::vector<Ref<Achievement>> listed;
    Ref<ScrollList> scroll;
    Ref<AchievementItem> achievementItem;
    Ref<Text> completedCountLabel;

    AchievementsProgressController& achievements = Inject();
    CompleteButtonCommand& complete = Inject();
    ResourceFlyingController& resources = Inject();
    Texts& texts = Inject();
};

}
