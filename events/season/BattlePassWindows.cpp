/*
 * Holds the season's smaller windows: its start, its rules, the sale of its ticket and the present
 * for an ad, with the button that leads from the lives window to the ticket. Shared behaviour sits
 * in the base windows, and the overrides here answer them with what the season model says at that
 * moment. The ticket's list, price and first present all come from that model.
 */
#include "events/season/BattlePassWindows.h"
#include "engine/asset/Texts.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "events/season/BattlePassModel.h"
#include "events/season/BattlePassRewardsByAdsController.h"
#include "events/season/BattlePassRoad.h"
#include "meta/lessons/Lesson.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/lobby/AdditionalWindow.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<BattlePassStartWindow> start;
static const WindowClass<BattlePassRulesWindow> rules;
static const WindowClass<PurchaseBattlePassTicketWindow> ticket;
static const WindowClass<BattlePassRewardByAdsWindow> byAds;
template struct Components<BattlePassTicketPlace, BattlePassAdditionalWindowWidget>;

// The start

void BattlePassStartWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(emblem, timer));
}

void BattlePassStartWindow::OnEnable() {
    AgreeWindowBase::OnEnable();
    // The season may be over by the time the window is enabled. It then leaves before it listens
    // to anything or starts the talk.
    if (!season.IsActive()) return Hide();
    Listen<&BattlePassStartWindow::OnSeasonEnded>(season.OnEventEnded);
    if (const DataFile<BattlePassSkinInfo> skin = season.Skin()) emblem->SetSprite(skin->ScoreItemSprite);
    timer->CountDown([this] { return season.EventEndTimeSpan(); });
    Run(Talk());
}

// Waits until the window is shown, then lets cook, hostess and cook speak in turn, in the words of
// the season's skin. Without a skin there is no talk.
Task<> BattlePassStartWindow::Talk() {
    co_await Until([this] { return IsShown(); });
    const DataFile<BattlePassSkinInfo> skin = season.Skin();
    if (!skin) co_return;
    Lesson lesson("battle_pass_starting_tutor");
    const LessonStep cook{.who = TalkerPortrait::Rez, .stands = TalkerAnchor::BottomLeft, .tap = LessonTap::Anywhere, .isDark = false};
    const LessonStep hostess{
        .who = TalkerPortrait::Riruzo, .stands = TalkerAnchor::BottomRight, .tap = LessonTap::Anywhere, .isDark = false};
    // The step comes in by value, so cook and hostess stay as they are and can be used again. The
    // comma sets the words first and then returns the copy.
    auto says = [](LessonStep who, const std::string& term) { return who.says = term, who; };
    std::vector<LessonStep> talk{says(cook, skin->CutsceneTutorTerm1), says(hostess, skin->CutsceneTutorTerm2),
                                 says(cook, skin->CutsceneTutorTerm3)};
    // The lesson is ended only when Play tells that it went through.
    if (co_await lesson.Play(std::move(talk))) lesson.End();
}

void BattlePassStartWindow::OnAgreeButtonClick() {
    AgreeWindowBase::OnAgreeButtonClick();
    ShowBattlePassRoad("start");
}

// The ticket

void PurchaseBattlePassTicketWindow::Describe(Fields& f) {
    TicketWindow::Describe(f);
    f(FIELDS(description));
}

void PurchaseBattlePassTicketWindow::OnEnable() {
    // Only a player without a ticket in the last hour reads the other text, since the ticket then
    // brings just what was reached.
    const bool isWhole = season.HasTicket() || !season.IsLastHour();
    description->SetTerm(isWhole ? "BattlePass/BattlePassBuyWindow/Text" : "BattlePass/BattlePassBuyWindow/Reached",
                         {{"amount", season.Data().battlePassMaxLivesIncreaseValue}});
    TicketWindow::OnEnable();
}

Pass& PurchaseBattlePassTicketWindow::Road() const { return season; }
std::string PurchaseBattlePassTicketWindow::OfferId() const { return season.Data().goldenTicketOrderId; }
bool PurchaseBattlePassTicketWindow::IsOver() const { return !season.IsActive() || season.IsTooLateForTicket(); }

