#pragma once
#include "engine/object/Inject.h"
#include "messages/OfferState.h"
#include "shop/OfferKind.h"
#include "shop/Turn.h"
#include "shop/personal/OfferGroups.h"
#include "state/progress/LevelId.h"

namespace velmora {

class IStateProvider;
class OffersController;
class OffersFiltersController;
class ProgressControllerFacade;
class TimeController;

/// Offers of one's own, which come one at a time. Who fits several groups is in the last of them, at some step;
/// what is bought, and what runs out, leads to the next step or along a link into another group.
class OfferGroupControllerBase : public Object, public OfferKind {
public:
    std::string_view KindName() const override { return ToText(type); }
    void List(std::vector<Offer>& offers) override;
    /// Whatever was bought, the player may be one for another group now.
    void OfferPurchased(const Offer& offer) override;

protected:
    /// The player's place, in his save.
    struct Place {
        std::string& groupId;
        int& step;
        bool& needGroupUpdate;
    };

    OfferGroupControllerBase(OfferType type, const OfferGroupsDataSet& data);
    virtual Place Saved() = 0;

    void TryUpdateCurrentGroup();
    OfferPtr TryGetCurrentGroupOffer(std::optional<int> step = {});
    void GoToNextOfferOnLink(const std::string& offerId, NextOfferLinkType link);

    // One that has its time: it runs, then it rests
    using OfferState = state::offers::OfferState;
    void Begin(OfferState& saved, const Offer& offer);
    void Rest(OfferState& saved);   // from now on
    bool HasRested(OfferState& saved, const Offer& offer) const;
    std::vector<RunningOffer> RunningNow(OfferState& saved) const;

    bool IsEntryLevelReached() const;
    LevelId EntryLevel() const { return LevelId::TryLoadFromString(data.offersSettings.EntryLevel); }

    const OfferType type;
    const OfferGroupsDataSet& data;
    IStateProvider& state = Inject();
    OffersFiltersController& filters = Inject();
    ProgressControllerFacade& progress = Inject();
    TimeController& time = Inject();
    Lazy<OffersController> offers = Inject();

private:
    Turn TurnOf(OfferState& saved) const;
    bool TryChangeCurrentGroup(const OfferGroupsDataBase& group);
    void RequireGroupUpdate();
    void ForgetGroup() { currentGroup = nullptr; }

    const OfferGroupsDataBase* currentGroup = nullptr;   // none until it was looked for, in this run
    bool groupChanged = false;                           // the next step of the new one is its first
};

}
