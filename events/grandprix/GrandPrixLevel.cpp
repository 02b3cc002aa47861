// What shows of the race while a level of its house is played, and after a lost one.
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "events/grandprix/GrandPrixScoreObserver.h"
#include "events/grandprix/GrandPrixStarProgress.h"
#include "events/grandprix/GrandPrixTicketsModel.h"
#include "level/orders/IOrder.h"
#include "level/people/Guest.h"
#include "ui/external/LevelWidget.h"
#include "ui/widgets/CanvasPin.h"

namespace velmora {
namespace {

/// How far it is to the house's next star. The guest who brings points sends them there as stars.
class GrandPrixStarPointProgressBarController : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(view, fillImage, pointsTextUi, milestoneTextUi, flyingStar)); }

private:
    // The flying star in the layout is only a pattern for copies and stays hidden. The last call
    // sets the bar at once, for a component enabled between two events.
    void OnEnable() override {
        flyingStar->SetActive(false);
        Listen<Level_Prepare, &GrandPrixStarPointProgressBarController::Refresh>();
        Listen<Level_End, &GrandPrixStarPointProgressBarController::Refresh>();
        Listen<&GrandPrixStarPointProgressBarController::OnGuestGives>();
        Refresh();
    }
    void Refresh() {
        // A tween still running would go on writing its old values over the fresh ones.
        animation.Kill();
        view->SetActive(hotel.IsInside() && !stars.OfLevel().MaximalMilestoneReached());
        if (view->IsActiveSelf()) Show(stars.OfLevel().PointsFromCurrentMilestone());
    }
    void Show(float points) {
        // With no way left to go the division is skipped and the bar stays empty. Otherwise 30
        // points of 120 fill a quarter. The fill is kept between 0 and 1, and the text never falls
        // below 0.
        const float way = stars.OfLevel().PointsFromCurrentToNextMilestone();
        fillImage->SetFill(way > 0 ? std::clamp(points / way, 0.f, 1.f) : 0);
        pointsTextUi->SetText(Format("{0}", std::max(0, int(points))));
        // Milestones count from 0, while the player sees them from 1.
        milestoneTextUi->SetText(Format("{0}", stars.OfLevel().NextMilestone() + 1));
    }
    void OnGuestGives(const GrandPrix_GuestGivesScorePoints& gift) { Run(Fly(gift.Order->Guest()->bubblePin, int(gift.Points))); }
    // Each gift flies as a copy of its own, so several guests can give at the same time. The bar
    // moves only when the star has landed.
    Task<> Fly(Ref<Node> from, int points) {
        const Ref<Node> star = Templates::Copy(*flyingStar, *node).node;
        // It runs however the coroutine ends, so no copy stays behind. The test is for a star that
        // has already gone, for instance with its parent.
        AtEnd gone([star] {
            if (star) star->Destroy();
        });
        star->box.text = Format("+{0}", points);
        star->SetActive(true);
        star->Get<CanvasPin>()->SetTarget(from);
        Tween::Punch(star, 0.4f, 0.5f).Play();
        co_await RealSeconds(0.9);
        // The star has followed the guest until now. It is let go before the flight, or pin and
        // tween would both set its position.
        star->Get<CanvasPin>()->ClearTarget();
        // The tween takes a distance and not a place. The bar's centre is found on the screen,
        // brought back into the space of the star's parent, and the star's own centre is taken
        // off.
        const Vec2 way = Layout::ToScreen(*star->Parent()).Back(Layout::OnScreen(*view).Centre()) - star->rect.Centre();
        co_await Tween::Move(star, way, 0.6f).Ease(Ease::InOutQuad).Play().Ended();
        AddPoints(float(points));
    }
    // The model is taken to have the gift counted already, so the bar runs from the total less the
    // gift up to the total: with 50 now and 20 given, from 30 to 50. If a star was reached
    // meanwhile and only 5 are left over, it starts from 0 and not from -15.
    void AddPoints(float points) {
        // After the last star there is no next one to show, and Refresh hides the bar.
        if (stars.OfLevel().MaximalMilestoneReached()) return Refresh();
        const float now = stars.OfLevel().PointsFromCurrentMilestone();
        Sound::Play(AudioEvent::StarGaining);
        animation.Kill();
        animation = Tween::Value(std::max(0.f, now - points), now, 0.4f, [this](float shown) { Show(shown); }).For(this);
        animation.Play();
    }

    Ref<Node> view;
    Ref<Image> fillImage;
    Ref<Text> pointsTextUi, milestoneTextUi;
    Ref<CanvasPin> flyingStar;
    Tween animation;
    GrandPrixStarProgress& stars = Inject();
    GrandPrixHotel& hotel = Inject();
};

GrandPrixScoreObserver& Score() { return Inject(); }
// This and the next are plain functions so that their addresses can be handed to InTheHouse.
int Earned() { return Score().PrevLevelTotalScore; }
int Lost() { return Score().CurrentLevelScore(); }

/// What a won level has brought, and what a lost one had collected.
struct LastLevelGrandPrixScoreViewController : LevelWidget {
    LastLevelGrandPrixScoreViewController()
        : LevelWidget("GrandPrix", {{WidgetPlace::WinWindow, "grandprix/WonWidget", [] { return InTheHouse(&Earned); }},
                                    {WidgetPlace::RetryLevelWindow, "grandprix/LostWidget", [] { return InTheHouse(&Lost); }}}) {}
    // Outside the house the answer is 0, whatever the score observer still holds.
    static int InTheHouse(int (*points)()) {
        GrandPrixHotel& hotel = Inject();
        return hotel.IsInside() ? points() : 0;
    }
};

class LastLevelGrandPrixScoreView : public ExternalWidgetView {
    void Describe(Fields& f) override { f(FIELDS(isWon, pointsCounter)); }
    // One class serves both windows, and isWon, a field of the layout, picks the sign and the
    // source.
    void OnEnable() override { pointsCounter->SetText(isWon ? Format("+{0}", Earned()) : Format("-{0}", Lost())); }
    bool isWon = false;
    Ref<Text> pointsCounter;
};

const Installer grandPrixLevel("GrandPrixLevel", [](Container& c) {
    // The views are made from layouts by their type, so they are registered as components and not
    // in the container.
    c.Single<LastLevelGrandPrixScoreViewController>().As<IExternalWidget>();
    ComponentTypes::Add<GrandPrixStarPointProgressBarController, LastLevelGrandPrixScoreView>();
});

}
}