// Adds up the paid row as far as the ticket reaches. If the marks pay 10, 20 and 100 and two are
// in reach, the sum is 30.
CashData PurchaseBattlePassTicketWindow::Goods() const {
    CashData sum;
    for (int mark = 0; mark < season.MarksInReach(); ++mark) sum.Add(season.Mark(mark).paid.reward);
    return sum;
}

std::vector<BattlePassGoldenTicketSlotsType> PurchaseBattlePassTicketWindow::Slots() const {
    std::vector<BattlePassGoldenTicketSlotsType> lines;
    const BattlePassEventInfo* info = season.EventInfo();
    // The slots are kept by column and wanted by row: columns A, B and C, D come out as A, C, B,
    // D. The first column sets the number of rows, and a shorter one is passed over where it has
    // no slot. Without event info the list is empty.
    for (std::size_t line = 0; info && !info->goldenTicketSlots.empty() && line < info->goldenTicketSlots[0].slots.size(); ++line)
        for (const BattlePassGoldenTicketRewardsConfig& column : info->goldenTicketSlots)
            if (line < column.slots.size()) lines.push_back(column.slots[line]);
    return lines;
}

/// The present that comes again and again.
std::optional<ItemVisualData> PurchaseBattlePassTicketWindow::SpecialSlot(BattlePassGoldenTicketSlotsType kind) const {
    const int marks = season.MarksCount();
    // The last present can come round only if the ticket reaches the last mark, so in any other
    // case this slot has no picture of its own.
    if (kind != BattlePassGoldenTicketSlotsType::LoopAccess || marks == 0 || season.MarksInReach() < marks) return {};
    // The tooltip names the points for one round, the length of the last step: from 30 to 60 it is
    // 30.
    const PassMark last = season.Mark(marks - 1);
    Texts& texts = Inject();
    return ItemVisualData{
        .SpriteBig = "pictures/icons/crown",
        .SpriteSmall = "pictures/icons/crown",
        .TooltipText = texts.Get("BattlePass/BattlePassBuyWindow/LoopRewardTooltip", {{"amount", last.target - last.from}}),
        .CounterText = texts.Get("BattlePass/BattlePassBuyWindow/LoopRewardAccess")};
}

// The present is read before it is claimed, and claimed only if it is ready. The window hides
// before the present is given out, and nothing is given out when the claim fails.
void PurchaseBattlePassTicketWindow::OnTicket() {
    const CashData first = season.Mark(0).paid.reward;
    const bool isTaken = season.State(0, PassLine::Paid) == PassState::Ready && season.Claim(0, PassLine::Paid);
    Hide();
    if (isTaken) awards.GivingOutAwardAsync({.CashData = first, .AnalyticsSource = "bp_golden_ticket_reward"});
}

// In the window that sells lives

void BattlePassAdditionalWindowWidget::OnCreate() { Listen<&BattlePassAdditionalWindowWidget::OnPressed>(OnClick); }

void BattlePassAdditionalWindowWidget::OnPressed() {
    // The lives window is hidden only if it is the current one. The ticket is shown in either
    // case.
    if (Ref<AdditionalWindow> lives = windows.CurrentWindow<AdditionalWindow>()) lives->Hide();
    windows.ShowWindow<PurchaseBattlePassTicketWindow>("additional_window");
}

void BattlePassTicketPlace::Describe(Fields& f) { f(FIELDS(button)); }

// Refreshes once by itself too, as the sale may have begun or ended while this was disabled.
void BattlePassTicketPlace::OnEnable() {
    Listen<&BattlePassTicketPlace::Refresh>(season.OnPassChanged);
    Refresh();
}

void BattlePassTicketPlace::Refresh() { button->SetActive(season.IsTicketOnSale()); }

// An ad for a present

void BattlePassRewardByAdsWindow::Setup(int mark, PassLine line) {
    BattlePassModel& season = Inject();
    // The row decides which kind of ad is asked for.
    Offer(season, mark, line, BattlePassRewardsByAdsController::AdOf(line));
}

void BattlePassRewardByAdsWindow::Watch(int mark, PassLine line) {
    BattlePassRewardsByAdsController& byAds = Inject();
    byAds.ShowAdForReceivedReward(mark, line);
}

}
