#pragma once
#include "engine/object/Object.h"
#include "events/fashion/FashionFeverModel.h"

namespace velmora {

class CardCollectionsModel;
class FashionFeverDailyQuestsModel;
class FashionFeverUIPersistentDataProvider;
class TimeController;
class WalletController;
class Wardrobe;
namespace state::fashion_fever {
struct FashionFeverShop;
}

ENUM(FashionFeverShopTab, Costumes, ClothesParts, Other);

/// The shop of the Fashion Weeks. What one can have only once goes when the player has it; of some things there are only so many a day.
class FashionFeverShopStateController : public Object {
public:
    FashionFeverShopStateController();

    std::vector<const FashionFeverShopItem*> Goods(FashionFeverShopTab tab) const;
    /// How many more today; none: as many as he likes.
    std::optional<int> LeftToday(const FashionFeverShopItem& item) const;
    bool CanAfford(const FashionFeverShopItem& item) const;
    /// What was bought; empty: he can't pay, or there is none left.
    CashData Buy(const FashionFeverShopItem& item);

    DateTime NextUpdateDateUtc() const;
    TimeSpan GetRemainingTime() const;

    /// He could buy something that he couldn't when he last looked.
    bool HasNews() const { return hasNews; }
    void MarkSeen();
    CallbackList<> OnChanged;

private:
    state::fashion_fever::FashionFeverShop& Saved() const;
    std::vector<std::string> AffordableGoods() const;
    bool IsOwned(const FashionFeverShopItem& item) const;
    bool HasUse(const FashionFeverShopItem& item) const;
    void BeginEvent();
    void Check();
    void UpdateNews();

    bool hasNews = false;
    Lazy<CardCollectionsModel> album = Inject();
    Lazy<FashionFeverDailyQuestsModel> tasks = Inject();
    FashionFeverModel& event = Inject();
    FashionFeverUIPersistentDataProvider& seen = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
    Wardrobe& wardrobe = Inject();
};

}
