/*
 * Shows what a level does to the score of a StreakEvent, in rows of the level windows, in a view
 * with a progress bar, and in a tooltip. All of them take their numbers from the event's Stake()
 * or NextStake() and keep no score of their own.
 */
#include "meta/track/StakeWidgets.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Text.h"
#include "meta/track/StreakEvent.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include <algorithm>

namespace velmora {

static int Get(const LevelStake& stake, StakeNumber number) {
    // For a score that fell from 12 to its floor 10, Gain is -2 and Loss is 2. Loss is the same
    // before the level ends, as it doesn't look at the score after it.
    if (!stake.counts) return 0;
    return number == StakeNumber::Worth ? stake.worth : number == StakeNumber::Gain ? stake.now - stake.before : stake.Loss();
}

/// Before some windows the level has not begun.
static LevelWidgetRow RowOf(StreakEvent& event, const StakeRow& row) {
    const bool isNext = row.place == WidgetPlace::PlayWindow || row.place == WidgetPlace::SuperHardLevelDeclineWindow;
    // The number is worked out whenever the row asks for it, so it follows the event. The event is
    // held by reference and must outlive the row.
    return {row.place, row.look,
            [&event, number = row.number, isNext] { return event.IsOpen() ? Get(isNext ? event.NextStake() : event.Stake(), number) : 0; }};
}

static std::vector<LevelWidgetRow> RowsOf(StreakEvent& event, const std::vector<StakeRow>& rows) {
    std::vector<LevelWidgetRow> all;
    for (const StakeRow& row : rows) all.push_back(RowOf(event, row));
    return all;
}

StakeWidget::StakeWidget(StreakEvent& event, std::string_view type, const std::vector<StakeRow>& rows)
    : LevelWidget(type, RowsOf(event, rows)) {}

void StakeView::Describe(Fields& f) { f(FIELDS(number, sign, isNext, counter, progressText, progressBar)); }

LevelStake StakeView::Stake() const { return isNext ? event.NextStake() : event.Stake(); }

void StakeView::OnEnable() {
    const LevelStake stake = Stake();
    counter->SetText(sign + std::to_string(Get(stake, number)));
    ShowProgress(stake.before);
}

/// On the way to the next present; after a lost level to the one that was next before it.
void StakeView::ShowProgress(int score) {
    int from = 0, to = 0;
    // With marks at 5, 10 and 20, a score of 7 gives from 5 and to 10: the text is 7/10 and the
    // bar 2 of 5. A fall from 12 to 4 keeps the stretch from 10 to 20, with 4/20 and an empty bar.
    // Above the last mark the last stretch stays, and the bar is full.
    for (const TrackMark& mark : event.Marks())
        if (from = to, to = mark.target; to > std::max(score, Stake().before)) break;
    progressText->SetText(Format("{0}/{1}", score, to));
    // At least 1, so that the bar has a length also when there are no marks.
    progressBar->Init(float(std::clamp(score, from, to) - from), float(std::max(to - from, 1)));
}

Task<> StakeView::PlayShowAnim() {
    const LevelStake stake = Stake();
    Tween::Punch(node, 0.06f, 0.5f).Play();
    if (stake.now != stake.before) Sound::Play(stake.now > stake.before ? AudioEvent::BPAddScore : AudioEvent::SomethingTaken);
    if (stake.now != stake.before)
        co_await Tween::Value(float(stake.before), float(stake.now), 0.9f, [this](float score) { ShowProgress(int(score)); })
            .For(this)
            .Play()
            .Ended();
}

bool StakeTooltipProvider::IsCanShow() { return event.IsOpen() && event.Stake().counts && event.Stake().Loss() > 0; }

}
