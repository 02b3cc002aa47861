/*
 * Runs a visit to the house, from showing its things to going back to the hotel. OnStart fills the
 * view and then starts Stay, which hands PlayNext to the view as the source of news and waits
 * until the view is left. Meanwhile a tap on a thing goes through HouseThing to Use, which
 * collects what is ready or opens a window. Play only sets a flag and leaves the view; Stay then
 * wakes and passes the flag on to LeaveHouse.
 */
#include "headquarters/house/HouseScene.h"
#include "core/SceneSingleton.h"
#include "core/sound/Sound.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Templates.h"
#include "headquarters/Headquarters.h"
#include "headquarters/house/GeneratorInProgressStateView.h"
#include "headquarters/house/HouseFloors.h"
#include "headquarters/house/HouseLessons.h"
#include "headquarters/house/HouseMood.h"
#include "headquarters/house/HouseSounds.h"
#include "headquarters/house/PrestigeBarWidgetView.h"
#include "headquarters/shop/HeadquartersShopWindow.h"
#include "hotels/map/ShowHotelChooserWindow.h"
#include "level/hud/BarkController.h"
#include "merge/MergeModel.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

class HotelMapsWindow;

template struct Components<HouseScene>;

namespace {

constexpr double secondTap = 0.6;   // seconds in which another tap on a thing still meant what was ready there

/// A tap on a thing uses it, or the one behind it that is seen there.
class HouseThing : public Button {
    bool HasAnswer() const override { return true; }
    void Press(Vec2 at) override {
        Button::Press(at);
        meant = node;
        const std::vector<Node*> all = Pointer::NodesAt(static_cast<Scenes&>(Inject()).Stage(), at);
        // If this node is not the first one at the point, something else lies over it and the tap
        // keeps to this node. Otherwise the first thing whose picture is really seen at the point
        // is meant, and this node again if there is none.
        for (Node* there : all) {
            if (node != all[0]) break;   // a lesson means this one
            if (!there->Get<HouseThing>() || !Pointer::IsSeenAt(*there, at)) continue;
            meant = there;
            break;
        }
    }
    void Click() override {
        Button::Click();
        // The choice was made when the finger went down, so the place where it is lifted doesn't
        // matter.
        if (meant) node->FindAbove<HouseScene>()->Use(meant->name);
    }
    Ref<Node> meant;
};

}

void HouseScene::Describe(Fields& f) {
    f(FIELDS(view, camera, sounds, floors, mood, bar, timers, ingredients, playButton, shopButton, shopDot));
}

void HouseScene::OnCreate() {
    CommonStarter::OnCreate();
    for (const DecorData& decor : house.data.decors)
        if (const Ref<Node> thing = view->NodeOf(decor.id)) thing->Add<HouseThing>();
}

void HouseScene::OnEnable() {
    Listen<&HouseScene::Refresh>(house.OnChanged);
    Listen<&HouseScene::Use>(view->OnTapped);
    Listen<&HouseScene::Answer>(floors->OnAnswer);
    Listen<&HouseScene::OpenShop>(shopButton->OnClick);
    Listen<&HouseScene::Play>(playButton->OnClick);
}

void HouseScene::OnStart() {
    view->Show(house);
    ShowTimers();
    Refresh();
    // Comes last, so that the news begin over a house whose things, timers and buttons are already
    // up to date.
    Run(Stay());
}

/// Of each thing that makes something, or can come to do so.
void HouseScene::ShowTimers() {
    for (const DecorData& decor : house.data.decors) {
        const Ref<Node> thing = view->NodeOf(decor.id);
        const bool makesThings =
            std::ranges::any_of(decor.states, [this](const DecorStateData& look) { return house.data.FindGenerator(look.id); });
        if (thing && makesThings) Templates::MakeView<GeneratorInProgressStateView>(*timers).Show(decor, thing);
    }
}

void HouseScene::Refresh() {
    shopButton->SetActive(house.IsItemUnlocked(Headquarters::UnlockShopButtonKey));
    ingredients->SetActive(attic.IsEventActive() && house.IsItemUnlocked(Headquarters::UnlockShopButtonKey));   // from his first jar on
    shopDot->SetActive(house.IsActiveShopNotification());
    mood->Refresh();
}

// The way out

