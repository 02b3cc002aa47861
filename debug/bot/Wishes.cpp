/*
 * Puts into one line of text what the player could buy next in five areas of the game. TellWishes
 * asks one helper per area and joins the answers that are not empty. A helper gets its service by
 * Inject, picks an offer there and lets Told write the price behind it. An empty string from a
 * helper means that its area has nothing to offer now.
 */
#include "debug/bot/Wishes.h"
#include "engine/Format.h"
#include "engine/object/Inject.h"
#include "headquarters/Headquarters.h"
#include "hotels/decor/HotelDesign.h"
#include "hotels/map/HotelsMapDataProvider.h"
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "level/upgrades/UpgradeShop.h"
#include "people/wardrobe/Wardrobe.h"

namespace velmora {

// The parts of a price are joined by "and", as in "x for 100 A and 2 B"; a price without parts
// gives "x for nothing".
static std::string Told(std::string_view what, const CashData& price) {
    std::string told;
    for (const auto& [item, amount] : price.Items()) told += Format("{0}{1} {2}", told.empty() ? "" : " and ", amount, item);
    return Format("{0} for {1}", what, told.empty() ? "nothing" : told);
}

static std::string HotelWish() {
    UpgradeShop& shop = Inject();
    const std::optional<UpgradeShop::Item> upgrade = shop.GetItem(shop.RecommendedUpgrade());
    return upgrade ? Told(upgrade->Id(), upgrade->Price()) : "";
}

/// The first that he may buy; and the first that coins of his hotels pay, as those have most.
static std::string HouseWish() {
    Headquarters& house = Inject();
    if (!house.IsActive()) return "";
    std::string wishes;
    bool hasAny = false, hasForCoins = false;
    for (const HQShopItem* lot : house.OnOffer()) {
        if (house.IsPurchased(*lot) || !house.IsUnlocked(*lot)) continue;
        const bool isForCoins = lot->Price.GetCoins() > 0;
        // std::exchange gives back the old hasAny, so the first open lot is told whatever it
        // costs. After that only the first lot for coins is added: of gems, gems, coins, coins the
        // first and the third are told. If the first is for coins already, it stands alone.
        if (!std::exchange(hasAny, true) || (isForCoins && !hasForCoins))
            wishes += (wishes.empty() ? "" : ", ") + Told(lot->ShopItemId, lot->Price);
        hasForCoins |= isForCoins;
    }
    return wishes;
}

static std::string RoomWish() {
    HotelDesign& design = Inject();
    // A room without a next state is passed over, so the first one that has something left
    // decides.
    if (const HotelDesignInfo* hotel = design.Here())
        for (const InteriorData& room : hotel->interiors)
            if (const InteriorStateData* next = design.Next(*hotel, room)) return Told(next->id, next->price);
    return "";
}

static std::string ClothesWish() {
    Wardrobe& wardrobe = Inject();
    if (!wardrobe.IsUnlocked()) return "";
    // The order of both lists decides which part is told. Parts that have no shop item, or that he
    // has already, are passed over.
    for (CharacterType who : {CharacterType::Rez, CharacterType::Riruzo})
        for (WardrobePartType type : {WardrobePartType::Suit, WardrobePartType::Head, WardrobePartType::Body, WardrobePartType::Legs})
            for (const WardrobePart* part : wardrobe.List(who, type))
                if (const WardrobeShopItem* lot = wardrobe.GetShopItem(part->id); lot && !wardrobe.Has(part->id))
                    return Told(part->id, lot->price);
    return "";
}

static std::string SpecialHotelWish() {
    HotelsMapDataProvider& map = Inject();
    for (std::string_view id : {HotelsId::BonusHotelId, HotelsId::AlternativeHotelId, HotelsId::RenovationHotelId})
        if (ExternalBranchHotelFacadeBase& branch = *ExternalBranchHotelFacadeBase::Find(id); map.IsProgressBranchAvailableToShown(id))
            for (const LocationInfoRef& hotel : map.GetAvailableToShownLocationInfos(id))
                if (!branch.HasTicket(hotel->Name)) return Told(hotel->Name, branch.PriceInKeys(hotel->Name));
    return "";
}

std::string TellWishes() {
    std::string all;
    for (const std::string& wish : {HotelWish(), HouseWish(), RoomWish(), ClothesWish(), SpecialHotelWish()})
        if (!wish.empty()) all += (all.empty() ? "" : "; ") + wish;
    return all.empty() ? "nothing" : all;
}

}
