#pragma once
#include "core/ILiveFeature.h"
#include "core/files/PersistentDataProvider.h"
#include "events/cards/CardCollectionsDataSet.h"
#include "meta/rewards/RewardTrack.h"

namespace velmora {

class DependenciesOfOptionalFeatures;
class FeatureAvailability;
class IConcentratedDevelopment;
class IStateProvider;
template <class T> class ApplicationConfig;
namespace state::card_collections {
struct CardCollectionsData;
}

/// What the album showed last, from where it goes on.
struct CardCollectionsWindowPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "CardCollectionsWindow";
    static constexpr int LocalVersion = 0;

    OrderedMap<std::string, int> sessionData;   // copies of each picture
    int bonusItemsCount = 0;                    // what was in the biscuit tin
    void Describe(Fields& f) { f(FIELDS(sessionData, bonusItemsCount)); }
};

/// Pictures that came and that nobody has looked at yet.
struct NewCardWindowPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "NewCardWindow";
    static constexpr int LocalVersion = 0;

    OrderedMap<std::string, int> cardCollectionCountDict;
    void Describe(Fields& f) { f(FIELDS(cardCollectionCountDict)); }
};

/// A page of the album as the player has it. Its one mark is reached when all places are filled.
class CardCollection : public RewardTrack {
public:
    explicit CardCollection(const CardCollectionConfig& config);
    const CardCollectionConfig& config;

    int Score() const override;   // places that were filled
    bool IsReceived(int mark = 0) const override;

private:
    void SetReceived(int mark) override;
    WalletFlowMessage RewardSource(int mark) const override { return {"collection_complete", config.reward.CashId}; }
    IStateProvider& state = Inject();
};

/// The album of pictures from the player's hotels: copies fill a place, places a page, and both bring a present.
///
/// Players have no album. Testers turn it on; while it is off, no item is a picture.
class CardCollectionsModel : public Object, public ILiveFeature {
public:
    CardCollectionsModel();

    /// Pictures are items that the player keeps.
    bool IsOn() const;
    void SetOn(bool isOn);
    /// And the album may be shown.
    bool IsFeatureEnabled() const;
    std::string_view FeatureName() const override { return "CardCollections"; }
    bool IsFeatureActive() const override { return IsOn(); }

    const CardCollectionsDataSet& Data() const;
    bool IsCardItem(std::string_view itemId) const;   // a picture, or what becomes one
    int GetTotalCardsCount(const CashData& reward) const;
    /// Without an album nobody keeps pictures: what holds some is not for sale then.
    bool CanKeep(const CashData& reward) const;
    std::vector<const CardCollectionConfig*> Collections(CardCollectionTheme theme) const;

    // Places
    int CurrentCardsCount(const CardPackConfig& pack) const;
    bool RewardAvailable(const CardPackConfig& pack) const { return CurrentCardsCount(pack) >= pack.cardsCount; }
    bool FirstRewardReceived(const CardPackConfig& pack) const { return PackCompletedCount(pack) > 0; }
    int PackCompletedCount(const CardPackConfig& pack) const;
    /// Sticks the copies in, for a present. A place that was filled before feeds the biscuit tin too.
    bool ReceiveCardsReward(const CardPackConfig& pack);
    CallbackList<std::string> OnCardPackCompleted;

    // The biscuit tin
    int MoneyboxItemsCount() const;
    int MoneyboxSize() const;   // that many open it
    bool MoneyboxRewardDefaultAvailable() const { return CanPay(Data().moneyboxRewardDefaultCost); }
    bool MoneyboxRewardPaidAvailable() const { return CanPay(Data().moneyboxRewardPaidCost); }
    bool ReceiveMoneyboxRewardDefault();
    bool ReceiveMoneyboxRewardPaid();

    /// Something in the album is to be taken.
    bool NotificationRequired() const;
    bool HasReward(const CardCollectionConfig& page) const;

    // What the player has seen
    /// Of those that he still has: another save may have been taken over.
    OrderedMap<std::string, int> NewCards();
    void ClearNewCards();
    /// How many copies the album showed last; Take has it show those of now from then on.
    int ShownCount(const CardPackConfig& pack) { return shown.Data().sessionData.Get(pack.Name()); }
    int TakeShownCount(const CardPackConfig& pack);
    int TakeShownMoneyboxItems();

    /// Which lessons he has had.
    state::card_collections::CardCollectionsData& Saved() const;
    /// For testers.
    void SetCount(const std::string& item, int count);

private:
    bool CanPay(const CashData& price) const;
    void OnItemChanged(const ItemCountDiff& change);
    void OnOtherSave() { OnActiveChanged(); }

    PersistentDataProvider<CardCollectionsWindowPersistentData> shown;
    PersistentDataProvider<NewCardWindowPersistentData> fresh;
    ApplicationConfig<CardCollectionsDataSet>& data = Inject();
    DependenciesOfOptionalFeatures& optional = Inject();
    FeatureAvailability& device = Inject();
    IConcentratedDevelopment& switchboard = Inject();
    IStateProvider& state = Inject();
    WalletController& wallet = Inject();
};

}
