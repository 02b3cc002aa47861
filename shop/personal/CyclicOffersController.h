#pragma once
#include "core/settings/RemoteSwitch.h"
#include "messages/CyclicOfferState.h"
#include "shop/personal/OfferGroupControllerBase.h"

namespace velmora {

class StarterPackOffersController;
template <class T> class ApplicationConfig;

/// The lobby proposes one offer at a time: it runs for its lifetime, rests for its cooldown, then comes the next of the player's group.
class CyclicOffersControllerBase : public OfferGroupControllerBase {
public:
    /// The one that may begin now; SetCurrentOffer begins it.
    OfferPtr GetOffer();
    void SetCurrentOffer(const Offer& offer) { Begin(Current(), offer); }
    /// The player has it before him.
    void ShowOffer(const Offer& offer);
    /// It runs, and he has met it neither in the lobby nor in the bank.
    bool IsNew() { return !Running().empty() && !Current().hasBeenSeen; }
    void NoteSeen();

    std::vector<RunningOffer> Running() override { return RunningNow(Current()); }
    void OfferPurchased(const Offer& offer) override;

protected:
    CyclicOffersControllerBase(OfferType type, const OfferGroupsDataSet& data, OfferType blockOfferType)
        : OfferGroupControllerBase(type, data), blockOfferType(blockOfferType) {}

    using CyclicOfferState = state::offers::CyclicOfferState;
    virtual CyclicOfferState& Group() const = 0;
    virtual OfferState& Current() const = 0;
    virtual bool IsEnabled() const { return true; }

private:
    Place Saved() override { return {Group().offerGroupId, Group().offerStep, Group().needGroupUpdate}; }
    bool IrrelevantOffer();
    bool CanIssueStarterOffer() const;

    Lazy<StarterPackOffersController> starterPacks = Inject();
    const OfferType blockOfferType;   // while one of these runs, none of ours begins
    bool offerPurchased = false;
};

class CyclicOffersController : public CyclicOffersControllerBase {
public:
    explicit CyclicOffersController(ApplicationConfig<CyclicOffersDataSet>& config = Inject());

private:
    CyclicOfferState& Group() const override;
    OfferState& Current() const override;
};

/// The same for small sums, when the remote settings say so.
class MicroInAppOffersController : public CyclicOffersControllerBase {
public:
    explicit MicroInAppOffersController(ApplicationConfig<MicroInAppOfferDataSet>& config = Inject());

private:
    CyclicOfferState& Group() const override;
    OfferState& Current() const override;
    bool IsEnabled() const override { return remote.State() == SwitchState::On || remote.State() == SwitchState::Paused; }
    RemoteSwitch remote{"MicroInAppOffer"};
};

}
