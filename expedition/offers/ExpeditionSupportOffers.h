#pragma once
#include "core/settings/RemoteSwitch.h"
#include "expedition/Expedition.h"
#include "messages/ExpeditionSupportOfferState.h"
#include "shop/OfferKind.h"
#include "state/configs/ConfigFilter.h"

namespace velmora {

class Button;
class IStateProvider;
class OffersController;
class OffersFiltersController;
class PurchasesController;
class WindowManager;
struct Thing;
template <class T> class ApplicationConfig;

/// What is sold for one thing that blocks the way, to players of one group: what the thing asks for, and this.
struct ExpeditionSupportOfferBlockerData {
    std::string blockerId, groupId;
    CashData reward, price;
    int discount = 0;
    std::string offerId;   // "EVENT_BLOCKER_offer_group_GROUP"
    void Describe(Fields& f) { f(FIELDS(blockerId, groupId, reward, price, discount, offerId)); }
};
struct ExpeditionSupportOfferBlockerGroupData {
    std::string blockerId;   // the thing
    std::vector<ExpeditionSupportOfferBlockerData> blockersData;
    void Describe(Fields& f) { f(FIELDS(blockerId, blockersData)); }
};
/// Which thing a quest waits for; -1 is any of its steps that has no row of its own.
struct ExpeditionSupportOfferQuestData {
    std::uint64_t questId = 0;
    int step = -1;
    std::string blockerId;
    void Describe(Fields& f) { f(FIELDS(questId, step, blockerId)); }
};
struct ExpeditionSupportOfferData {
    std::string eventId, skinId;   // the look of the window
    bool isActive = false;
    std::vector<ExpeditionSupportOfferBlockerGroupData> blockerDataList;
    std::vector<ExpeditionSupportOfferQuestData> questDataList;
    void Describe(Fields& f) { f(FIELDS(eventId, skinId, isActive, blockerDataList, questDataList)); }

    /// Empty: the quest waits for nothing that is known.
    std::string BlockerOf(std::uint64_t quest, int step) const;
};
struct ExpeditionSupportOfferGroupFilterData {
    std::string groupId;
    ConfigFilter filter;
    void Describe(Fields& f) { f(FIELDS(groupId, filter)); }
};
struct ExpeditionSupportOfferDataSet : ConfigDataSet {
    std::vector<ExpeditionSupportOfferData> offersData;
    std::vector<ExpeditionSupportOfferGroupFilterData> groupFilters;   // a player is in the first that he fits
    void Describe(Fields& f) {
        ConfigDataSet::Describe(f);
        f(FIELDS(offersData, groupFilters));
    }
    const ExpeditionSupportOfferData* Find(std::string_view eventId) const;
};
struct TemporaryExpeditionSupportOfferDataSet : ExpeditionSupportOfferDataSet {};

/// Sells exactly what the thing asks for that blocks the player's way on an island, each once in an expedition.
class ExpeditionSupportOffers : public Object, public OfferKind {
public:
    bool IsActive() const { return Data(); }
    /// For the first running quest that waits for something on offer. Empty: there is none.
    std::string ForQuests() const;
    std::string For(const Thing& thing) const;

    std::string_view KindName() const override { return "ExpeditionSupportOffer"; }
    void List(std::vector<Offer>& offers) override;
    void ModifyReward(const Offer& offer, CashData& reward) override;
    void KeepBack(const Offer& offer, CashData& credited) override;
    void OfferPurchased(const Offer& offer) override;

protected:
    ExpeditionSupportOffers(Expedition& expedition, const ExpeditionSupportOfferDataSet& data);
    virtual ExpeditionSupportOfferState& Saved() const = 0;
    IStateProvider& state = Inject();

private:
    const ExpeditionSupportOfferData* Data() const;   // null: nothing is sold
    const ExpeditionSupportOfferBlockerData* Variant(std::string_view blocker) const;
    const ExpeditionSupportOfferBlockerData* VariantOf(std::string_view offerId) const;
    const Thing* Blocker(std::string_view id) const;
    void OnStarted();
    const ExpeditionEventData* IslandOf(const Offer& offer) const;
    static CashData Worth(const ExpeditionEventData& island, const CashData& materials);
    const ExpeditionEventData* Ending() const;
    CashData OwedOn(const ExpeditionEventData* island) const;
    void Pay(const CashData& owed, const CashData& reward);
    void OnMoved();
    void SumOwed(CashData* sum);
    void PayOwed();

    Expedition& expedition;
    const ExpeditionSupportOfferDataSet& data;
    RemoteSwitch remote{"ExpeditionSupportOffer", SwitchState::On};
    Expeditions& expeditions = Inject();
    WalletController& wallet = Inject();
    OffersFiltersController& filters = Inject();
};

class ExpeditionSupportOfferFacade : public ExpeditionSupportOffers {
public:
    explicit ExpeditionSupportOfferFacade(Expeditions& both = Inject(),
                                          ApplicationConfig<ExpeditionSupportOfferDataSet>& config = Inject());

private:
    ExpeditionSupportOfferState& Saved() const override;
};
class TemporaryExpeditionSupportOfferFacade : public ExpeditionSupportOffers {
public:
    explicit TemporaryExpeditionSupportOfferFacade(Expeditions& both = Inject(),
                                                   ApplicationConfig<TemporaryExpeditionSupportOfferDataSet>& config = Inject());

private:
    ExpeditionSupportOfferState& Saved() const override;
};

ENUM(ExpeditionSupportOfferWidgetSourceType, None, Location, UpgradeWindow);

/// Leads to the offer for what blocks the way: on the island, where it shows that, or in the window of the thing that is to be built.
class ExpeditionSupportOfferWidget : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override { Run(Watch()); }

private:
    Task<> Watch();
    std::string OfferId() const;
    void Open();

    ExpeditionSupportOfferWidgetSourceType sourceType{};
    Ref<Button> supportOfferButton;
    Expeditions& expeditions = Inject();
    OffersController& offers = Inject();
    PurchasesController& purchases = Inject();
    WindowManager& windows = Inject();
};

}
