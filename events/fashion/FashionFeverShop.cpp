/*
 * Keeps the stock of the event's shop: what is on offer, how many of a thing are left today, and
 * whether there is something new to buy. Goods come from the event's config, while the date of the
 * last turnover and the day's purchases lie in the saved event data. A tick begins a new day when
 * its time has come and then looks for news. A purchase goes through the same conditions that the
 * shelves are filled by, then is counted, saved and reported through OnChanged.
 */
#include "events/fashion/FashionFeverShop.h"
#include "core/events/StateEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "core/utils/EnumerableExtensions.h"
#include "events/cards/CardCollectionsModel.h"
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "events/fashion/FashionFeverUIPersistentData.h"
#include "messages/FashionFeverProfileData.h"
#include "people/wardrobe/Wardrobe.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

using state::fashion_fever::FashionFeverShop;

FashionFeverShopStateController::FashionFeverShopStateController() {
    Ticker& ticker = Inject();
    Listen<&FashionFeverShopStateController::Check>(ticker.OnOneSecondTickOnlyLobby);
    Listen<&FashionFeverShopStateController::BeginEvent>(event.OnEventStarted);
}

FashionFeverShop& FashionFeverShopStateController::Saved() const { return event.Saved().eventsModelData.OrNew().shop.OrNew(); }

// From day to day

DateTime FashionFeverShopStateController::NextUpdateDateUtc() const {
    // Counts from midnight of the last turnover's day, not from its hour. With an update time of
    // 3:00, a turnover on the 10th at 01:00 or at 22:00 gives the 11th at 3:00 both times.
    return ToDateTime(Saved().lastUpdateDate).Date() + TimeSpan::FromDays(1) + event.Data().ShopUpdateTime();
}

TimeSpan FashionFeverShopStateController::GetRemainingTime() const {
    return std::max(NextUpdateDateUtc() - time.DateTimeNowUtc(), TimeSpan());
}

void FashionFeverShopStateController::BeginEvent() {
    // Serves the start of the event and each later turnover alike. The date has to move on, or
    // Check would find the old one overdue again at its next tick and clear the purchases once
    // more.
    SetTime(Saved().lastUpdateDate, time.DateTimeNowUtc());
    Saved().purchasesCount.clear();
    StateChangedEvent::Fire();
    OnChanged();
}

/// A clock that was ahead doesn't keep the shelves empty.
void FashionFeverShopStateController::Check() {
    if (!event.IsRunning()) return;
    const TimeSpan left = NextUpdateDateUtc() - time.DateTimeNowUtc();
    if (left < TimeSpan() || left > TimeSpan::FromDays(2)) BeginEvent();
    UpdateNews();
}

// What there is

bool FashionFeverShopStateController::IsOwned(const FashionFeverShopItem& item) const {
    // One piece that the player has is enough to take the whole lot off the shelf.
    for (const auto& [id, amount] : item.reward.Items())
        if (wardrobe.Has(id) || (id.starts_with("Avatar") && wallet.GetItemCount(id) > 0)) return true;
    return false;
}

bool FashionFeverShopStateController::HasUse(const FashionFeverShopItem& item) const {
    const bool doublesTasks = item.reward.GetItemAmount(ItemIds::WechselBuffHard) > 0;
    return !IsOwned(item) && album->CanKeep(item.reward) && (!doublesTasks || tasks->factors.HasUseForHardBuff());
}

std::vector<const FashionFeverShopItem*> FashionFeverShopStateController::Goods(FashionFeverShopTab tab) const {
    std::vector<const FashionFeverShopItem*> goods;
    if (const FashionFeverEventConfig* config = event.Config())
        for (const FashionFeverShopItem& item : config->shop)
            if (item.tab == ToText(tab) && HasUse(item)) goods.push_back(&item);
    return goods;
}

std::optional<int> FashionFeverShopStateController::LeftToday(const FashionFeverShopItem& item) const {
    if (item.limitCount < 1) return {};
    // No entry means none bought yet. With a limit of 3, one purchase leaves 2; a count above the
    // limit gives 0, not a negative number.
    const std::int32_t* bought = Saved().purchasesCount.Find(item.id);
    return std::max(item.limitCount - (bought ? *bought : 0), 0);
}

bool FashionFeverShopStateController::CanAfford(const FashionFeverShopItem& item) const { return wallet.CanAfford(item.price); }

CashData FashionFeverShopStateController::Buy(const FashionFeverShopItem& item) {
    // An item without a limit gives an empty optional, which doesn't equal 0 and so passes.
    if (!event.IsRunning() || !HasUse(item) || LeftToday(item) == 0) return {};
    const bool isBuff = item.reward.GetItemAmount(ItemIds::WechselBuffHard) > 0;
    const char* source = isBuff ? "fashion_fever_buff" : item.tab == "Other" ? "fashion_fever_shop" : "wardrobe";
    // Nothing is counted or saved before the exchange has succeeded, so a failed one costs none of
    // the day's limit.
    if (!wallet.Exchange(item.price, item.reward, {source, item.id})) return {};
    ++Saved().purchasesCount[item.id];
    StateChangedEvent::Fire();
    UpdateNews();
    OnChanged();
    return item.reward;
}

// The red dot

std::vector<std::string> FashionFeverShopStateController::AffordableGoods() const {
    std::vector<std::string> ids;
    for (FashionFeverShopTab tab : {FashionFeverShopTab::Costumes, FashionFeverShopTab::ClothesParts, FashionFeverShopTab::Other})
        for (const FashionFeverShopItem* item : Goods(tab))
            if (LeftToday(*item) != 0 && CanAfford(*item)) ids.push_back(item->id);
    return ids;
}

/// What he can't pay any more is news when he can again.
void FashionFeverShopStateController::UpdateNews() {
    const std::vector<std::string> affordable = AffordableGoods();
    std::vector<std::string>& known = seen.Of(event.EventId()).goods;
    // An id that was seen is forgotten once it can't be bought. If the money for it comes back, it
    // is in `affordable` but not in `known`, and hasNews turns true.
    if (std::erase_if(known, [&](const std::string& id) { return !Contains(affordable, id); })) seen.SaveData();
    hasNews = std::ranges::any_of(affordable, [&](const std::string& id) { return !Contains(known, id); });
}

void FashionFeverShopStateController::MarkSeen() {
    seen.Of(event.EventId()).goods = AffordableGoods();
    seen.SaveData();
    UpdateNews();
}

}
