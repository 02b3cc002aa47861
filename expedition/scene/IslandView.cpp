/*
 * Joins the parts of the island's screen: changes of the rules are passed on to things, life and
 * buttons, and taps come back as orders to the rules and the digger. OnCreate takes the island in
 * play and shows it, OnEnable listens and enters the stage, OnStart sets camera and music. A
 * tapped thing goes through Use, which chooses by its deed; clearing and building end in Work,
 * which pays before the digger begins. The buttons keep the selection, and the outline follows it.
 * As the island may vanish meanwhile, it is asked for again after a wait.
 */
#include "expedition/scene/IslandView.h"
#include "core/sound/Sound.h"
#include "core/time/Ticker.h"
#include "engine/Format.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionAds.h"
#include "expedition/Island.h"
#include "expedition/IslandRows.h"
#include "expedition/scene/IslandClouds.h"
#include "expedition/scene/IslandDigger.h"
#include "expedition/scene/IslandGround.h"
#include "expedition/scene/IslandLife.h"
#include "expedition/scene/IslandPlaces.h"
#include "expedition/scene/IslandThings.h"
#include "expedition/scene/IslandWalker.h"
#include "expedition/scene/UIButtonsManager.h"
#include "expedition/windows/ExpeditionCraftWindow.h"
#include "expedition/windows/ExpeditionShopWindow.h"
#include "expedition/windows/ExpeditionUpgradeWindow.h"
#include "expedition/windows/IslandHud.h"
#include "expedition/windows/IslandPictures.h"
#include "level/hud/BarkController.h"
#include "state/wallet/WalletController.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/lobby/EventLobby.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <climits>

