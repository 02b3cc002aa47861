#include "meta/rewards/RewardSlot.h"
#include "core/time/TimeSpanExtensions.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "state/wallet/ItemIds.h"
#include "ui/widgets/ItemPicture.h"

namespace velmora {

void RewardSlot::Describe(Fields& f) { f(FIELDS(icon, counter, lock)); }

Ref<Node> RewardSlot::Icon() const { return icon->node; }

void RewardSlot::Show(std::string_view id, int count, bool isLocked) {
    itemId = id;
    amount = count;
    icon->SetSprite(ItemPicture(itemId));
    const bool isTime = ItemIds::GetItemType(itemId) == ItemIds::ItemType::Buffs;
    counter->SetText(isTime ? ToPrettyLocalized(TimeSpan::FromSeconds(amount), texts) : Format("x{0}", amount));
    lock->SetActive(isLocked);
}

}