static Task<> LeaveHouse(bool isPlayWanted) {
    // A free function with its own copy of the flag: after the wait it needs no member of the
    // scene that has been left.
    Headquarters& house = Inject();
    co_await house.Leave();
    // Looked up after the wait, because it is the lobby's starter that is wanted, not anything of
    // the house.
    const SceneSingleton<LevelStarter> starter;
    if (isPlayWanted && starter) starter->StartFromMenu();
}

void HouseScene::Play() {
    // Must be set before the view is left, as Stay reads it as soon as its wait ends.
    isPlayWanted = true;
    view->Leave();
}

Task<> HouseScene::Stay() {
    co_await view->Stay([this] { return PlayNext(); });
    LeaveHouse(isPlayWanted);
}

// What the player sees next

Task<bool> HouseScene::PlayNext() {
    // One piece of news for each call, and true if there was one. With new points and a new floor
    // the first call blushes and fills the bar, the second opens the floor, and only the third
    // comes to a lesson.
    if (bar->IsDirty()) {
        mood->Blush();
        co_await bar->PlayProgress();
        co_return true;
    }
    if (floors->IsDirty()) {
        Sound::Play(AudioEvent::HouseShutters);
        co_await floors->Open();
        co_return true;
    }
    co_return co_await PlayHouseLesson(this);
}

/// One that can't be ended is not begun again and again.
bool HouseScene::MayTeach(const std::string& lesson, int tries) { return ++lessonsBegun[lesson] <= tries; }

Task<> HouseScene::LookAt(std::string thing) {
    const Rect whole = camera->node->rect;
    const Ref<Node> there = view->NodeOf(thing);
    // The margin of 300 leaves some of the room visible around the thing. An unknown or empty name
    // gives the whole house.
    const Rect place = there ? there->rect.Grown(300) : whole;
    // The camera wants the place relative to its own node: a thing at 1000 in a node that begins
    // at 200 is at 800.
    camera->AutoZoom({place.x - whole.x, place.y - whole.y, place.w, place.h}, 0.6f, true);
    co_await Until([this] { return !camera->IsCameraMoving(); });
}

// What he does

Ref<Node> HouseScene::BubbleOf(const std::string& thing) const {
    const Ref<PlaceBubble> bubble = view->BubbleOf(thing);
    return bubble ? bubble->button->node : Ref<Node>();
}

void HouseScene::Collect(const std::string& thing) {
    const DecorData* decor = house.data.FindDecor(thing);
    const Ref<Node> there = view->NodeOf(thing);
    const CashData made = decor ? house.Collect(*decor) : CashData();
    // Covers an unknown thing as well as one with nothing ready. Leaving here keeps the time of
    // the last real collecting as it was.
    if (made.IsEmpty()) return;
    collected = thing;
    collectedAt = Clock::RealNow();
    flying.Collect(made, there);
}

void HouseScene::Use(const std::string& thing) {
    const DecorData& decor = *house.data.FindDecor(thing);
    if (!house.IsReachable(decor)) return;
    // A quick double tap on a full thing would collect with the first tap and open a window with
    // the second. Within 0.6 seconds the second does nothing, not even a sound.
    if (thing == collected && Clock::RealNow() - collectedAt < secondTap) return;
    sounds->Answer(thing);
    // What is ready goes first; only an empty thing opens its window.
    if (house.GeneratorState(decor) == DecorGeneratorStateType::Complete) return Collect(thing);
    const DecorOpenWindowStateData* opens = house.Opens(decor);
    if (opens && opens->windowType == windowType<HotelMapsWindow>) return void(map.Open("decor_clicked"));
    if (opens && opens->windowType != windowType<HeadquartersShopWindow>) return windows.ShowWindow(opens->windowType, "decor_clicked");
    // Here opens can only stand for the shop. A thing that names the shop itself may open it
    // before the shop button is unlocked, any other only afterwards, and both need something on
    // sale for them.
    if (house.LotOf(decor) && (opens || house.IsItemUnlocked(Headquarters::UnlockShopButtonKey)))
        windows.ShowWindow<HeadquartersShopWindow>("decor_clicked", thing);
}

void HouseScene::OpenShop() { windows.ShowWindow<HeadquartersShopWindow>("headquarters_shop_button"); }

void HouseScene::Answer(const Ref<Node>& shutter, const std::string& term) {
    if (const SceneSingleton<BarkController> barks; barks) barks->Play(shutter, {.term = term, .seconds = 3});
}

}
