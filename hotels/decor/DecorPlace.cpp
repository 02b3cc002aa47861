/*
 * Draws the bought decor over its hotel, plays its first arrival and shows its bonus beside a
 * level about to begin. DecorPlace rebuilds its node whenever HotelDecors reports a change, and
 * steps back with its badge hidden while a level runs. A saved mark in HotelDecors ties the parts
 * together: until it is set the node stays inactive and HasNew is true, which makes the lobby step
 * widen the camera and call FlyIn. FlyIn sets the mark, and that wakes the node through Refresh.
 */
#include "hotels/decor/DecorPlace.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/debug/DebugPage.h"
#include "core/events/LevelEvents.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/object/Container.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "hotels/decor/HotelDecors.h"
#include "ui/activities/LobbyStep.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/external/LevelWidget.h"
#include "ui/tooltips/TooltipSummoner.h"

namespace velmora {

template struct Components<DecorBadge, DecorPlace>;

// What it brings

void DecorBadge::Describe(Fields& f) { f(FIELDS(icon, number, tooltip)); }

void DecorBadge::Show(const DecorModel& decor) {
    // Indexed by DecorBonusType, so the order must be that of the enum: Feedback is 3 and gets the
    // letter. A new bonus type needs a picture here, or the index runs past the end.
    static constexpr const char* pictures[] = {"pictures/icons/smile", "pictures/icons/thumb", "pictures/icons/key",
                                               "pictures/topgrade/letter", "pictures/skyvoyage/fuel"};
    icon->SetSprite(pictures[std::size_t(decor.BonusModel.DecorBonusType)]);
    number->SetText(Format("x{0}", decor.BonusModel.Multiply));
    // Gone after LetTapsThrough, while Show is still called at later refreshes.
    if (tooltip)
        tooltip->Init(Format("HotelDecorBonus/Bonus/BriefingTooltip/{0}", decor.DecorType), {{"amount", DecorBonusText(decor.BonusModel)}});
}

void DecorBadge::LetTapsThrough() {
    if (tooltip) tooltip->Remove();
}

// Over the roof

void DecorPlace::OnEnable() {
    Listen<&DecorPlace::Refresh>(decors.OnChanged);
    Listen<Level_Prepare, &DecorPlace::Work>();
    Listen<Level_Out, &DecorPlace::Rest>();
    // The answer or the hotel may have come before this began to listen.
    Refresh();
}

void DecorPlace::OnStart() {
    // Must be read before the node is brought to the front, as Work puts it back to this place.
    behind = node->Index();
    node->BringToFront();
}

/// In a level it would stand in the way.
void DecorPlace::Work() {
    node->SetIndex(behind);
    ShowBadge(false);
}

void DecorPlace::Rest() {
    node->BringToFront();
    ShowBadge(true);
}

void DecorPlace::Refresh() {
    const DecorModel* decor = decors.HasPictures() ? decors.FlyingHere() : nullptr;
    // Rebuilds only for another decor. FlyIn causes a Refresh itself when it sets the mark, and a
    // new node then would cut off the flight that is just beginning.
    if ((decor ? decor->Id : "") != shownId) {
        if (flying) flying->Destroy();
        flying = decor ? &Templates::Make(Format("hotels/decor/{0}", decor->DecorType), *node) : Ref<Node>();
        shownId = decor ? decor->Id : "";
    }
    if (!decor) return;
    // One that hasn't flown in yet is built but hidden, so that it doesn't hang over the roof
    // before its arrival.
    flying->SetActive(decors.IsPlayFirstAnimForDecor(*decor));
    if (const Ref<DecorBadge> badge = flying->Find<DecorBadge>()) badge->Show(*decor);
    // A node made during a level comes with a badge of its own, which has to be hidden like the
    // former one.
    ShowBadge(isBadgeShown);
}

void DecorPlace::ShowBadge(bool isShown) {
    // Kept even when nothing flies, for the decor that may be built later.
    isBadgeShown = isShown;
    if (const Ref<DecorBadge> badge = flying ? flying->Find<DecorBadge>() : nullptr) badge->SetActive(isShown);
}

bool DecorPlace::HasNew() const {
    const DecorModel* decor = decors.FlyingHere();
    // The node must exist and belong to this decor. While the pictures are still loading there is
    // none, so the flight waits for them.
    return flying && decor && decor->Id == shownId && !decors.IsPlayFirstAnimForDecor(*decor);
}

Task<> DecorPlace::FlyIn() {
    const DecorModel* decor = decors.FlyingHere();
    if (!HasNew()) co_return;
    decors.SetPlayFirstAnimForDecor(*decor);   // whatever becomes of its flight, it is there from now on
    // Where the template put it is where it ends. From a home of (400, 300) it starts at (-1100,
    // 240), to the left and 60 units off in height.
    const Vec2 home = flying->position;
    flying->position = {home.x - 1500, home.y - 60};
    const auto humming = Sound::Loop(AudioEvent::PlaneHums, this);
    co_await Tween::Move(flying, home, 2.6f).Ease(Ease::OutCubic).Play().Ended();
    // In those 2.6 seconds a Refresh may have destroyed the node, for instance after a change of
    // hotel.
    if (!flying) co_return;
    if (const Ref<DecorBadge> badge = flying->Find<DecorBadge>()) Tween::Punch(badge->node, 0.5f, 0.7f).Play();
    co_await RealSeconds(1);
}

namespace {

/// The player sees from afar how it comes.
class FirstActiveDecorAnimationActivity : public LobbyStep {
    bool IsWanted() const override { return place && place->HasNew(); }
    Task<> Show() override {
        if (camera) camera->AutoZoom(camera->OuterBounds(), 0.5f, true);
        // As long as the zoom takes, so that the flight begins in the wide view.
        co_await RealSeconds(0.5);
        // The scene may have gone during the wait, so place and camera are each checked again
        // before use.
        if (place) co_await place->FlyIn();
        if (camera) camera->AutoZoom(camera->LobbyBoundsSampled(), 0.5f, true);
    }
    SceneSingleton<DecorPlace> place;
    SceneSingleton<BoundedCamera> camera;
    HotelDecors& decors = Inject();
};

/// Beside a level that is about to begin.
class DecorsBonusPlayWindowView : public ExternalWidgetView {
public:
    void Describe(Fields& f) override { f(FIELDS(picture, badge)); }

private:
    void OnEnable() override {
        const DecorModel* decor = decors.BonusHere();
        // BonusHere is empty for a decor not bought and while decors are paused. The widget's
        // count below is 0 in the same cases.
        if (!decor) return;
        picture->SetSprite(DecorPicture(*decor));
        badge->Show(*decor);
    }
    Ref<Image> picture;
    Ref<DecorBadge> badge;
    HotelDecors& decors = Inject();
};
const bool decorsBonusPlayWindowViewIsKnown = (ComponentTypes::Add<DecorsBonusPlayWindowView>(), true);

struct DecorsBonusesPlayWindowWidgetController : LevelWidget {
    DecorsBonusesPlayWindowWidgetController()
        : LevelWidget(ExternalWidgetType::HotelDecorsBonuses, {{WidgetPlace::PlayWindow, "decor/PlayWidget", [] {
                                                                    HotelDecors& decors = Inject();
                                                                    return decors.BonusHere() ? 1 : 0;
                                                                }}}) {}
};

const Installer decorInHotelInstaller("DecorInHotel", [](Container& c) {
    c.Single<FirstActiveDecorAnimationActivity>().As<LobbyStep>();
    c.Single<DecorsBonusesPlayWindowWidgetController>().As<IExternalWidget>();
});

}

}
