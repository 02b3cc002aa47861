#include "ui/widgets/ResourceFlyingController.h"
#include "core/Installer.h"
#include "core/sound/Sound.h"
#include "engine/Random.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/tween/Tween.h"
#include "state/configs/GeneralConfigs.h"
#include "state/wallet/ItemIds.h"
#include "ui/items/ActualCoinIconProvider.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/widgets/IFlyingResourceTarget.h"
#include "ui/widgets/ItemPicture.h"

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
    void OnDestroy() override {
        if (target) target->Release(amount);
    }
};

FlyingResourceType TypeOfItem(std::string_view itemId) {
    if (ItemIds::TryGetCoinsRegion(itemId)) return FlyingResourceType::Gold;
    if (ItemIds::TryGetBuffName(itemId) == BuffName::Immortality) return FlyingResourceType::Immortal;
    return FlyingResourceType::Common;
}

}

/// The topmost: a window's own plates go before those of the lobby.
Ref<IFlyingResourceTarget> ResourceFlyingController::FindTarget(std::string_view itemId) const {
    Ref<IFlyingResourceTarget> found;
    for (const Ref<IFlyingResourceTarget>& target : scenes.Stage().FindAll<IFlyingResourceTarget>(false))
        if (target->Takes(itemId)) found = target;
    return found;
}

bool ResourceFlyingController::Launch(std::string_view itemId, int amount, Vec2 from) {
    Ref<IFlyingResourceTarget> target = FindTarget(itemId);
    if (!target) return false;
    const FlyingResourceType type = TypeOfItem(itemId);
    const int count = std::max(1, GeneralConfigs::AmountOfFlyingResources(type, amount));
    const std::optional<ItemVisualData> look = visuals->TryGetData(itemId, amount, "Core");
    const std::string picture = type == FlyingResourceType::Gold ? coins.GetCoinSprite(CoinSpriteResource::FlyingCoinForAnim)
                                : look                           ? look->SpriteSmall
                                                                 : ItemPicture(itemId);
    target->Retain(amount);
    std::erase_if(icons, [](const Ref<Node>& icon) { return !icon; });
    for (int i = 0, rest = amount; i < count; ++i) {
        Node& icon = scenes.Kept().AddChild("FlyingResource");
        icon.box.isFloating = true;
        icon.box.size = {size, size};
        icon.box.sprite = picture;
        icon.box.spriteSize = size;
        const Rect around = scenes.Kept().rect;
        icon.box.shift = {from.x - around.x - size / 2, from.y - around.y - size / 2};
        FlyingResource& share = icon.Add<FlyingResource>();
        share.target = target;
        share.amount = i + 1 < count ? amount / count : rest;
        rest -= share.amount;
        Fly(icon, target->Position() - from, delay * float(i));
        icons.push_back(&icon);
    }
    return true;
}

void ResourceFlyingController::Fly(Node& icon, Vec2 way, float wait) const {
    Random& chance = Random::Shared();
    icon.scale = {};
    const Vec2 aside{chance.Float(-burst, burst), chance.Float(-burst, burst)};
    const float peak = chance.Float(scaleMin, scaleMax);
    Sequence()
        .Interval(wait)
        .Append(Tween::Move(&icon, aside, burstTime).Ease(Ease::OutQuad))
        .Join(Tween::Scale(&icon, peak, burstTime).Ease(Ease::OutBack))
        .Append(Tween::Move(&icon, way, flyTime).Ease(Ease::InQuad))
        .Join(Tween::Scale(&icon, scaleMin, flyTime).Ease(Ease::InQuad))
        .OnComplete([landed = Ref<Node>(&icon)] {
            Sound::Play(AudioEvent::ChestLootCounter);
            landed->Destroy();
        })
        .Play();
}

bool ResourceFlyingController::IsFlying() const {
    return std::ranges::any_of(icons, [](const Ref<Node>& icon) { return bool(icon); });
}

}
