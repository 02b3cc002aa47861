/*
 * Shows in the windows around a level what it does for the daily tasks, likes and coins of the
 * Fashion Weeks. When a level starts, FashionFeverLevelTasks notes the open tasks with their
 * counts, and the coins. FashionFeverLevelView later compares these notes with the models: before
 * a level it shows the present state, after a win it plays the way from old to new, and at a
 * second chance it shows what would be lost. The installer at the end offers widgets and tooltip
 * to the general level windows.
 */
#include "events/fashion/FashionFeverLevelWidgets.h"
#include "core/AtStart.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "events/fashion/FashionFeverTasksWindow.h"
#include "meta/levels/ISecondChanceCloseTooltipProvider.h"
#include "meta/levels/LevelInPlay.h"
#include "people/wardrobe/Wardrobe.h"
#include "ui/external/LevelWidget.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/AnimatedProgressBar.h"

namespace velmora {

template struct Components<FashionFeverLevelView>;

// Has to exist before a level starts, since a start that comes earlier is not noted.
FashionFeverLevelTasks::FashionFeverLevelTasks() {
    Listen<Level_Started, &FashionFeverLevelTasks::OnLevelStarted>();
    Listen<&FashionFeverLevelTasks::OnDoubled>(tasks.factors.OnDoubled);
}

// Without a running event or outside its hotels, hotel is -1 and the list stays empty. The
// configId is kept with each count so that an exchanged task can be recognised later.
std::vector<FashionFeverLevelTasks::Line> FashionFeverLevelTasks::Open() const {
    std::vector<Line> lines;
    const int hotel = event.IsRunning() ? event.CurrentHotel() : -1;
    for (int slot = 0; hotel >= 0 && slot < tasks.SlotsCount(); ++slot)
        if (const FashionTaskSlot now = tasks.At(hotel, slot); now.IsOpen()) lines.push_back({hotel, slot, now.task->configId, now.count});
    return lines;
}

// Must run before the level changes anything, as the win window starts its bars from these values.
// Clearing isDoubled keeps a doubling from an earlier level from being played again.
void FashionFeverLevelTasks::OnLevelStarted() {
    played = Open();
    isDoubled = false;
    coins = event.IsRunning() && event.CurrentHotel() >= 0 ? tasks.factors.Coins() : 0;
}

// Read live and not from the notes, so one figure serves as the gain after a win and as the stake
// before giving up.
int FashionFeverLevelTasks::Likes() const {
    return event.IsRunning() && event.CurrentHotel() >= 0 ? level.Earned(ObjectiveType::Likes) : 0;
}

// How they look

void FashionFeverLevelView::Describe(Fields& f) {
    f(FIELDS(isWon, isAtStake, rows, allDone, coinsBar, likesText, stakeText, costumes, coinsInfo));
}

/// A task that was exchanged since then is another one.
std::vector<FashionFeverLevelTasks::Line> FashionFeverLevelView::Lines() const {
    // After a win the open tasks wouldn't do: one that the level has completed is due, so Open
    // would leave it out.
    std::vector<FashionFeverLevelTasks::Line> lines = isWon || isAtStake ? level.Played() : level.Open();
    std::erase_if(lines, [this](const auto& line) {
        const FashionTaskSlot now = tasks.At(line.hotel, line.slot);
        return !now.task || now.task->configId != line.configId || (isAtStake && now.atStake == 0);
    });
    return lines;
}

// Rows without a line are hidden, and lines beyond the last row are not shown.
void FashionFeverLevelView::OnEnable() {
    const auto lines = Lines();
    for (std::size_t i = 0; i < rows.size(); ++i) {
        rows[i]->SetActive(i < lines.size());
        if (i >= lines.size()) continue;
        FashionTaskSlot now = tasks.At(lines[i].hotel, lines[i].slot);
        // Only the local copy is changed. A task that went from 3 to 10 of 10 first appears at 3
        // and unfinished; PlayShowAnim then brings it to 10 and marks it done.
        if (isWon) now.isDue = false;   // until its bar has come there
        if (isAtStake) {                // as it would be after a won level
            // With 4 counted, 3 at stake and a target of 5, this shows 5 and a finished task.
            now.count = std::min(now.count + now.atStake, now.task->triggerCountTarget);
            now.isDue = now.count >= now.task->triggerCountTarget;
        }
        // The last argument is where the count begins. For open tasks it equals the present count.
        rows[i]->Show(now, tasks.RewardOf(lines[i].hotel, lines[i].slot), isAtStake ? now.count : lines[i].before);
    }
    allDone->SetActive(!isWon && !isAtStake && lines.empty());
    // After a win the bar starts from the coins noted at the start, capped at its full length: 620
    // with a maximum of 500 begins at 500.
    coinsBar->Init(float(isWon ? std::min(level.CoinsBefore(), tasks.factors.CoinsToDouble()) : tasks.factors.Coins()),
                   float(tasks.factors.CoinsToDouble()));
    likesText->SetText(Format("{0}{1}", isAtStake ? "-" : "+", level.Likes()));
    stakeText->SetTerm("FashionFever/SecondChance", {{"AMOUNT", level.Likes()}});
    coinsInfo->Init("FashionFever/Soft", {{"AMOUNT", tasks.factors.CoinsToDouble()}});
    Explain();
}

/// First those that go on, then those that are done.
Task<> FashionFeverLevelView::PlayShowAnim() {
    // Each wait may outlast the window, so IsRunning is asked again before rows or bar are
    // touched. The state of a task is read anew for every row, and rows whose count didn't change
    // are skipped.
    if (!isWon) co_return;
    const auto lines = Lines();
    for (bool isDue : {false, true})
        for (std::size_t i = 0; i < std::min(rows.size(), lines.size()); ++i) {
            const FashionTaskSlot now = tasks.At(lines[i].hotel, lines[i].slot);
            if (now.isDue != isDue || now.count == lines[i].before) continue;
            co_await rows[i]->Replay(now.count);
            if (!IsRunning()) co_return;
            if (isDue) rows[i]->ShowDone();
        }
    // A doubling is shown as a full bar before it falls: from 450 it goes to 500, bounces, and
    // then moves to the coins there are now, say 30. Without this step the bar would just shrink.
    if (level.IsDoubled()) {
        co_await coinsBar->InitAsync(coinsBar->MaxValue(), coinsBar->MaxValue());
        if (!IsRunning()) co_return;
        co_await Tween::Punch(coinsBar->node, 0.15f, 0.4f).Play().Ended();
    }
    if (IsRunning()) co_await coinsBar->InitAsync(float(tasks.factors.Coins()), coinsBar->MaxValue());
}

/// What the suits do for whoever owns them.
void FashionFeverLevelView::Explain() {
    // Writes one line for each suit that the player owns and that carries a buff, for both
    // characters. The heading depends on who wears it, the description on the buff. If no suit
    // qualifies, another text takes the place of the list.
    Texts& texts = Inject();
    std::string said;
    for (auto [who, term] : {std::pair(CharacterType::Rez, "FashionFever/FashionFeverBriff/SuitBuffBodyZuv"),
                             {CharacterType::Riruzo, "FashionFever/FashionFeverBriff/SuitBuffBodyMon"}})
        for (const WardrobePart* suit : wardrobe.List(who, WardrobePartType::Suit))
            if (const BuffName buff = wardrobe.GetBuffName(suit->id); wardrobe.Has(suit->id) && buff != BuffName::None)
                said += Format("<b>{0}</b>: {1}\n", texts.Get(term), texts.Get(Format("Boosters/{0}/Description", buff)));
    if (said.empty()) costumes->Init("FashionFever/FashionFeverBriff/None");
    else costumes->Init("FashionFever/FashionFeverBriff/Buffs", {{"BUFFS", said}});
}

namespace {

struct FashionFeverExternalWidget : LevelWidget {
    explicit FashionFeverExternalWidget(FashionFeverModel& event = Inject(), FashionFeverLevelTasks& level = Inject())
        : LevelWidget("FashionFever", Rows(event, level)) {}

private:
    // Static because it runs while the base class is still being built. The functions keep
    // references to event and level, so both must live as long as the widget. Play and win windows
    // get 1 or 0 for being in an event hotel, the two stake badges the number of likes.
    static std::vector<LevelWidgetRow> Rows(FashionFeverModel& event, FashionFeverLevelTasks& level) {
        const std::function<int()> isHere = [&event] { return event.IsRunning() && event.CurrentHotel() >= 0 ? 1 : 0; };
        return {{WidgetPlace::PlayWindow, "fashion/PlayWidget", isHere},
                {WidgetPlace::WinWindow, "fashion/WinWidget", isHere},
                {WidgetPlace::SecondChanceWindow, "fashion/StakeBadge", [&level] { return level.Likes(); }},
                {WidgetPlace::LevelExitWindow, "fashion/StakeBadge", [&level] { return level.Likes(); }}};
    }
};

/// Who gives up a second chance is told which tasks fall back.
class FashionFeverStakeTooltip : public ISecondChanceCloseTooltipProvider {
    std::string_view SettingsKey() const override { return "FashionFever"; }
    // Goes through the tasks noted at the level's start and needs just one with something at
    // stake. Likes alone don't bring up the tooltip.
    bool IsCanShow() override {
        for (const FashionFeverLevelTasks::Line& line : level.Played())
            if (tasks.At(line.hotel, line.slot).atStake > 0) return true;
        return false;
    }
    std::string Template() const override { return "widgets/fashion/StakeTooltip"; }
    FashionFeverDailyQuestsModel& tasks = Inject();
    FashionFeverLevelTasks& level = Inject();
};

// Each is a single object, so widgets, views and tooltip share the same notes of the level. The
// notes are also registered with AtStart, as they have to listen before a window asks for them.
const Installer levelWidgets("FashionFeverLevelWidgets", [](Container& c) {
    c.Single<FashionFeverLevelTasks>();
    c.Single<FashionFeverExternalWidget>().As<IExternalWidget>();
    c.Single<FashionFeverStakeTooltip>().As<ISecondChanceCloseTooltipProvider>();
    AtStart<FashionFeverLevelTasks>(c);
});
}

}
