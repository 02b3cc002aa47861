/*
 * Shows finished upgrades as a parcel that drops in, opens and lets its things fly out one by one.
 * ShowDeliveries collects the upgrades, plays the stars and awaits Open, which replaces any
 * earlier run with a new Unpack. That coroutine picks the courier's line, fills the content from
 * the sample and stays until the player has had time to look. Clear brings the view back to empty,
 * before a run, after it and whenever the component is enabled.
 */
#include "level/upgrades/DeliveryParcel.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "level/upgrades/HotelAccessStarEffect.h"
#include "level/upgrades/UpgradeSpecs.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<DeliveryParcel>;

static constexpr std::size_t mostInSight = 4;   // who has been away for long gets more, and finds it in his hotel
static constexpr float parcelFall = 0.3f, itemFlight = 0.3f;
static constexpr double betweenItems = 0.15, timeToLook = 2.2;

void DeliveredItem::Describe(Fields& f) { f(FIELDS(icon, title, tooltip)); }

void DeliveredItem::Set(const UpgradesController::FinishedUpgrade& upgrade) {
    icon->SetSprite(GetUpgradePicture(upgrade.id, upgrade.tier));
    title->SetTerm("Upgrades/" + upgrade.id + "/Name");
    tooltip->Init("Upgrades/" + upgrade.id + "/Body");
}

// One upgrade has lines of its own; two or three share one category, and four or more another.
static std::string GetCategory(const std::vector<UpgradesController::FinishedUpgrade>& upgrades) {
    if (upgrades.size() == 1) return "Upgrades/" + upgrades[0].id + "/Delivery";
    return upgrades.size() < 4 ? "Windows/Delivery/Bradly/Big" : "Windows/Delivery/Bradly/Biggest";
}

/// What the courier says to one thing is about its tier; to several it is any of his lines.
static std::string CourierTerm(const std::vector<UpgradesController::FinishedUpgrade>& upgrades) {
    const Texts& texts = Inject();
    const std::string category = GetCategory(upgrades);
    // Lines are numbered from 0 without gaps, so the first missing number is their count.
    int lines = 0;
    while (texts.Has(Format("{0}/{1}", category, lines))) ++lines;
    if (lines == 0) {
        Log::Error("[Delivery] Couldn't find term by key {0}", category);
        return "MISSING STRING";
    }
    const int line = upgrades.size() == 1 ? std::clamp(upgrades[0].oldTier, 0, lines - 1) : Random::Shared().Int(0, lines);
    return Format("{0}/{1}", category, line);
}

void DeliveryParcel::Describe(Fields& f) { f(FIELDS(view, box, content, sample, courierText)); }

void DeliveryParcel::Clear() {
    for (const Ref<Node>& item : std::exchange(items, {})) item->Destroy();
    sample->SetActive(false);
    view->SetActive(false);
}

/// Whoever comes back has seen it.
void DeliveryParcel::OnEnable() {
    unpacking.Stop();
    Clear();
}

Task<> DeliveryParcel::Open(std::vector<UpgradesController::FinishedUpgrade> upgrades) {
    // The old run is stopped before the new one begins, so that two never work on the same view
    // and items.
    unpacking.Stop();
    return unpacking = Unpack(std::move(upgrades));
}

// Inside a window the parcel counts as seen only while that window is on top; outside of one, only
// while the manager is free.
bool DeliveryParcel::IsSeen() const {
    const Ref<WindowController> around = node->FindAbove<WindowController>();
    return around ? windows.CurrentWindow() == around : windows.IsFree();
}

Task<> DeliveryParcel::Unpack(std::vector<UpgradesController::FinishedUpgrade> upgrades) {
    Clear();
    // Clears up however the run ends. The reference is tested because the parcel may be destroyed
    // before its coroutine.
    AtEnd gone([self = Ref<DeliveryParcel>(this)] {
        if (self) self->Clear();
    });
    courierText->SetTerm(CourierTerm(upgrades));
    view->SetActive(true);
    co_await DropBox();
    for (const UpgradesController::FinishedUpgrade& upgrade : upgrades) {
        // With six upgrades the first four are shown; the courier's line and the stars still count
        // all six.
        if (items.size() == mostInSight) break;
        DeliveredItem& item = Templates::Copy(*sample, *content);
        item.Set(upgrade);
        item.SetActive(true);
        // Starts at nothing, so that the tween below lets the item grow to full size.
        item.node->scale = {};
        items.push_back(item.node);
        Tween::Scale(item.node, 1, itemFlight).Ease(Ease::OutBack).Play();
        Sound::Play(AudioEvent::ChestlootFly);
        co_await RealSeconds(betweenItems);
    }
    // Adds up only the frames in which the parcel is seen. Time spent beneath another window does
    // not count towards the 2.2 seconds, so the parcel waits for the player to return.
    for (double seen = 0, before = Clock::RealNow(); seen < timeToLook; before = Clock::RealNow()) {
        co_await NextFrame();
        if (IsSeen()) seen += Clock::RealNow() - before;
    }
    co_await Tween::Scale(view, 0, itemFlight).Ease(Ease::InBack).Play().Ended();
}

Task<> DeliveryParcel::DropBox() {
    // Needed for a second delivery, because the run before has shrunk the view to 0.
    view->scale = {1, 1};
    box->position = {0, -300};
    box->scale = {1, 1};
    co_await Tween::Move(box, {}, parcelFall).Ease(Ease::OutBounce).Play().Ended();
    Sound::Play(AudioEvent::ChestOpened);
    Tween::Punch(box, 0.3f, 0.4f).Play();
}

Task<> ShowDeliveries::Unpack(Ref<DeliveryParcel> at) {
    // Fetched once and kept, so that the stars and the parcel work from the same list.
    const std::vector<UpgradesController::FinishedUpgrade> delivered = upgrades.CleanFinishedUpgrades();
    stars.PlayEffect(int(delivered.size()), Layout::OnScreen(*at->node).Centre());
    co_await at->Open(delivered);
}

}
