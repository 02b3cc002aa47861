#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Achievement;
class Button;
class Image;
class Text;

/// A trophy on its shelf. It is dull at first, and turns to bronze, silver and gold with its stages, or with the way to the only one.
class AchievementItem : public Component {
public:
    void Describe(Fields& f) override;

    /// One of which the player has not seen the latest stage shows the one before.
    void Set(Achievement& achievement, bool isSeen);
    CallbackList<Ref<AchievementItem>> OnTakeRewardButton, OnCompleteButton;
    const Ref<Achievement>& Shown() const { return shown; }
    bool TakeRewardButtonEnabled() const;
    Vec2 Present() const;   // from where it flies

protected:
    void OnCreate() override;

private:
    void ShowStage(int stage, int completed);
    void ShowCount(int count, int target);
    void SetMetal(int newMetal);
    void Shine();
    void PressTake();
    void PressComplete();

    Ref<Achievement> shown;
    int metal = 0;   // up to 3: gold

    Ref<Text> nameLabel, descriptionLabel, counterLabel, rewardLabel;
    Ref<Image> trophy, achievementIcon, progressFillImage;
    Ref<Node> progressObject, completedObject, glow;
    std::vector<Ref<Node>> keys;
    Ref<Button> takeRewardButton, completeButton;
};

}
