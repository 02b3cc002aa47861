/*
 * Shows the cruise outside its own lobby: as a tile among the lobby's buttons, as cards in the
 * windows around a level, and as points that rise from guests during it. The tile compares the
 * active sea's score with the one it noted last and animates the difference once. Cards and flying
 * points read the level's score instead, which WorldCruiseLevelScore counts. Pictures come from
 * the port of the sea that is active at that moment.
 */
#include "events/cruise/WorldCruiseLobbyWidget.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "events/cruise/WorldCruiseFacade.h"
#include "events/cruise/WorldCruiseLevelScore.h"
#include "events/cruise/WorldCruisePersistentData.h"
#include "meta/schedule/LiveEventWidgetPreloader.h"
#include "ui/lobby/EventLobby.h"
#include "ui/lobby/NewPoints.h"
#include "ui/widgets/CanvasPin.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

// Whether the tile is wanted depends on what can be bought or taken, and a ticket changes that, so
// the check runs again on OnTicketChanged as well as on what the base listens to.
struct WorldCruiseWidgetPreloader : LiveEventWidgetPreloader<WorldCruiseFacade, WorldCruiseLobbyWidget> {
    bool IsFeatureActive() const override { return event.IsWidgetActive(); }
    void OnEnable() override {
        Listen<&WorldCruiseWidgetPreloader::CheckWidgetLoad>(event.OnTicketChanged);
        LiveEventWidgetPreloader::OnEnable();
    }
};

template struct Components<WorldCruiseWidgetPreloader, WorldCruiseLevelWidget, WorldCruiseLocationScoreObjWidget>;

// The tile

void WorldCruiseLobbyWidget::Describe(Fields& f) {
    LobbyButton::Describe(f);
    f(FIELDS(timerText, counterText, scoreText, currencyIncome, point));
}

// A press counts as having seen the score: it is noted before leaving, so the same points don't
// fly again on return.
Task<> WorldCruiseLobbyWidget::Answer() {
    NoteScore();
    eventLobby.Enter(MainMenuType::WorldCruise);
    co_return;
}

// Besides answering, this writes the timer and the counter, so those texts are as fresh as the
// last call. Presents of earlier seas aren't counted here.
bool WorldCruiseLobbyWidget::HasPresent() {
    if (!cruise.IsActive()) return false;
    timerText->Set(cruise.EventEndTimeSpan());
    const int waiting = cruise.ActiveBlock().Count(PassState::Ready);
    counterText->SetText(std::to_string(waiting));
    return waiting > 0;
}

// What was seen is kept for each sea, and a new sea starts at 0. With 12 points now and 5 noted
// this is true, and AnimateScore shows +7.
bool WorldCruiseLobbyWidget::HasNewScore() const {
    return cruise.ActiveBlock().Score() > seen.GetLastShownLobbyWidgetScoreAnim(cruise.EventId(), cruise.ActiveBlockNumber());
}

void WorldCruiseLobbyWidget::NoteScore() {
    if (cruise.IsActive())
        seen.SetLastShownLobbyWidgetScoreAnim(cruise.EventId(), cruise.ActiveBlockNumber(), cruise.ActiveBlock().Score());
}

Task<> WorldCruiseLobbyWidget::AnimateScore() {
    const int before = seen.GetLastShownLobbyWidgetScoreAnim(cruise.EventId(), cruise.ActiveBlockNumber());
    const int gained = cruise.ActiveBlock().Score() - before;
    const std::string picture = cruise.Port(cruise.ActiveBlockNumber()).point;
    // The old value must be read before this, and the new one noted before the first wait: an
    // animation that is cut short then doesn't repeat its gain.
    NoteScore();
    if (const Ref<NewPoints> drawer = NewPoints::OfDrawer(*node)) co_return co_await drawer->Fly(gained, picture);
    scoreText->SetText(Format("+{0}", gained));
    point->SetSprite(picture);
    currencyIncome->SetActive(true);
    // Starts from nothing, so that the tween has something to grow from.
    currencyIncome->scale = {};
    Sound::Play(AudioEvent::WCAddWigetScore);
    Tween::Scale(currencyIncome, 1, 0.35f).Ease(Ease::OutBack).Play();
    co_await RealSeconds(1.4);
    // The tile may have been destroyed during the wait.
    if (currencyIncome) currencyIncome->SetActive(false);
}

// Around a level

bool WorldCruiseWidgetController::CheckCanBeShowed(WidgetPlace place) {
    // After a level the points are already halved for a loss, so a lost level with one quick order
    // shows no card. The comparison below relies on the order of WidgetPlace, with the windows
    // before a level answered first.
    if (!cruise.IsActive()) return false;
    if (place == WidgetPlace::PlayWindow || place == WidgetPlace::SuperHardLevelDeclineWindow)
        return score.IsActive() && score.MostPoints() > 0;
    return place >= WidgetPlace::WinWindow && score.Points() > 0;
}

// Any place not named here gets the losing card, so a new place needs a branch of its own.
std::string WorldCruiseWidgetController::GetTemplate(WidgetPlace place) {
    if (place == WidgetPlace::PlayWindow) return "widgets/WorldCruisePlayWidget";
    if (place == WidgetPlace::WinWindow) return "widgets/WorldCruiseWinWidget";
    return place == WidgetPlace::SuperHardLevelDeclineWindow ? "widgets/WorldCruiseDeclineWidget" : "widgets/WorldCruiseLoseWidget";
}

void WorldCruiseLevelWidget::Describe(Fields& f) { f(FIELDS(point, counter, isNext, format)); }

// The fields isNext and format are filled through Describe, which lets one class serve the cards
// before and after a level.
void WorldCruiseLevelWidget::OnEnable() {
    point->SetSprite(cruise.Port(cruise.ActiveBlockNumber()).point);
    counter->SetText(Format(format, isNext ? score.MostPoints() : score.Points()));
}

// In it

void WorldCruiseLocationScoreObjWidget::Describe(Fields& f) { f(FIELDS(sample)); }

// The sample is only a pattern for copies and stays hidden itself.
void WorldCruiseLocationScoreObjWidget::OnEnable() {
    sample->SetActive(false);
    Listen<&WorldCruiseLocationScoreObjWidget::OnPoint>(score.OnPoint);
}

void WorldCruiseLocationScoreObjWidget::OnPoint(Ref<Node> guest) { Run(Fly(guest)); }

// Each point has its own copy and its own task, so several can fly at once. The copy lives about a
// second: half of it standing, half fading.
Task<> WorldCruiseLocationScoreObjWidget::Fly(Ref<Node> place) {
    Image& point = Templates::Copy(*sample, *node);
    // Destroys the copy however the task ends, also when it is stopped in a wait. The reference is
    // checked because the node may be gone before that.
    AtEnd gone([flown = point.node] {
        if (flown) flown->Destroy();
    });
    point.SetSprite(cruise.Port(cruise.ActiveBlockNumber()).point);
    point.SetActive(true);
    point.node->Get<CanvasPin>()->SetTarget(place);
    Tween::Punch(point.node, 0.5f, 0.5f).Play();
    co_await RealSeconds(0.5);
    co_await Tween::Fade(point.node, 0, 0.5f).Play().Ended();
}

}
