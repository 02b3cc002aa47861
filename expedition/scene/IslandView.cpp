#include "expedition/scene/IslandView.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandClouds.h"
#include "expedition/scene/IslandGround.h"
#include "expedition/scene/IslandPlaces.h"
#include "expedition/scene/IslandThings.h"
#include "expedition/scene/IslandWalker.h"
#include "state/wallet/WalletController.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<IslandView>;

static constexpr float usualHeight = 770, nearestHeight = 450;   // half of what one sees
static constexpr std::size_t longestWalk = 7;                    // cells; from farther away she is there in a moment
static constexpr float workTime = 0.9f;

void IslandView::Describe(Fields& f) { f(FIELDS(camera, ground, things, clouds, character, interface, exitButton)); }

void IslandView::OnCreate() {
    CommonStarter::OnCreate();
    Expeditions& expeditions = Inject();
    island = expeditions.InPlay().TheIsland();
    if (!island) return;
    const Vec2 size = IslandPlaces::SizeOf(island->map);
    camera->node->box.size = size;
    CameraConfig config;
    config.minSoftZoom = 1;
    config.maxSoftZoom = size.y / 2 / nearestHeight;
    config.maxHardZoom = config.maxSoftZoom * 1.1f;
    config.softBoundsOffset = 0;
    camera->SetConfig(config);
    ground->Show(island->map);
    things->Show(*island);
    clouds->Show(*island);
    character->PlaceAt(IslandPlaces::FootOf(island->Stands()));
}

void IslandView::OnEnable() {
    Listen<&IslandView::Leave>(exitButton->OnClick);
    if (!island) return;
    Listen<&IslandView::Refresh>(island->OnChanged);
    Listen<&IslandView::OnZoneOpened>(island->OnZoneOpened);
    stage.SetScene(this);
}

void IslandView::OnStart() {
    if (!island) return Leave();
    Sound::PlayMusic(AudioEvent::Music_Menu);
    LookAt(character->Place(), 0, usualHeight / 100);
}

void IslandView::OnDisable() {
    if (stage.Scene() == Ref<IslandScene>(this)) stage.SetScene({});
}

void IslandView::Leave() {
    BundleSceneManager& hotels = Inject();
    hotels.LoadCurrentHotel();
}

void IslandView::Refresh() {
    if (island) things->Refresh(*island);
}

void IslandView::OnZoneOpened(char zone) {
    clouds->Lift(zone);
    clouds->Show(*island);
}

// Where things are

Ref<Node> IslandView::NodeOf(const Thing& thing) const { return things->NodeOf(thing); }
Ref<Node> IslandView::Character() const { return character->node; }
Vec2 IslandView::PlaceOf(Cell cell) const { return IslandPlaces::FootOf(cell); }
std::string IslandView::PictureOf(const Thing& thing, const std::string& look) const { return IslandThings::PictureOf(thing, look); }

void IslandView::SetInterfaceShown(bool isShown) { interface->SetActive(isShown); }

// The camera

Task<> IslandView::LookAt(Vec2 place, float seconds, float height) {
    const float half = height > 0 ? height * 100 : camera->OrthographicSize();
    const Rect wanted{place.x - half, place.y - half, half * 2, half * 2};
    if (seconds <= 0) co_return camera->SetBounds(wanted);
    camera->AutoZoom(wanted, seconds, true);
    co_await Until([camera = camera] { return !camera || !camera->IsCameraMoving(); });
}

Task<> IslandView::LookAt(const Thing& thing, float seconds, float height) {
    return LookAt(IslandPlaces::FootOf(thing) + Vec2{0, -50}, seconds, height);
}

// She walks and works

Task<bool> IslandView::Approach(std::vector<Cell> path) {
    if (path.empty()) co_return false;
    if (path.size() > longestWalk) {
        path.erase(path.begin(), path.end() - longestWalk);
        co_await character->Jump(PlaceOf(path.front()));
    }
    std::vector<Vec2> way;
    for (const Cell cell : path) way.push_back(PlaceOf(cell));
    co_await character->Walk(way);
    if (!island) co_return false;
    island->StandAt(path.back());
    co_return true;
}

Task<bool> IslandView::Go(Cell cell) {
    ++jobs;
    AtEnd done([this] { --jobs; });
    auto turn = co_await turns.Enter();
    if (!island) co_return false;
    co_return co_await Approach(island->Ways().PathTo(cell));
}

/// What was paid comes back unless the thing gets on.
Task<> IslandView::Work(std::uint64_t id) {
    ++jobs;
    AtEnd done([this] { --jobs; });
    AtEnd back([island = island, id] {
        if (island) island->CallOff(*island->map.Find(id));
    });
    const Ref<Node> there = NodeOf(*island->map.Find(id));
    if (there) there->alpha = 0.5f;
    AtEnd seen([there] {
        if (there) there->alpha = 1;
    });
    auto turn = co_await turns.Enter();
    if (!island) co_return;
    const Thing& thing = *island->map.Find(id);
    if (!co_await Approach(island->Ways().PathTo(thing))) co_return;
    if (!island) co_return;
    character->Face(IslandPlaces::FootOf(thing));
    if (there) there->alpha = 1;
    const ObjectsTransitionData* next = island->data.FindTransition(island->Look(thing));
    co_await character->Work(next ? next->characterAnimation : "", workTime);
    if (island) island->Change(thing);
}

void IslandView::Use(const Thing& thing) {
    if (!allowed.empty() && !std::ranges::count(allowed, &thing)) return;
    OnTapped(&thing);
    switch (island->DeedFor(thing)) {
        case Deed::Work:
            if (island->Pay(thing)) Run(Work(thing.id));
            break;
        case Deed::Collect: island->Collect(thing); break;
        case Deed::Read: island->Read(thing); break;
        default: break;
    }
}

}
