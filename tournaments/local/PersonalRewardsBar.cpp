/*
 * Shows the current pack of presents as a progress bar and plays the points won since the player
 * last looked. Play moves the bar, Give credits each present the bar passes, and the score shown
 * is saved after each pack. While isPlaying is set, data updates leave the bar to Play, which
 * draws it once more when it ends.
 */
#include "tournaments/local/PersonalRewardsBar.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Text.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/rewards/RewardedMilestonesProgressBarView.h"
#include "tournaments/local/PersonalRewards.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

void PersonalRewardsBar::Describe(Fields& f) { f(FIELDS(bar, score, mania, maniaTimer, present)); }

void PersonalRewardsBar::OnEnable() {
    Listen<&PersonalRewardsBar::Refresh>(presents.OnDataUpdated);
    Listen<&PersonalRewardsBar::Refresh>(presents.Mania().OnRewardManiaStatusChanged);
    maniaTimer->CountDown([this] { return presents.Mania().GetRemainingTime(); });
    Refresh();
}

void PersonalRewardsBar::Refresh() {
    mania->SetActive(presents.Mania().IsActive());
    if (!isPlaying) ShowPack();
}

// Without milestones this asks for milestone -1; a target of -1 then makes the total in ShowPack
// negative, and the bar is hidden.
int PersonalRewardsBar::LastTarget() const { return presents.GetTargetScore(presents.GetMilestonesCount() - 1); }

/// Never beyond a present that still waits.
int PersonalRewardsBar::ShownScore() const {
    // A present not yet taken holds the shown score one point below its target, so that the bar
    // passes it again and Give is called. With targets 5, 10 and 20, a score of 12 and 5 taken, a
    // saved 12 is shown as 9.
    int shown = std::max(Shown().GetLastValue(presents.TournamentId()), presents.IterationStartScore());
    for (int i = 0; i < presents.GetMilestonesCount(); ++i)
        if (!presents.IsRewardReceived(i)) return std::min({shown, presents.GetScore(), presents.GetTargetScore(i) - 1});
    return shown;
}

void PersonalRewardsBar::ShowPack() {
    const int start = presents.IterationStartScore(), total = LastTarget() - start;
    bar->SetActive(total > 0);
    score->SetActive(total > 0);
    if (total <= 0) return;
    std::vector<RewardMilestone> milestones;
    for (int i = 0; i < presents.GetMilestonesCount(); ++i) {
        CashData reward = presents.GetPersonalReward(i);
        if (presents.Mania().IsActive()) reward.Add(presents.GetRewardManiaReward(i));
        milestones.push_back({.targetScore = float(presents.GetTargetScore(i) - start),
                              .isReceived = presents.IsRewardReceived(i),
                              .tooltip = present,
                              .tooltipParameters = {{"POINTS", presents.GetTargetScore(i) - start}},
                              .reward = std::move(reward)});
    }
    bar->RefreshView(std::move(milestones), float(total), float(ShownScore() - start));
    // The label has the real score, not the shown one, and stops at the total: 25 points in a pack
    // from 2 to 20 read 18/18.
    score->SetText(Format("{0}/{1}", std::min(presents.GetScore() - start, total), total));
}

bool PersonalRewardsBar::HasNews() const { return presents.GetMilestonesCount() > 0 && ShownScore() < presents.GetScore(); }

/// Goes on through as many packs as the score has reached.
Task<> PersonalRewardsBar::Play() {
    isPlaying = true;
    AtEnd played([bar = Ref<PersonalRewardsBar>(this)] {
        if (bar) bar->isPlaying = false;
    });
    std::optional<int> gained = presents.GetScore() - ShownScore();
    while (HasNews()) {
        const int pack = presents.IterationNum(), start = presents.IterationStartScore();
        const int now = std::min(presents.GetScore(), LastTarget());
        ShowPack();
        // Give may begin the next pack during this wait, so start and now are taken before it.
        // Only the first round passes the points gained; later ones pass 0.
        co_await bar->ShowProgressChange(float(now - start), [this](int milestone) { return Give(milestone); }, std::exchange(gained, 0));
        Shown().SetValue(presents.TournamentId(), now);
        SaveShown();
        // The same pack means that its last present was not taken. HasNews could stay true then,
        // and the loop would not end.
        if (presents.IterationNum() == pack) break;
    }
    ShowPack();
}

Task<> PersonalRewardsBar::Give(int milestone) {
    if (!presents.IsRewardAvailable(milestone)) co_return;
    const CashData won = presents.ReceiveReward(milestone);
    if (!won.IsEmpty()) co_await awards.GivingOutAwardAsync({.CashData = won, .ComesByItself = true});
}

}
