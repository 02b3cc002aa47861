/*
 * Fills the event, board and end windows, and registers them together with two rules windows that
 * add no behaviour. The event and board windows read the models when they are enabled, and are
 * forced shut when the event is about to end. The end window is given place and prize through
 * Setup instead, and asks no model.
 */
#include "events/pearls/DodozTreasuresWindows.h"
#include "core/time/Ticker.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "meta/ranking/Leaderboard.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

/// How one finds pearls, and what they are good for.
struct DodozTreasuresRulesWindow : WindowController {};
/// Who stands on the board, and what places bring.
struct DodozTreasuresLeaderboardRulesWindow : WindowController {};

static const WindowClass<DodozTreasuresEventWindow> eventWindow;
static const WindowClass<DodozTreasuresLeaderboardWindow> leaderboardWindow;
static const WindowClass<DodozTreasuresEndWindow> endWindow;
static const WindowClass<DodozTreasuresRulesWindow> rulesWindow;
static const WindowClass<DodozTreasuresLeaderboardRulesWindow> leaderboardRulesWindow;

// The castle

void DodozTreasuresEventWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(timer, mainPrize, title));
}

void DodozTreasuresEventWindow::OnEnable() {
    AgreeWindowBase::OnEnable();
    Listen<&DodozTreasuresEventWindow::ForceHide>(hotel.event.OnBeforeEventEnded);
    timer->CountDown([this] { return hotel.event.EventEndTimeSpan(); });
    mainPrize->SetReward(presents.MainReward());
    // One window plays two parts: outside it invites the player to the castle, inside it shows the
    // main prize and its button just continues.
    title->SetTerm(hotel.IsInside() ? "DodozTreasure/MainPrize" : "DodozTreasure/Start/Title");
    for (const Ref<Button>& button : agreeButtons)
        button->node->Get<Text>()->SetTerm(hotel.IsInside() ? "Captions/Continue" : "DodozTreasure/Start/Button");
    // For an event that was over before the listener above was set, and whose signal would not
    // come again.
    if (!hotel.event.IsActive()) ForceHide();
}

void DodozTreasuresEventWindow::OnAgreeButtonClick() {
    AgreeWindowBase::OnAgreeButtonClick();
    hotel.Enter();   // does nothing inside
}

// The board

void DodozTreasuresLeaderboardWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(board, timer, emptyText));
}

void DodozTreasuresLeaderboardWindow::OnEnable() {
    Listen<&DodozTreasuresLeaderboardWindow::ForceHide>(event.OnBeforeEventEnded);
    timer->CountDown([this] { return event.EventEndTimeSpan(); });
    board->SetPrizes(event.PlacePrizes());
    Refresh();
}

// The text for an empty board and the board itself take turns. The rows are moved away in the last
// line, so both questions about emptiness must come before it.
void DodozTreasuresLeaderboardWindow::Refresh() {
    std::vector<Ranking::Row> rows = event.Board();
    emptyText->SetActive(rows.empty());
    board->SetActive(!rows.empty());
    board->Show(std::move(rows));
}

void DodozTreasuresLeaderboardWindow::HandleWindowShown() {
    // Glides only between two known, different places: from 12 to 5 it runs, from 5 to 5 or from
    // -1, the default of Setup, it does not.
    if (placeBefore >= 0 && board->PlaceOfMe() >= 0 && placeBefore != board->PlaceOfMe())
        Run(board->Glide(placeBefore, board->PlaceOfMe()));
}

// The end

void DodozTreasuresEndWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(text, prizeWidget));
}

void DodozTreasuresEndWindow::Setup(int place, CashData prize) {
    // Place -1 gets the text for nothing; place 0 is told as 1.
    text->SetTerm(place < 0 ? "DodozTreasure/End/Nothing" : "DodozTreasure/End/Text", {{"PLACE", place + 1}});
    // A place can come without a prize. The widget is then hidden and not filled.
    prizeWidget->SetActive(!prize.IsEmpty());
    if (!prize.IsEmpty()) prizeWidget->SetReward(prize);
}

}
