/*
 * Shows a furnished place in a scene and lets the player buy for it. The place holds the truth,
 * while `shown` remembers which look each thing has on the screen; the difference between them is
 * what ShowChanges still has to play. A change in the place calls Refresh, which renews the
 * bubbles at once and sets `hasNews`, and this wakes the loop in Stay. A tap on a bubble leads to
 * a purchase, directly or through the choice of looks. Show must come first, since the other steps
 * use the place it stores.
 */
#include "ui/place/FurnishedPlaceView.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/sound/Sound.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/AtEnd.h"
#include "engine/object/Container.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "state/wallet/WalletController.h"
#include "ui/place/PlaceBurst.h"
#include "ui/widgets/CanvasPin.h"
#include "ui/windows/BackButtonController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<FurnishedPlaceView>;

void FurnishedPlaceView::Describe(Fields& f) { f(FIELDS(things, bubbles, glow, exitButton, choice)); }

void FurnishedPlaceView::OnEnable() {
    if (exitButton) Listen<&FurnishedPlaceView::Leave>(exitButton->OnClick);
    if (!choice) return;
    choice->SetActive(false);
    Listen<&FurnishedPlaceView::TryOn>(choice->OnChosen);
    Listen<&FurnishedPlaceView::BuyChosen>(choice->Accept->OnClick);
    Listen<&FurnishedPlaceView::EndChoice>(choice->Close->OnClick);
}

void FurnishedPlaceView::Show(FurnishedPlace& shownPlace) {
    // Showing the same place again must not listen twice; a place that is replaced is no longer
    // listened to.
    if (place != &shownPlace) {
        if (place) Ignore<&FurnishedPlaceView::Refresh>(place->OnChanged);
        place = &shownPlace;
        Listen<&FurnishedPlaceView::Refresh>(place->OnChanged);
    }
    shown.Clear();
    for (const PlacedThing& thing : place->Things()) SetLook(thing.id, thing.look);
    Refresh();
}

Ref<Node> FurnishedPlaceView::NodeOf(const std::string& thing) const { return (things ? things : node)->FindNode(thing); }

void FurnishedPlaceView::SetLook(const std::string& thing, const std::string& look) {
    // Noted even where the scene has no such node, or HasChanges would report this thing again and
    // again.
    shown[thing] = look;
    if (const Ref<Node> there = NodeOf(thing)) there->box.sprite = look.empty() ? "" : place->Picture(thing, look);
}

// What hangs over the things

Ref<PlaceBubble> FurnishedPlaceView::BubbleOf(const std::string& thing) const {
    for (const Ref<PlaceBubble>& bubble : hanging)
        if (bubble && bubble->Thing() == thing) return bubble;
    return {};
}

void FurnishedPlaceView::SetBubblesShown(bool areShown) {
    bubbles->SetActive(areShown);
    if (glow) glow->SetActive(areShown);
}

void FurnishedPlaceView::Refresh() {
    hasNews = true;
    std::vector<Ref<PlaceBubble>> wanted;
    if (glow) glow->things.clear();
    for (const PlacedThing& thing : place->Things()) {
        const Ref<Node> there = NodeOf(thing.id);
        // Without an icon and without anything to buy, nothing hangs there; a bubble from before
        // is removed at the end.
        if (!there || (thing.icon.empty() && thing.next.empty())) continue;
        Ref<PlaceBubble> bubble = BubbleOf(thing.id);
        // A bubble that hangs already is used again, so it is listened to and pinned only once.
        if (!bubble) {
            bubble = &Templates::MakeView<PlaceBubble>(*bubbles);
            Listen<&FurnishedPlaceView::OnBubbleTapped>(bubble->OnTapped);
            const Ref<Node> mark = there->FindNode("bubble");
            bubble->node->Add<CanvasPin>().SetTarget(mark ? mark : there);
        }
        const bool canPay = wallet.CanAfford(thing.price);
        bubble->Set(thing, canPay);
        // Only what can be bought right now glows, not what merely waits.
        if (glow && canPay && !thing.next.empty()) glow->things.push_back(there);
        wanted.push_back(bubble);
    }
    // The new list is copied into `hanging`, not moved, because it is still searched here; old
    // bubbles that are not in it go.
    for (const Ref<PlaceBubble>& old : std::exchange(hanging, wanted))
        if (old && std::ranges::find(wanted, old) == wanted.end()) old->node->Destroy();
}