namespace velmora {

template struct Components<IslandView>;

static constexpr float usualHeight = 6, nearestHeight = 4.5f;   // half of what one sees, in hundreds
static constexpr Color white, yellow{255, 235, 4};

void IslandView::Describe(Fields& f) { f(FIELDS(camera, ground, things, clouds, digger, life, buttons, lobby, hud, barks)); }

void IslandView::OnCreate() {
    CommonStarter::OnCreate();
    Expeditions& expeditions = Inject();
    island = expeditions.InPlay().TheIsland();
    if (!island) return;
    const Vec2 size = IslandPlaces::SizeOf(island->map);
    camera->node->box.size = size;
    CameraConfig config;
    config.minSoftZoom = 1;
    // Half the island's height in hundreds, divided by the least half one may see. An island 3600
    // high gives 18 / 4.5 = 4, and 4.4 as the hard limit.
    config.maxSoftZoom = size.y / 200 / nearestHeight;
    config.maxHardZoom = config.maxSoftZoom * 1.1f;
    config.softBoundsOffset = 0;
    camera->SetConfig(config);
    ground->Show(*island);
    things->Show(*island);
    clouds->Show(*island);
    digger->Show(island);
    life->Show(island);
}

void IslandView::OnEnable() {
    if (!island) return;
    Listen<&IslandView::Refresh>(island->OnChanged);
    Listen<&IslandView::OnZoneOpened>(island->OnZoneOpened);
    Listen<&IslandView::OnGroundTapped>(ground->OnTapped);
    Listen<&IslandView::GoOn>(digger->OnDone);
    Listen<&IslandView::OnSelected>(buttons->OnSelected);
    Listen<&IslandView::Pay>(buttons->OnPay);
    Listen<&IslandView::Find>(buttons->OnFind);
    Ticker& ticker = Inject();   // what grows gets ripe
    Listen<&IslandView::Refresh>(ticker.OnOneSecondTickUnscaled);
    stage.SetScene(this);
}

void IslandView::OnStart() {
    // Runs before the check, so that without an island one is led out at once.
    Run(Watch());
    if (!island) return;
    lobby->Show(true);
    PlayMusic();
    LookAt(digger->walker->Place(), 0, usualHeight);
    buttons->Show(this);
}

void IslandView::OnDisable() {
    // Another scene may have entered the stage already; that one is left there.
    if (!stage.Scene() || stage.Scene() == Ref<IslandScene>(this)) stage.SetScene({});
}

/// When there is no island any more, there is nothing to stand on.
Task<> IslandView::Watch() {
    co_await Until([this] { return !island; });
    EventLobby& home = Inject();
    home.ExitToCore();
}

void IslandView::Refresh() {
    if (!island) return;
    things->Refresh(*island);
    life->Refresh();
    buttons->Refresh();
}

void IslandView::OnZoneOpened(char zone) {
    Sound::Play(clouds->LiftSound());
    ground->Show(*island);
    clouds->Lift(zone);
    clouds->Show(*island);
    PlayMusic();
}

/// At first there are only waves. Every other cloud that lifts leaves an instrument behind.
void IslandView::PlayMusic() {
    const auto opened = std::ranges::count_if(island->map.Zones(), [this](const auto& zone) {
        return zone.second.count > 0 && island->Status(zone.first) == MapObjectStatusEnum::Open;
    });
    // One or two open zones give step 0, three or four step 1, five step 2. Zones with a count of
    // 0 do not add to it.
    if (opened > 0) Sound::PlayMusicStep(lobby->Music(), int(opened - 1) / 2);
    else Sound::StopMusic();
}

// Where things are

Ref<Node> IslandView::NodeOf(const Thing& thing) const { return things->NodeOf(thing); }
Ref<Node> IslandView::Character() const { return digger->walker->node; }
Vec2 IslandView::PlaceOf(Cell cell) const { return IslandPlaces::FootOf(cell); }
std::string IslandView::PictureOf(const Thing& thing, const std::string& look) const { return IslandThings::PictureOf(thing, look); }

void IslandView::SetInterfaceShown(bool isShown) {
    hud->SetShown(isShown);
    buttons->SetActive(isShown);
}

// The camera

Task<> IslandView::LookAt(Vec2 place, float seconds, float height) {
    // The height is half of what one sees, in hundreds: 6 around (1000, 800) gives a square from
    // (400, 200) with sides of 1200. Zero or less keeps the present zoom.
    const float half = height > 0 ? height * 100 : camera->OrthographicSize();
    const Rect wanted{place.x - half, place.y - half, half * 2, half * 2};
    if (seconds <= 0) co_return camera->SetBounds(wanted);
    camera->AutoZoom(wanted, seconds, true);
    // The wait holds its own Ref to the camera and ends when that is gone, too.
    co_await Until([camera = camera] { return !camera || !camera->IsCameraMoving(); });
}

Task<> IslandView::LookAt(const Thing& thing, float seconds, float height) {
    // Aims 50 above the foot, nearer to the middle of what stands there.
    return LookAt(IslandPlaces::FootOf(thing) + Vec2{0, -50}, seconds, height);
}

void IslandView::PointOut(const Thing& thing) {
    if (const Ref<Node> there = NodeOf(thing)) Tween::Punch(there, 0.15f, 0.7f, 3).Play();
    // Otherwise the earlier wait would end during the new one and take its outline away too soon.
    pointing.Stop();
    Run(pointing = OutlineForAMoment(thing.id));
}

Task<> IslandView::OutlineForAMoment(std::uint64_t thing) {
    things->Outline(island->map.Find(thing), yellow);
    co_await RealSeconds(2);
    // Goes back to the outline of what is selected by then, or to none.
    OnSelected();
}

// The one who digs

Task<bool> IslandView::Go(Cell cell) { return digger->Go(cell); }
bool IslandView::IsBusy() const { return digger->IsBusy(); }

// Taps

bool IslandView::MayUse(const Thing& thing) {
    // An empty list allows everything. Addresses are compared, so the list must hold the map's own
    // things, not copies.
    if (allowed.empty() || std::ranges::count(allowed, &thing)) return true;
    toasts.Invoke("Expedition/MainWindow/FinishTheTutorial");
    return false;
}

void IslandView::Use(const Thing& thing) {
    if (!MayUse(thing)) return;
    OnTapped(&thing);
    // Whoever hears of the tap may end the island, so it is checked after that. What the digger is
    // already bound for is not paid twice.
    if (!island || digger->IsAwaited(thing)) return;
    // Taken before the deed, which may hide the thing; NodeOf would then give nothing to punch.
    const Ref<Node> there = NodeOf(thing);
    const bool isForEnergy = island->PriceOf(thing).GetItemAmount(ItemIds::ExpeditionEnergy) > 0;
    const Deed deed = island->DeedFor(thing);
    if (deed != Deed::UnderClouds && deed != Deed::NoWay) Sound::PlayClip(thing.kind->sound);
    switch (deed) {
        // With a price in other goods the first tap selects and the second, finding it selected,
        // pays. Work that is free or part of a lesson needs one tap.
        case Deed::Work:
            // Energy is there to be spent; anything else is shown first.
            if (isForEnergy || island->PriceOf(thing).IsEmpty() || buttons->Selected() == thing.id || !allowed.empty()) Work(thing);
            else Select(thing);
            break;
        case Deed::Upgrade:
            if (!windows.IsBusy()) Run(Build(thing.id));
            break;
        case Deed::Craft:
            if (!windows.IsBusy()) windows.ShowWindow<ExpeditionCraftWindow>("expedition", thing.id);
            break;
        case Deed::Read: Read(thing); break;
        case Deed::Collect: {
            // Asked before Collect, which changes what the thing has to give.
            const CashData found = island->RewardOf(thing);
            if (!island->Collect(thing)) break;
            Sound::Play(AudioEvent::ChestlootFly);
            digger->Drop(found, IslandPlaces::FootOf(thing));
            break;
        }
        case Deed::NoWay:
            // The bush may become reachable when the present work is done, so it is kept for GoOn
            // instead of being refused.
            if (digger->IsBusy() && thing.kind->is == ThingType::bush) {
                wishes.push_back(thing.id);
                break;
            }
            toasts.Invoke("Expedition/Island/NoWay");
            if (const Thing* first = island->InTheWay(thing)) PointOut(*first);
            break;
        case Deed::UnderClouds:
            clouds->Nudge(thing.cells[0]);
            toasts.Invoke("Expedition/MainWindow/ReachGoalFirst", {}, 2.5f);
            break;
        // The film starts only from the button, by way of Pay and OpenGift.
        case Deed::Film: Select(thing); break;
        case Deed::Wait:
        case Deed::Nothing: break;
    }
    if (there) Tween::Punch(there, 0.05f, 0.3f, 2).Play();
}

void IslandView::Select(const Thing& thing) { buttons->Select(thing.id); }

// The id 0 stands for no selection and leaves no outline.
void IslandView::OnSelected() { things->Outline(island ? island->map.Find(buttons->Selected()) : nullptr, white); }

void IslandView::OnGroundTapped(const Cell& cell) {
    if (!allowed.empty() || !island) return;
    buttons->Select(0);
    const char zone = island->map.ZoneAt(cell);
    // A blank is ground that belongs to no zone; one may stroll there.
    if (zone != ' ' && island->Status(zone) != MapObjectStatusEnum::Open) return TellOfClouds(cell);
    digger->Stroll(cell);
}

void IslandView::TellOfClouds(Cell cell) {
    clouds->Nudge(cell);
    const std::string own = Format("Expedition/{0}/Fog", island->data.skinId);
    toasts.Invoke(texts.Has(own) ? own : "Expedition/Fog");
}

/// The next bush offers itself at once, so that one can clear tap after tap.
void IslandView::Work(const Thing& thing) {
    const CashData price = island->PriceOf(thing);
    // Nothing is begun unless the price was paid. With a price of 5 energy and 3 in the wallet the
    // shop opens; if other goods are short, the thing is selected.
    if (!island->Pay(thing)) {
        if (price.GetItemAmount(ItemIds::ExpeditionEnergy) > wallet.GetItemCount(ItemIds::ExpeditionEnergy))
            windows.ShowWindow<ExpeditionShopWindow>("expedition");
        else Select(thing);
        return;
    }
    digger->Begin(thing);
    const Thing* next = thing.kind->is == ThingType::bush && allowed.empty() ? island->NextBush(thing) : nullptr;
    buttons->Select(next ? next->id : 0);
}

// Takes the id and finds the thing anew after the window, as a reference might not outlive the
// wait. Work begins only if nothing is left to pay by then; otherwise nothing happens.
Task<> IslandView::Build(std::uint64_t thing) {
    if (!island->PriceOf(*island->map.Find(thing)).IsEmpty())
        co_await windows.ShowWindowCoroutine<ExpeditionUpgradeWindow>("expedition", thing);
    if (island && island->PriceOf(*island->map.Find(thing)).IsEmpty()) Work(*island->map.Find(thing));
}

void IslandView::Pay(std::uint64_t id) {
    if (!island) return;
    const Thing& thing = *island->map.Find(id);
    if (!MayUse(thing) || digger->IsAwaited(thing)) return;
    if (thing.kind->gift) Run(OpenGift(id));
    else Work(thing);
}

Task<> IslandView::OpenGift(std::uint64_t thing) {
    // Reward and place are noted before the film, since the offer and the map may be different
    // after it.
    const CashData found = ads.GetAdReward(AdTypes::ExpGiftbox);
    const Vec2 place = IslandPlaces::FootOf(*island->map.Find(thing));
    if (!co_await ads.OpenGift(island, thing)) co_return;
    Sound::Play(AudioEvent::ChestlootFly);
    digger->Drop(found, place);
}

void IslandView::Find(const std::string& resource) {
    if (island) LeadTo(island->WhereIs(resource));
}

/// What was tapped behind a bush comes when that is gone.
void IslandView::GoOn() {
    // The list is emptied first, so that what must wait longer can be put back while the old one
    // is gone through. If the first wish sets the digger to work, a second that still has no way
    // stays for the next round; a wish that fits neither case is dropped.
    for (const std::uint64_t id : std::exchange(wishes, {}))
        if (const Thing& thing = *island->map.Find(id); island->DeedFor(thing) == Deed::Work) Work(thing);
        else if (digger->IsBusy() && island->DeedFor(thing) == Deed::NoWay) wishes.push_back(id);
}

/// In the guest book stands one line more for each guest whom the island's last room has had.
static int LinesIn(const Island& island, const Thing& sign) {
    // Other signs have no limit of their own; for them the texts decide where the lines end.
    if (sign.key != "guest_book") return INT_MAX;
    const Thing* room = island.map.Named(island.map.End()).at(0);
    const auto* let = FindRow(MapRows(island.Saved()).generators, room->id);
    return 1 + (let ? let->currentCycle : 0);
}

/// Each tap tells the next line, after the last the first again.
void IslandView::Read(const Thing& sign) {
    const std::string key = Format("Expedition/Sign/{0}/", sign.key);
    int& line = linesRead[sign.id];
    if (++line > LinesIn(*island, sign) || !texts.Has(Format("{0}{1}", key, line))) line = 1;
    island->Read(sign);
    if (const Ref<Node> there = NodeOf(sign)) barks->Play(there, {.term = Format("{0}{1}", key, line), .seconds = 4});
}

}
