/*
 * Fills one trophy of the list from its achievement. Set does the work: it chooses the stage to
 * show, lets ShowStage write words, count and keys, then settles metal, reward and buttons. The
 * achievement and the metal are kept from one Set to the next, because Shine is played only for a
 * change on the same trophy. Presses are handed on through the callbacks with the item itself; no
 * reward is taken here.
 */
#include "people/achievements/AchievementItem.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "people/achievements/Achievement.h"

namespace velmora {

/// Dull, bronze, silver and gold.
static constexpr Color metals[] = {{142, 124, 196}, {242, 162, 104}, {221, 233, 250}, {255, 212, 58}};

void AchievementItem::Describe(Fields& f) {
    f(FIELDS(nameLabel, descriptionLabel, counterLabel, rewardLabel, trophy, achievementIcon, progressFillImage, progressObject,
             completedObject, glow, keys, takeRewardButton, completeButton));
}

void AchievementItem::OnCreate() {
    Listen<&AchievementItem::PressTake>(takeRewardButton->OnClick);
    Listen<&AchievementItem::PressComplete>(completeButton->OnClick);
}

bool AchievementItem::TakeRewardButtonEnabled() const { return takeRewardButton->IsActive(); }
Vec2 AchievementItem::Present() const { return Layout::OnScreen(*takeRewardButton->node).Centre(); }

void AchievementItem::Set(Achievement& achievement, bool isSeen) {
    // Read before anything below changes: shown, metal and the take button still hold what the
    // last Set left there, and the last line compares with it.
    const bool isSame = shown == Ref<Achievement>(&achievement), hadReward = TakeRewardButtonEnabled();
    shown = &achievement;
    const int before = metal, stages = achievement.StageCount();
    const bool hasReward = achievement.HasAvailableRewards(), isNews = hasReward || !isSeen;
    const bool isDone = achievement.IsCompleted() && !isNews;
    // News steps back to the stage that was just completed. With 3 stages, Stage() 2 gives 1, 3
    // gives 2, and 0 goes round to 2. Without news a completed achievement stays at its last
    // stage, so the index is valid in each case.
    const int stage = isNews ? (achievement.Stage() + stages - 1) % stages : std::min(achievement.Stage(), stages - 1);
    ShowStage(stage, isDone ? stages : stage);
    // Has to follow ShowStage, which has written the present count into the same label and bar.
    if (isNews)
        ShowCount(achievement.Progress(stage).Target, achievement.Progress(stage).Target);   // it was reached, whatever came after it
    // A single stage takes its metal from the share: half the way is 1.5, so bronze, and a full
    // share is held at silver. With 5 stages, stage 0 is dull, 1 to 3 are bronze and 4 is silver.
    // Gold is kept for an achievement that is completed, seen and has no reward waiting.
    if (stages == 1 && !isDone) SetMetal(isNews ? 2 : std::min(int(achievement.Progress().Share() * 3), 2));
    else SetMetal(isDone ? 3 : stage == 0 ? 0 : std::clamp(stage * 3 / stages, 1, 2));

    const CashData reward = hasReward ? achievement.AvailableRewards() : achievement.StageData(stage).Cash;
    rewardLabel->SetActive(!isDone && reward.GetCrystals() > 0);
    rewardLabel->SetText(Format("{0}", reward.GetCrystals()));
    progressObject->SetActive(!isDone);
    completedObject->SetActive(isDone);
    glow->SetActive(hasReward);
    takeRewardButton->SetActive(hasReward);
    completeButton->SetActive(!isNews && !isDone && achievement.StageData().CompleteButtonAction != CompleteButtonAction::None);
    // An item that is given another achievement must not shine just because that one has a better
    // metal.
    if (isSame && (metal > before || (hadReward && !hasReward))) Shine();
}

void AchievementItem::ShowStage(int stage, int completed) {
    const int stages = shown->StageCount();
    const AchievementProgress progress = shown->Progress(stage);
    trophy->SetSprite(Format("pictures/trophies/{0}", shown->MetaData.Shape));
    achievementIcon->SetSprite(shown->MetaData.Icon);
    nameLabel->SetTerm(shown->MetaData.NameLocalizationKey);
    descriptionLabel->SetTerm(shown->StageData(stage).DescrLocalizationKey, {{"amount", progress.DescriptionAmount}});
    ShowCount(progress.Count, progress.Target);
    // A single stage needs no keys. Otherwise there is one for each stage, as far as there are
    // keys, and those before the shown stage are bright.
    for (int i = 0; i < int(keys.size()); ++i) {
        keys[std::size_t(i)]->SetActive(stages > 1 && i < stages);
        keys[std::size_t(i)]->alpha = i < completed ? 1 : 0.25f;
    }
}

void AchievementItem::ShowCount(int count, int target) {
    // A count beyond its target is written as the target: 12 of 10 reads "10/10". A target of 0
    // leaves the bar empty instead of dividing by it.
    counterLabel->SetText(Format("{0}/{1}", std::min(count, target), target));
    progressFillImage->SetFill(target > 0 ? std::min(float(count) / float(target), 1.0f) : 0);
}

// newMetal is an index into metals, so it has to lie between 0 and 3.
void AchievementItem::SetMetal(int newMetal) {
    metal = newMetal;
    trophy->SetInk(metals[metal]);
    achievementIcon->node->alpha = metal > 0 ? 1 : 0.6f;
}

void AchievementItem::Shine() {
    Sound::Play(AudioEvent::StarGaining);
    Tween::Punch(trophy->node, 0.3f, 0.7f).Play();
    trophy->node->turn = -12;
    Tween::Turn(trophy->node, 0, 0.7f).Ease(Ease::OutBack).Play();
}

void AchievementItem::PressTake() { OnTakeRewardButton(this); }
void AchievementItem::PressComplete() { OnCompleteButton(this); }

}
