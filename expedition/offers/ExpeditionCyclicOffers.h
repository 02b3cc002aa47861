#pragma once
#include "expedition/Expedition.h"
#include "shop/OfferTiles.h"
#include "shop/revolver/RevolverOfferWindow.h"

namespace velmora {

class IslandStage;
template <class T> class ApplicationConfig;

struct ExpeditionCyclicOfferOfferConfig : RevolverOfferOfferConfig {
    std::string expedition;
    std::uint64_t questId = 0;   // must have begun
    void Describe(Fields& f);
};
struct ExpeditionCyclicOfferGeneralConfig {
    int autoOpenWindowEnergyThreshold = -1;   // with so little energy the window opens by itself; -1: never
    void Describe(Fields& f) { f(FIELDS(autoOpenWindowEnergyThreshold)); }
};
struct ExpeditionCyclicOfferDataSet : RevolverOfferDataSet<ExpeditionCyclicOfferOfferConfig> {
    ExpeditionCyclicOfferGeneralConfig generalConfig;
    void Describe(Fields& f);
};
struct TemporaryExpeditionCyclicOfferDataSet : ExpeditionCyclicOfferDataSet {};

/// What can be bought on an island for a while. It begins there, and ends with the expedition.
class ExpeditionCyclicOffers : public RevolverOffers {
public:
    /// The player stands on its island.
    bool IsHere() const;
    bool OpensForWantOfEnergy() const;

protected:
    ExpeditionCyclicOffers(Expedition& expedition, const ExpeditionCyclicOfferDataSet& data);

private:
    bool MayBegin() const override { return IsHere(); }
    bool IsAppropriate(const RevolverOfferOfferConfig& offer) const override;
    std::string EndsEarly() const override;
    bool NeedsCooldown(std::string_view reason) const override;

    Expedition& expedition;
    const ExpeditionCyclicOfferDataSet& data;
    Expeditions& expeditions = Inject();
    IslandStage& stage = Inject();
    WalletController& wallet = Inject();
};

class ExpeditionCyclicOffersController : public ExpeditionCyclicOffers {
public:
    explicit ExpeditionCyclicOffersController(Expeditions& both = Inject(),
                                              ApplicationConfig<ExpeditionCyclicOfferDataSet>& config = Inject());

private:
    RevolverRecord Saved() const override;
};
class TemporaryExpeditionCyclicOffersController : public ExpeditionCyclicOffers {
public:
    explicit TemporaryExpeditionCyclicOffersController(Expeditions& both = Inject(),
                                                       ApplicationConfig<TemporaryExpeditionCyclicOfferDataSet>& config = Inject());

private:
    RevolverRecord Saved() const override;
};

/// That of the island where the player is.
class ExpeditionCyclicOfferWindow : public RevolverOfferWindow {
public:
    ExpeditionCyclicOfferWindow();
};

/// The tiles of what is for sale on the island.
class ExpeditionOfferTiles : public OfferTilesView {
    std::vector<OfferTile> Choose(std::vector<OfferTile> running) override;
};

}
