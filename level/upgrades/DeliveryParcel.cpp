#include "level/upgrades/DeliveryParcel.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "level/upgrades/DeliveryWindow.h"
#include "level/upgrades/HotelAccessStarEffect.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

template struct Components<DeliveryParcel>;

static constexpr std::size_t mostInSight = 4;   // who has been away for long gets more, and finds it in his hotel
static constexpr float parcelFall = 0.3f, itemFlight = 0.3f;
static constexpr double betweenItems = 0.15, timeToLook = 2.2;

void DeliveryParcel::Describe(Fields& f) { f(FIELDS(view, box, content, sample, courierText)); }

void DeliveryParcel::Clear() {
    for (const Ref<Node>& item : std::exchange(items, {})) item->Destroy();
    sample->SetActive(false);
    view->SetActive(false);
}

Task<> DeliveryParcel::Open(std::vector<UpgradesController::FinishedUpgrade> upgrades) {
    Clear();
    AtEnd gone([self = Ref<DeliveryParcel>(this)] {
        if (self) self->Clear();
    });
    courierText->SetTerm(DeliveryWindow::CourierTerm(upgrades));
    view->SetActive(true);
    co_await DropBox();
    for (const UpgradesController::FinishedUpgrade& upgrade : upgrades) {
        if (items.size() == mostInSight) break;
        DeliveredItem& item = Templates::Copy(*sample, *content);
        item.Set(upgrade);
        item.SetActive(true);
        item.node->scale = {};
        items.push_back(item.node);
        Tween::Scale(item.node, 1, itemFlight).Ease(Ease::OutBack).Play();
        Sound::Play(AudioEvent::ChestlootFly);
        co_await RealSeconds(betweenItems);
    }
    for (double seen = 0, before = Clock::RealNow(); seen < timeToLook; before = Clock::RealNow()) {
        co_await NextFrame();
        if (windows.IsFree()) seen += Clock::RealNow() - before;
    }
    co_await Tween::Scale(view, 0, itemFlight).Ease(Ease::InBack).Play().Ended();
}

Task<> DeliveryParcel::DropBox() {
    view->scale = {1, 1};
    box->position = {0, -300};
    box->scale = {1, 1};
    co_await Tween::Move(box, {}, parcelFall).Ease(Ease::OutBounce).Play().Ended();
    Sound::Play(AudioEvent::ChestOpened);
    Tween::Punch(box, 0.3f, 0.4f).Play();
}

Task<> ShowDeliveries::Show() {
    const std::vector<UpgradesController::FinishedUpgrade> delivered = upgrades.CleanFinishedUpgrades();
    stars.PlayEffect(int(delivered.size()), Layout::OnScreen(*parcel->node).Centre());
    co_await parcel->Open(delivered);
}

Task<> ShowDeliveries::ShowBox() {
    const std::vector<UpgradesController::FinishedUpgrade> delivered = upgrades.CleanFinishedUpgrades();
    co_await windows.ShowWindowCoroutine<DeliveryWindow>("lobby", delivered);
    stars.PlayEffect(int(delivered.size()), scenes.Stage().rect.Centre());
}

}