void FurnishedPlaceView::OnBubbleTapped(const std::string& id) {
    // Kept in a variable because `thing` points into it.
    const std::vector<PlacedThing> all = place->Things();
    const auto* thing = FindBy(all, id, &PlacedThing::id);
    if (!thing) return;
    // The order matters: what has no next look is no purchase, and the price is checked before any
    // looks are offered. Without a choice in the scene the first look is bought.
    if (thing->next.empty()) return OnTapped(id);
    if (!wallet.CanAfford(thing->price)) return OnCannotPay(id);
    if (!choice) return Buy(id, thing->next.front());
    std::vector<LookChoice::Look> looks;
    for (const std::string& look : thing->next) looks.push_back({look, place->Picture(id, look)});
    choice->Show(id, looks);
    SetBubblesShown(false);   // he wants to see it
}

// To choose and to buy

void FurnishedPlaceView::TryOn(const std::string& look) {
    // Changes the picture but not `shown`, so that EndChoice can put the old look back.
    if (const Ref<Node> there = NodeOf(choice->Thing())) there->box.sprite = place->Picture(choice->Thing(), look);
}

void FurnishedPlaceView::EndChoice() {
    choice->SetActive(false);
    SetBubblesShown(true);
    SetLook(choice->Thing(), shown.Get(choice->Thing()));
}

void FurnishedPlaceView::BuyChosen() {
    // Puts the old look back first, so that the bought one still counts as a change and arrives
    // with its burst. The choice is only hidden and still knows its thing and look.
    EndChoice();
    Buy(choice->Thing(), choice->Chosen());
}

void FurnishedPlaceView::Buy(const std::string& thing, const std::string& look) {
    if (place->Buy(thing, look)) OnBought(thing);
}

// What has changed

bool FurnishedPlaceView::HasChanges() const {
    return place && std::ranges::any_of(place->Things(), [this](const PlacedThing& thing) { return thing.look != shown.Get(thing.id); });
}

Task<> FurnishedPlaceView::ShowChanges() {
    // The list is taken once. What changes during a burst sets `hasNews` and gets its turn in the
    // next round of Stay.
    for (const PlacedThing& thing : place->Things())
        if (thing.look != shown.Get(thing.id)) co_await Burst(thing.id, thing.look);
}

/// The new look stands there as soon as the dust is thick enough.
Task<> FurnishedPlaceView::Burst(std::string thing, std::string look) {
    // The strings are held by value, as the task lives on after its caller's have gone.
    const Ref<Node> there = NodeOf(thing);
    // Nobody would see a burst here, so the look changes without any wait.
    if (!there || !there->IsActive()) co_return SetLook(thing, look);
    const Rect seen = Layout::OnScreen(*there);
    Node& cloud = node->AddChild("burst");
    cloud.box.size = {seen.w, seen.h};
    cloud.Add<PlaceBurst>();
    cloud.Add<CanvasPin>().SetTarget(there);
    std::apply(Sound::PlayStep, place->SoundOf(look));
    co_await RealSeconds(PlaceBurst::covered);
    SetLook(thing, look);
    // The node may have gone during the wait.
    if (!there) co_return;
    Tween::Punch(there, 0.08f, 0.6f).Play();
    co_await RealSeconds(0.7);
}

Task<> FurnishedPlaceView::Stay(std::function<Task<bool>()> playNext) {
    isStaying = hasNews = true;
    while (isStaying) {
        co_await Until([this] { return windows.IsFree() || !isStaying; });   // nothing happens behind one
        // Cleared before the changes are shown, so that one which comes during a burst or while
        // something plays sets it again and is not lost.
        hasNews = false;
        if (HasChanges()) co_await ShowChanges();
        Task<bool> playing = playNext();
        const AtEnd over([&playing] { playing.Stop(); });   // also when the scene ends
        co_await Until([this, &playing] { return playing.IsDone() || !isStaying; });
        // Something was played, so there may be more: look again at once. When there was nothing,
        // it failed or the player left, go on to the wait below.
        if (playing.IsDone() && !playing.HasFailed() && co_await playing) continue;
        playing.Stop();
        co_await Until([this] { return hasNews || !isStaying; });
    }
    // Leaving with the choice open counts as closing it: the thing gets its old look back.
    if (IsChoosing()) EndChoice();
}

/// The back key leads out, or back from a choice.
class FurnishedPlaceHandler : public BackButtonHandler {
public:
    FurnishedPlaceHandler() : BackButtonHandler(BackKeyTurn::Place) {}

private:
    std::function<void()> GetCommand() override {
        // No command while nobody stays in a place.
        if (!view || !view->IsStaying()) return {};
        return [this] { view->IsChoosing() ? view->EndChoice() : view->Leave(); };
    }
    SceneSingleton<FurnishedPlaceView> view;
};
static const Installer furnishedPlaceInstaller("FurnishedPlace",
                                               [](Container& c) { c.Single<FurnishedPlaceHandler>().As<BackButtonHandler>(); });
}
