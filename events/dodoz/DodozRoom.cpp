/*
 * Lays the event's map out as rooms side by side, sells its bowls and plays what follows a
 * purchase. DodozPlace::Buy has the controller make the purchase first and then queues the bowl in
 * filled; PlayNext takes the queue from the front through ShowReward, where Otto walks, eats and
 * the present is handed over. Until then UpdateNodes draws the queued bowl as unfilled and the
 * plates leave its present out. Bowls are found by the node names that LoadMap gives them, so it
 * must run before ViewOf or StandOf can find one.
 */
#include "events/dodoz/DodozRoom.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "level/hud/BarkController.h"
#include "messages/DodozState.h"
#include "meta/lessons/Lesson.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "people/pets/PetView.h"
#include "ui/camera/BoundedCamera.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/BalanceWidgetRetainedStorage.h"
#include "ui/widgets/ItemPicture.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/TournamentInfoWindow.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <cmath>

namespace velmora {

template struct Components<DodozWindow, DodozTileNode, DodozProgressView, DodozCurrencyWidget>;
// The room and whoever else injects the place share one object, and with it the queue of filled
// bowls.
static const Installer dodozPlaceInstaller("DodozRoom", [](Container& c) { c.Single<DodozPlace>(); });

static constexpr float roomWidth = 1200;
// The first is a point on the whole way, the second is added to a bowl's middle. A bowl at 500,
// 400 has Otto standing at 600, 448.
static constexpr Vec2 beginning{75, 688}, besideBowl{100, 48};
static constexpr float stepLength = 46, secondsForStep = 0.12f;

// What the bowls cost

DodozPlace::DodozPlace() { Listen<&DodozPlace::Tell>(dodoz.OnMapChanged); }

std::vector<PlacedThing> DodozPlace::Things() const {
    const DodozMap map = dodoz.Map();
    std::vector<PlacedThing> things;
    // Prices hang only on bowls that can be filled next, and on none once the event has stopped
    // running, even if the room stays open for presents still to be shown.
    for (const DodozNode& node : map)
        if (dodoz.IsRunning() && map.IsNext(node))
            things.push_back({.id = node.Id(), .next = {"full"}, .price = {{DodozController::Yummies, node.data->Cost}}});
    return things;
}

bool DodozPlace::Buy(const std::string& thing, const std::string&) {
    const DodozMap map = dodoz.Map();
    const DodozNode* node = map.Find(thing);
    const CashData present = node ? dodoz.RewardOf(*node) : CashData();
    // The present is hidden before the purchase credits it, or the plates would jump ahead of the
    // show. If the purchase fails, leaving the method drops this handle and the amounts are taken
    // off again.
    std::shared_ptr<void> unseen = HideFromPlates(present);
    if (!dodoz.PurchaseNode(thing)) return false;
    // Queued before OnChanged, because the window's UpdateNodes answers that call and reads the
    // queue to keep the bowl looking unfilled.
    filled.push_back({thing, present, std::move(unseen)});
    OnChanged();   // its present still lies there
    return true;
}

std::shared_ptr<void> DodozPlace::HideFromPlates(const CashData& present) {
    for (const auto& [item, count] : present.Items()) plates.AddCount(item, count);
    // A shared_ptr runs its deleter even for a null pointer, so the handle is nothing but this
    // clean-up. It holds a copy of the present and so removes the very amounts that were added;
    // the plates are held by reference and must outlive it.
    return {nullptr, [&plates = plates, present](void*) {
                for (const auto& [item, count] : present.Items()) plates.RemoveCount(item, count);
            }};
}

void DodozCurrencyWidget::OnEnable() {
    BalanceWidget::OnEnable();
    Listen<DodozCurrencyChange, &DodozCurrencyWidget::UpdateBalance>();
}
int DodozCurrencyWidget::ActualBalance() const { return dodoz.Current().currency; }

// A bowl

void DodozTileNode::Describe(Fields& f) { f(FIELDS(buttonIcon, gift)); }
void DodozTileNode::OnEnable() { Listen<&DodozTileNode::Tell>(buttonIcon->OnClick); }

void DodozTileNode::SetFull(bool isFull) { buttonIcon->SetSprite(isFull ? "pictures/otto/bowl-full" : "pictures/otto/bowl"); }

void DodozTileNode::Setup(const DodozNode& shown, bool isNext, const CashData& reward) {
    buttonIcon->node->alpha = shown.isPurchased || isNext ? 1 : 0.7f;
    gift->SetActive(!shown.isPurchased);
    // A purchased bowl has no present left, so its reward is not looked at.
    if (shown.isPurchased) return;
    const bool isGrand = shown.data->GiftPrefab == "CommonGrandPriz";
    // An ordinary present wears the picture of its first item, so its reward must have at least
    // one. The grand one has a picture of its own.
    gift->node->box.sprite = isGrand ? "pictures/icons/present" : ItemPicture(reward.Items().begin()->key);
    gift->node->scale = isGrand ? Vec2{1.5f, 1.5f} : Vec2{1, 1};
    gift->Set(reward);
}

// The jump ends where it began, so the present only hops 70 up and can be played again.
Task<> DodozTileNode::PlayGift() { co_await Tween::Jump(gift->node, gift->node->position, 70, 1, 0.45f).Play().Ended(); }

// The bar

void DodozProgressView::Describe(Fields& f) { f(FIELDS(imageProgressFiller, rectIcon, objGift)); }

void DodozProgressView::Show(const DodozMap& map, const std::string& position, bool isAnimated) {
    // Without a path there is nothing to divide by below.
    if (map.pathLength == 0) return;
    const DodozNode* node = map.Find(position);
    // The pointer's distance from the start of the map is the place on the path, which holds
    // because path nodes come first. A branch bowl counts as its parent, and an unknown position
    // as before the first bowl.
    const int at = !node ? -1 : node->data->IsBranch() ? node->parent : int(node - map.data());
    // With 20 bowls on the path, standing at index 4 puts the face at 5/20, a quarter of the bar.
    // The filling below counts purchases instead, so the two can differ.
    const float width = node ? rectIcon->Parent()->box.size.x * float(at + 1) / float(map.pathLength) : 0;
    const float share = float(map.PurchasedOnPath()) / float(map.pathLength), seconds = isAnimated ? 0.5f : 0.01f;
    objGift->SetActive(!map.IsPathCompleted());
    Tween::Fill(imageProgressFiller, share, seconds).Ease(Ease::InOutSine).Play();
    Tween::Move(rectIcon, {width, 0}, seconds).Ease(Ease::InOutSine).Play();
}

// The room

void DodozWindow::Describe(Fields& f) {
    EventRoom::Describe(f);
    f(FIELDS(camera, rooms, prints, crumbs, goldenGlow, otto, progress, currency, infoButton, ottoButton));
}

const DodozSkinInfo& DodozWindow::Skin() const {
    // The usual words stand in when the skin has no data. They are static because a reference to
    // them is returned.
    static const DodozSkinInfo usual;
    return skin ? *skin : usual;
}

void DodozWindow::OnEnable() {
    Listen<&DodozWindow::UpdateNodes>(place.OnChanged);
    Listen<&DodozWindow::OnCannotPay>(view->OnCannotPay);
    Listen<&DodozWindow::OnInfoClick>(infoButton->OnClick);
    Listen<&DodozWindow::MoveScrollToMascot>(ottoButton->OnClick);
}

void DodozWindow::Prepare() {
    skin = dodoz.Current().skinId;
    Sound::PlayMusic(Skin().musicEvent);
    if (Skin().ambientEvent != AudioEvent::Unknown) Sound::PlayAmbience(Skin().ambientEvent);
    // Emptied before LoadMap, so that bowls left from an earlier visit are drawn as purchased and
    // their presents count on the plates again.
    place.filled.clear();
    LoadMap();
    dodoz.HandleRoomEntered();
    // StandOf searches the bowls, so this has to come after LoadMap; before it, Otto would be put
    // at the beginning.
    otto->node->position = StandOf(dodoz.Current().maskotPosition);
    progress->Show(dodoz.Map(), dodoz.Current().maskotPosition, false);
    Run(Arrive());
}

/// The camera knows the room as soon as that has its place.
Task<> DodozWindow::Arrive() {
    co_await NextFrame();
    // Aiming 300 to the right of Otto shows more of the way ahead of him.
    LookAt(otto->node->position.x + 300, 0);
}

void DodozWindow::LoadMap() {
    const DodozMap map = dodoz.Map();
    Ref<Node> room;
    // A room is made wherever the tile index differs from that of the path node before. Indices 0,
    // 0, 0, 1, 1 make rooms at nodes 0 and 3, so nodes of one tile must be neighbours on the path.
    for (int i = 0; i < map.pathLength; ++i)
        if (i == 0 || map[i].tileIndex != map[i - 1].tileIndex) {
            room = &Templates::Make("widgets/otto/" + map[i].data->TileName, *rooms);
            // The whole map is searched, not just the path, so that branch bowls of this tile are
            // found as well.
            for (const DodozNode& node : map) {
                if (node.tileIndex != map[i].tileIndex) continue;
                const Ref<Node> there = room->FindNode(node.data->NodeID);
                const Ref<DodozTileNode> bowl = there ? there->Get<DodozTileNode>() : Ref<DodozTileNode>();
                if (!bowl) throw std::runtime_error(node.data->TileName + " has no bowl " + node.data->NodeID);
                // The template names the bowl by NodeID, which the search above needs. From here
                // on it bears the map's id, by which ViewOf finds it and OnTapped reports it.
                there->name = node.Id();
                // A bowl in tile 2 with shift 100 and size 80 has its middle at 2400 + 100 + 40 =
                // 2540.
                bowl->place = Vec2{roomWidth * float(node.tileIndex), 0} + there->box.shift + there->box.size * 0.5f;
                Listen<&DodozWindow::OnBowlTapped>(bowl->OnTapped);
                bowls.push_back(bowl);
            }
        }
    UpdateNodes();
    // A second pass, because WayTo needs the places of both the bowl and its parent, and these may
    // lie in different rooms.
    for (const DodozNode& node : map) {
        if (!node.isPurchased) continue;
        const std::vector<Vec2> way = WayTo(map, node);
        for (std::size_t step = 0; step < way.size(); ++step) AddPrint(way, step);
    }
}

/// One that was filled and not yet eaten from looks as before.
void DodozWindow::UpdateNodes() {
    // A local map is altered, so the controller still knows these bowls as purchased. The glow and
    // the bowls below are both drawn from the altered one.
    DodozMap map = dodoz.Map();
    for (const DodozPlace::FilledBowl& bowl : place.filled)
        for (DodozNode& node : map)
            if (node.Id() == bowl.id) node.isPurchased = false;
    goldenGlow->SetActive(map.IsPathCompleted());
    for (const DodozNode& node : map)
        if (const Ref<DodozTileNode> bowl = ViewOf(node.Id())) bowl->Setup(node, map.IsNext(node), dodoz.RewardOf(node));
}

// An id without a bowl gives an empty reference, which callers have to expect when the map may
// have changed.
Ref<DodozTileNode> DodozWindow::ViewOf(const std::string& id) const {
    const auto found = std::ranges::find_if(bowls, [&](const Ref<DodozTileNode>& bowl) { return bowl->node->name == id; });
    return found == bowls.end() ? Ref<DodozTileNode>() : *found;
}

// The way

Vec2 DodozWindow::StandOf(const std::string& id) const {
    const Ref<DodozTileNode> bowl = ViewOf(id);
    return bowl ? bowl->place + besideBowl : beginning;
}

/// Feet go beside a line that sags a little, the left one first.
std::vector<Vec2> DodozWindow::WayTo(const DodozMap& map, const DodozNode& node) const {
    const Vec2 from = node.parent < 0 ? beginning : StandOf(map.Parent(node)->Id()), to = StandOf(node.Id());
    const Vec2 way = to - from;
    const float length = std::hypot(way.x, way.y);
    // The way turned by a right angle and cut to 9 long: for a way of 460, 0 it is 0, 9.
    const Vec2 side{-way.y / length * 9, way.x / length * 9};
    // A way of 460 makes 10 steps and so 9 prints, as neither end gets one. The least of 2 leaves
    // one print even between close bowls.
    const int steps = std::max(int(length / stepLength), 2);
    std::vector<Vec2> feet;
    for (int step = 1; step < steps; ++step) {
        const float share = float(step) / float(steps);
        // The sine is 0 at both ends and 1 halfway. On that way of 460, step 5 lies 230 along and
        // is moved by 10 for the sag and 9 for the side, 19 in all.
        feet.push_back(from + way * share + Vec2{0, 10 * std::sin(share * 3.14f)} + side * (step % 2 ? 1.f : -1.f));
    }
    return feet;
}

Ref<Node> DodozWindow::AddPrint(const std::vector<Vec2>& way, std::size_t step) {
    // A print points from the one before it to the one after it; the first and the last use
    // themselves in place of the neighbour they lack.
    const Vec2 ahead = way[std::min(step + 1, way.size() - 1)] - way[step > 0 ? step - 1 : 0];
    Node& print = prints->AddChild("print");
    print.box.sprite = "pictures/otto/footprint";
    print.box.size = {44, 44};
    print.box.isFloating = true;
    // Half the size back, so that the middle of the picture lies on the position.
    print.box.shift = {-22, -22};
    print.position = way[step];
    // 57.3 makes degrees of radians. A way straight to the right gives 0 and so a turn of 90.
    print.turn = std::atan2(ahead.y, ahead.x) * 57.3f + 90;
    return &print;
}

void DodozWindow::LookAt(float x, float seconds) {
    const Rect whole = camera->node->rect, seen = camera->CameraBounds();
    // x goes to the middle of the view unless that would show beyond the room. With 6000 in all
    // and 1200 seen, x 300 gives 0, x 2540 gives 1940 and x 5900 gives 4800. A room narrower than
    // the view stays at 0, and the inner max keeps the upper limit from falling below the lower.
    const float left = std::clamp(x - seen.w / 2, 0.f, std::max(whole.w - seen.w, 0.f));
    if (seconds > 0) camera->AutoZoom({left, seen.y, seen.w, seen.h}, seconds, true);
    else camera->SetBounds({left, seen.y, seen.w, seen.h});
}

void DodozWindow::MoveScrollToMascot() { LookAt(otto->node->position.x, 0.5f); }

/// When Otto is out of sight, his face shows at the side where he is.
void DodozWindow::OnUpdate() {
    EventRoom::OnUpdate();
    const Rect seen = camera->CameraBounds();
    const float x = otto->node->position.x;
    // He must be 50 past the edge. For a view from 1000 to 2200 that means below 950 or above
    // 2250, so the button does not flicker at the rim.
    const bool isLeft = x<seen.x - 50, isRight = x> seen.x + seen.w + 50;
    // Hidden during a show, since ShowReward leads the camera itself.
    ottoButton->SetActive((isLeft || isRight) && !isShowing);
    ottoButton->node->box.anchor.x = isLeft ? 0 : 1;
    ottoButton->node->box.shift.x = isLeft ? 27 : -27;
}

// What the player does

void DodozWindow::Say(const Ref<Node>& who, const std::string& term) {
    // A scene without a BarkController simply stays silent.
    if (const SceneSingleton<BarkController> barks; barks)
        barks->Play(who, {.term = term, .hideAction = BarkHideAction::TapBark, .seconds = 3});
}

void DodozWindow::OnBowlTapped(const std::string& id) {
    const DodozMap map = dodoz.Map();
    const DodozNode* node = map.Find(id);
    // The controller's map is asked, not the look of the bowl: one that is paid for and waits in
    // the queue still looks unfilled, yet a tap on it must not buy again.
    if (!node || node->isPurchased) return;
    if (!map.IsNext(*node)) return Say(ViewOf(id)->node, Skin().HintNoBowlText);
    if (!dodoz.IsCanPurchase(*node)) return OnCannotPay(id);
    place.Buy(id, "full");
}

/// He waits as near as he can get.
void DodozWindow::OnCannotPay(const std::string& id) {
    Say(ViewOf(id)->node, Skin().HintNoYummiesText);
    const DodozMap map = dodoz.Map();
    const DodozNode* node = map.Find(id);
    // The hint has been given by now. A first bowl has no parent to wait beside, and during a show
    // another walk would pull Otto away from it.
    if (!node || node->parent < 0 || isShowing) return;
    // Set first, because the bar and the walk read the position back from the controller.
    dodoz.SetCustomPosition(map.Parent(*node)->Id());
    progress->Show(map, dodoz.Current().maskotPosition, true);
    Run(WalkTo(StandOf(dodoz.Current().maskotPosition), 0.8f));
}

void DodozWindow::OnInfoClick() { windows.ShowWindow<TournamentInfoWindow>("dodoz_room", "Dodoz"); }

// What happens there

Task<bool> DodozWindow::PlayNext() {
    // The exchange marks the lesson as asked for even when it is not due, so it is considered once
    // per window. It goes before any present in the queue.
    if (!std::exchange(isTaught, true) && dodoz.Current().isTutorMapNeedShow) {
        co_await Teach();
        co_return true;
    }
    // False means there was nothing to show. Otherwise one call shows one bowl, so three bowls in
    // the queue take three calls.
    if (place.filled.empty()) co_return false;
    co_await ShowReward();
    co_return true;
}

/// All of it is the player's already.
Task<> DodozWindow::ShowReward() {
    isShowing = true;
    // Resets the flag on every way out, the early co_return included; left set, it would keep
    // IsOpen true and the mascot button hidden.
    const AtEnd ended([this] { isShowing = false; });
    const std::string id = place.filled.front().id;
    // Copied, as the queue entry is erased before the present is handed over.
    const CashData present = place.filled.front().present;
    const DodozMap map = dodoz.Map();
    const Ref<DodozTileNode> bowl = ViewOf(id);
    if (!bowl || !map.Find(id)) co_return void(place.filled.clear());   // another save has another way
    const DodozNode node = *map.Find(id);
    LookAt(bowl->place.x, 0.8f);
    co_await FillBowl(bowl);
    const Vec2 before = node.parent < 0 ? beginning : StandOf(map.Parent(node)->Id());
    const Vec2 back = before - otto->node->position;
    // Within 60 he counts as being there already. Otherwise he covers 900 a second within limits:
    // 300 away takes 0.4, 900 takes 1 and 2700 takes 1.8 seconds, each halved when more bowls
    // wait.
    if (const float length = std::hypot(back.x, back.y); length > 60)
        co_await WalkTo(before, std::clamp(length / 900, 0.4f, 1.8f) * Pace());
    co_await FollowPrints(WayTo(map, node));
    // FollowPrints leaves him two prints short, and this brings him to the bowl.
    co_await WalkTo(StandOf(id), 0.2f);
    progress->Show(map, id, true);
    co_await Eat(bowl);
    co_await bowl->PlayGift();
    // Taken out before the entry is erased, or erasing it would let the plates count the present
    // too early.
    std::shared_ptr<void> unseen = std::move(place.filled.front().unseen);
    place.filled.erase(place.filled.begin());
    // The last bowl of the path has its own ending, which gets the handle and lets go of it when
    // the awards are given.
    if (map[map.pathLength - 1].Id() == id) co_await ShowEnd(present, std::move(unseen));
    else {
        unseen.reset();
        flying.Collect(present, bowl->gift->node);
    }
    // With the entry gone from the queue, the bowl is now drawn as purchased and the next ones can
    // open.
    UpdateNodes();
    // While more bowls wait, the next show will move him anyway.
    if (place.filled.empty()) co_await GoToWhatIsLeft();
}

/// Who has found the larder is still hungry: he waits beside the first bowl off the way that can be filled.
Task<> DodozWindow::GoToWhatIsLeft() {
    const DodozMap map = dodoz.Map();
    const auto left = std::ranges::find_if(map, [&](const DodozNode& node) { return node.data->IsBranch() && map.IsNext(node); });
    // He stays where he is while the path is unfinished or when no branch bowl can be filled next.
    if (!map.IsPathCompleted() || left == map.end()) co_return;
    dodoz.SetCustomPosition(map.Parent(*left)->Id());
    progress->Show(map, dodoz.Current().maskotPosition, true);
    const Vec2 there = StandOf(dodoz.Current().maskotPosition);
    LookAt(there.x, 1);
    co_await WalkTo(there, 1);
}

Task<> DodozWindow::FillBowl(Ref<DodozTileNode> bowl) {
    for (int biscuit = 0; biscuit < 4; ++biscuit) {
        Node& flies = crumbs->AddChild("biscuit");
        flies.box.sprite = "pictures/otto/biscuit";
        flies.box.size = {52, 52};
        flies.box.isFloating = true;
        flies.box.shift = {-26, -26};
        // The four start at -69, -23, 23 and 69 from the middle and land at -27, -9, 9 and 27,
        // evenly about it.
        flies.position = bowl->place + Vec2{float(biscuit) * 46 - 69, -190};
        flies.scale = {0.4f, 0.4f};
        Tween::Scale(&flies, 1, 0.15f).Play();
        // The biscuit removes itself on landing. It is held by a Ref and tested, as the room may
        // have gone in the meantime.
        Tween::Jump(&flies, bowl->place + Vec2{float(biscuit) * 18 - 27, -22}, 60, 1, 0.42f)
            .OnComplete([node = Ref<Node>(&flies)] {
                if (node) node->Destroy();
            })
            .Play();
        Sound::PlayStep(AudioEvent::OttoBiscuit, biscuit);
        co_await RealSeconds(0.1);
    }
    // The last biscuit starts at 0.3 seconds and flies for 0.42. The loop ends at 0.4, so the bowl
    // turns full at about 0.7, just as it lands.
    co_await RealSeconds(0.3);
    bowl->SetFull(true);
    Tween::Punch(bowl->node, 0.08f, 0.4f).Play();
}

/// Who fills several bowls at once makes him hurry.
float DodozWindow::Pace() const { return place.filled.size() > 1 ? 0.5f : 1; }

Task<> DodozWindow::WalkTo(Vec2 there, float seconds) {
    // Below 3 across he keeps his direction, so a walk straight up or down does not turn him.
    if (const float way = there.x - otto->node->position.x; std::abs(way) > 3)
        otto->node->scale.x = way < 0 ? 1.f : -1.f;   // drawn looking to the left
    otto->PlayRunAnim();
    co_await Tween::Move(otto->node, there, seconds).Ease(Ease::Linear).Play().Ended();
    // The view may be gone after the wait.
    if (otto) otto->PlayIdleAnim();
}

/// He is always two steps behind.
Task<> DodozWindow::FollowPrints(std::vector<Vec2> way) {
    const auto steps = Sound::Loop(AudioEvent::Steps, this);
    for (std::size_t step = 0; step < way.size(); ++step) {
        const Ref<Node> print = AddPrint(way, step);
        print->scale = {0.2f, 0.2f};
        Tween::Scale(print, 1, 0.2f).Ease(Ease::OutBack).Play();
        // The first two prints only take their time; at the third he sets off for the first. With
        // 9 prints he ends on the seventh.
        if (step > 1) co_await WalkTo(way[step - 2], secondsForStep * Pace());
        else co_await RealSeconds(secondsForStep * Pace());
    }
}

Task<> DodozWindow::Eat(Ref<DodozTileNode> bowl) {
    // He stands to the right of the bowl, as besideBowl is added to its middle, so he has to look
    // left.
    otto->node->scale.x = 1;
    const Ref<Node> chewing = crumbs->FindNode("chewing");
    chewing->SetActive(true);
    for (int bite = 0; bite < 4; ++bite) {
        co_await Tween::Turn(otto->node, -24, 0.09f).Play().Ended();
        co_await Tween::Turn(otto->node, 0, 0.09f).Play().Ended();
        // The bowl is empty after the third of four bites.
        if (bite == 2) bowl->SetFull(false);
    }
    chewing->SetActive(false);
    otto->PlayTapAnim();
    co_await RealSeconds(0.5);
}

static Task<> TellOfOtto(std::string lesson, std::vector<std::string> lines) {
    Lesson talk(std::move(lesson));
    for (const std::string& line : lines) co_await talk.Step({.says = line, .who = TalkerPortrait::Butler, .isDark = false});
    talk.End();
}

/// He has found the larder.
Task<> DodozWindow::ShowEnd(CashData present, std::shared_ptr<void> unseen) {
    Sound::Play(AudioEvent::Confetti);
    Say(otto->node, Skin().WinDodoz1Text);
    co_await RealSeconds(1.8);
    std::vector<std::string> lines{Skin().WinBatler2Text};
    // This line is about the pet, so it is said only when the present contains it.
    if (present.GetItemAmount("PetDodo") > 0) lines.push_back(Skin().WinBatlerComplete3Text);
    co_await TellOfOtto("dodoz_larder", lines);
    const Task<> giving = awards.GivingOutAwardAsync({.CashData = present, .AnalyticsSource = "dodoz_reward"});
    // Let go before the wait, so that the plates count the present while it is being given out.
    unseen.reset();
    co_await giving;
    // Asks for the whole map, whereas the glow asks for the path alone: branch bowls may still be
    // unfilled here.
    if (!dodoz.Map().IsCompleted()) co_await TellOfOtto("dodoz_branches", {Skin().WinBatlerNotComplete3Text});
}

// The first visit

/// His way from its end to its beginning, and then the first two bowls.
Task<> DodozWindow::Teach() {
    const DodozMap map = dodoz.Map();
    const auto hostess = [](std::string says, std::vector<LessonPlace> at = {}, LessonTap tap = LessonTap::Anywhere) {
        return LessonStep{.says = std::move(says), .at = std::move(at), .who = TalkerPortrait::Elizabeth, .tap = tap};
    };
    const auto bellboy = [](std::string says, std::vector<LessonPlace> at = {}, LessonTap tap = LessonTap::Anywhere) {
        return LessonStep{
            .says = std::move(says), .at = std::move(at), .stands = TalkerAnchor::BottomRight, .tap = tap, .isDark = !at.empty()};
    };
    Lesson lesson("dodoz_map");
    // The tour is left out when a bowl on the path is already filled, as after a lesson that was
    // broken off.
    if (map.PurchasedOnPath() == 0) {
        LessonStep first = hostess(Skin().StartTutor1Text, {otto->node});
        first.stands = TalkerAnchor::BottomRight;   // he is at the left
        // A step that yields false ends the lesson before HandleMapTaught, here and below.
        if (!co_await lesson.Step(first)) co_return;
        LookAt(roomWidth * 10, 3);
        // A little longer than the 3 seconds of the camera, so that the present hops when it is in
        // view.
        co_await RealSeconds(3.2);
        co_await ViewOf(map[map.pathLength - 1].Id())->PlayGift();
        if (!co_await lesson.Step(bellboy(Skin().StartTutor2Text))) co_return;
        LookAt(0, 1);
        co_await RealSeconds(1.2);
        if (!co_await lesson.Step(hostess(Skin().StartTutor3Text, {currency->node}))) co_return;
        if (!co_await lesson.Step(bellboy(Skin().StartTutor4Text))) co_return;
    }
    for (int bowl : {0, 1}) {
        // Asked anew for each bowl, since paying for the first may leave too little for the
        // second.
        if (bowl >= map.pathLength || map[bowl].isPurchased || !dodoz.IsCanPurchase(map[bowl])) continue;
        const Ref<PlaceBubble> price = view->BubbleOf(map[bowl].Id());
        const std::string says = bowl == 0 ? Skin().StartTutor5Text : Skin().StartTutor6Text;
        // The tap must fall on the price itself, so the player makes the purchase. Its show is
        // then played to the end before the next bowl is explained.
        if (!price || !co_await lesson.Step(bellboy(says, {price->button->node}, LessonTap::OnIt))) co_return;
        while (!place.filled.empty()) co_await ShowReward();
    }
    // The map from the start of the lesson does not know the bowls bought since.
    const DodozMap walked = dodoz.Map();
    const DodozNode* third = walked.NextOnPath();
    if (third && !dodoz.IsCanPurchase(*third)) {
        const Ref<PlaceBubble> price = view->BubbleOf(third->Id());
        if (price && !co_await lesson.Step(hostess(Skin().StartTutor7Text, {price->button->node, currency->node}))) co_return;
        if (!co_await lesson.Step(bellboy(Skin().StartTutor8Text))) co_return;
        // Both are set before the last step, because its tap is on the way back to the lobby and
        // the code after it may not be reached.
        dodoz.isPlayTutorialDue = true;
        dodoz.HandleMapTaught();
        LessonStep home = hostess(Skin().StartTutor9Text, {"ReturnToLobby"}, LessonTap::OnIt);
        home.stands = TalkerAnchor::Left;
        home.isLast = true;
        co_await lesson.Step(home);
    }
    dodoz.HandleMapTaught();
    lesson.End();
}

}
