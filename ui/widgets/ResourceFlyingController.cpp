/*
 * Sends received items as small pictures from a place on the screen to the widget that counts
 * them. Launch finds that widget, has it retain the whole amount and splits the amount over
 * several pictures; Fly animates each one, and its destruction releases its share. Collect does
 * this for a whole present and hands what found no widget to the popping controller.
 */
#include "ui/widgets/ResourceFlyingController.h"
#include "core/Installer.h"
#include "core/sound/Sound.h"
#include "engine/Random.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Layout.h"
#include "state/configs/GeneralConfigs.h"
#include "state/wallet/CashData.h"
#include "state/wallet/HotelActualCoinProvider.h"
#include "state/wallet/ItemIds.h"
#include "ui/items/ActualCoinIconProvider.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/IFlyingResourceTarget.h"
#include "ui/widgets/ItemPicture.h"
#include "ui/widgets/PoppingResourceController.h"

namespace velmora {

static const Installer flying("ResourceFlyingInstaller", [](Container& c) { c.Single<ResourceFlyingController>(); });

static constexpr float size = 84, scaleMin = 0.7f, scaleMax = 1.2f;
static constexpr float delay = 0.06f, burstTime = 0.35f, flyTime = 0.65f;
static constexpr float burst = 150;   // how far they scatter before they set off

namespace {

/// One picture, which carries its share. It delivers that once, when it lands or when its scene ends before.
class FlyingResource : public Component {
public:
    Ref<IFlyingResourceTarget> target;
    int amount = 0;

protected:
    // Both ends of a picture meet here, the landing in Fly and the end of its scene, so a share is
    // released even if the animation is cut short. The target may be gone by then.
    void OnDestroy() override {
        if (target) target->Release(amount);
    }
};

FlyingResourceType TypeOfItem(std::string_view itemId) {
    if (HotelActualCoinProvider::IsCoin(itemId)) return FlyingResourceType::Gold;
    if (ItemIds::TryGetBuffName(itemId) == BuffName::Immortality) return FlyingResourceType::Immortal;
    return FlyingResourceType::Common;
}

}

/// The topmost: a window's own plates go before those of the lobby.
Ref<IFlyingResourceTarget> ResourceFlyingController::FindPlate(std::string_view itemId, const WalletTarget& target) const {
    Ref<IFlyingResourceTarget> found;
    // There is no early exit, because the last match in the order of FindAll is the one that is
    // wanted.
    for (const Ref<IFlyingResourceTarget>& plate : scenes.Stage().FindAll<IFlyingResourceTarget>(false))
        if (plate->Counts(itemId, target)) found = plate;
    return found;
}

bool ResourceFlyingController::Launch(std::string_view itemId, int amount, Vec2 from, const WalletTarget& target) {
    Ref<IFlyingResourceTarget> plate = FindPlate(itemId, target);
    if (!plate) return false;
    const std::optional<HotelCoin> coin = purses->FindCoin(itemId, target);
    const FlyingResourceType type = TypeOfItem(itemId);
    // At least one picture flies whatever the configuration says; with none, the retained amount
    // would not be released.
    const int count = std::max(1, GeneralConfigs::AmountOfFlyingResources(type, amount));
    const std::optional<ItemVisualData> look = visuals->TryGetData(itemId, amount, target.branch);
    // A coin's own sprite goes first, then the small sprite of the item's visual data, then the
    // general item picture.
    const std::string picture = coin   ? coins.GetCoinSprite(CoinSpriteResource::FlyingCoinForAnim, *coin)
                                : look ? look->SpriteSmall
                                       : ItemPicture(itemId);
    // Retained in full before any picture exists. The shares add up to this amount, so the
    // releases balance it.
    plate->Retain(amount);
    // References to destroyed pictures test as false. They are dropped here so that the list
    // doesn't grow with each launch.
    std::erase_if(icons, [](const Ref<Node>& icon) { return !icon; });
    for (int i = 0, rest = amount; i < count; ++i) {
        Node& icon = scenes.Kept().AddChild("FlyingResource");
        icon.box.isFloating = true;
        icon.box.size = {size, size};
        icon.box.sprite = picture;
        icon.box.spriteSize = size;
        const Rect around = scenes.Kept().rect;
        // The shift counts from the corner of the parent, and half the size centres the picture:
        // with the parent at 0, 0, a start at 500, 300 gives 458, 258.
        icon.box.shift = {from.x - around.x - size / 2, from.y - around.y - size / 2};
        FlyingResource& share = icon.Add<FlyingResource>();
        share.target = plate;
        // The last picture takes what the division leaves: 10 over 3 pictures is 3, 3 and 4. With
        // fewer items than pictures the early ones carry 0.
        share.amount = i + 1 < count ? amount / count : rest;
        rest -= share.amount;
        Fly(icon, plate->Position() - from, delay * float(i));
        icons.push_back(&icon);
    }
    return true;
}

void ResourceFlyingController::Collect(const CashData& present, const Ref<Node>& picture) {
    std::vector<PoppingResources> uncounted;
    for (const auto& [item, count] : present.Items())
        if (!Launch(item, count, Layout::OnScreen(*picture).Centre())) uncounted.push_back({picture, item, count, {}});
    popping.LaunchAsync(std::move(uncounted));
}

void ResourceFlyingController::Fly(Node& icon, Vec2 way, float wait) const {
    Random& chance = Random::Shared();
    icon.scale = {};
    // Drawn for each axis by itself, so the pictures scatter over a square. Like `way`, it is an
    // offset from the starting place.
    const Vec2 aside{chance.Float(-burst, burst), chance.Float(-burst, burst)};
    const float peak = chance.Float(scaleMin, scaleMax);
    // Each Join runs beside the Append before it, so a picture lands 1 s after its wait. The fifth
    // waits 0.24 s and lands at 1.24 s.
    Sequence()
        .Interval(wait)
        .Append(Tween::Move(&icon, aside, burstTime).Ease(Ease::OutQuad))
        .Join(Tween::Scale(&icon, peak, burstTime).Ease(Ease::OutBack))
        .Append(Tween::Move(&icon, way, flyTime).Ease(Ease::InQuad))
        .Join(Tween::Scale(&icon, scaleMin, flyTime).Ease(Ease::InQuad))
        .OnComplete([landed = Ref<Node>(&icon)] {
            Sound::Play(AudioEvent::ChestLootCounter);
            // Destroying the node is what delivers the share, through OnDestroy.
            landed->Destroy();
        })
        .Play();
}

bool ResourceFlyingController::IsFlying() const {
    return std::ranges::any_of(icons, [](const Ref<Node>& icon) { return bool(icon); });
}

}
