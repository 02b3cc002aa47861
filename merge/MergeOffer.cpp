#include "merge/MergeOffer.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "merge/MergeOrders.h"
#include "messages/DizerUzuzaCyclicOfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

class DizerUzuzaMainWindow;

static const SettingsEntry<DizerUzuzaCyclicOfferDataSet> cyclicOfferSettings("DizerUzuzaCyclicOfferSettings");
static const WindowClass<DizerUzuzaCyclicOfferWindow> cyclicOfferWindow;
template struct Components<DizerUzuzaOfferTile>;

static constexpr const char* houseScene = "Headquarters_GameScene";

void DizerUzuzaCyclicOfferConfig::Describe(Fields& f) {
    RevolverOfferOfferConfig::Describe(f);
    f(FIELDS(orderAmountToUnlock));
}
void DizerUzuzaCyclicOfferMainConfig::Describe(Fields& f) { f(FIELDS(autoOpenWindowEnergyThreshold)); }
void DizerUzuzaCyclicOfferDataSet::Describe(Fields& f) {
    RevolverOfferDataSet::Describe(f);
    f(FIELDS(generalConfig));
}

DizerUzuzaCyclicOfferController::DizerUzuzaCyclicOfferController(ApplicationConfig<DizerUzuzaCyclicOfferDataSet>& config)
    : RevolverOffers(OfferType::DizerUzuzaCyclicOffer, "DizerUzuzaCyclicOffer", "DizerUzuzaCyclicOffer", "cyc_dizer_uzuza",
                     config.DataSet()),
      data(config.DataSet()) {}

RevolverRecord DizerUzuzaCyclicOfferController::Saved() const {
    return RevolverRecord(state.State().offers.OrNew().dizerUzuzaCyclicOffer.OrNew());
}

bool DizerUzuzaCyclicOfferController::MayBegin() const {
    return model.IsEventActive() && std::ranges::any_of(scenes.Loaded(), [](const Node* scene) { return scene->name == houseScene; });
}

bool DizerUzuzaCyclicOfferController::IsAppropriate(const RevolverOfferOfferConfig& offer) const {
    return orders.TotalCompletedOrders() >= static_cast<const DizerUzuzaCyclicOfferConfig&>(offer).orderAmountToUnlock;
}

/// Content that is still missing ends nothing.
std::string DizerUzuzaCyclicOfferController::EndsEarly() const {
    const bool isGone = model.IsInitialized() && dependencies.AreReady() && !(model.IsEnabled() && model.IsUnlocked());
    return isGone ? "There is no active DizerUzuzaEvent in Saves" : "";
}

bool DizerUzuzaCyclicOfferController::OpensForWantOfIngredients() const {
    return MayOpenByItself() && wallet.GetItemCount(ItemIds::HeadquartersMergeEnergy) <= data.generalConfig.autoOpenWindowEnergyThreshold;
}

std::vector<OfferTile> DizerUzuzaOfferTile::Choose(std::vector<OfferTile> running) {
    std::erase_if(running, [](const OfferTile& tile) { return tile.type != OfferType::DizerUzuzaCyclicOffer; });
    return running;
}

namespace {

struct DizerUzuzaCyclicOfferTiles : RunningOfferTiles {
    DizerUzuzaCyclicOfferTiles() : RunningOfferTiles({OfferType::DizerUzuzaCyclicOffer}) {}
    void AddTiles(std::vector<OfferTile>& tiles) override {
        if (windows.IsWindowOpened<DizerUzuzaMainWindow>()) RunningOfferTiles::AddTiles(tiles);   // the lobby has enough of its own
    }
    void Open(const OfferPtr&) override { windows.ShowWindow<DizerUzuzaCyclicOfferWindow>("offer_widget", std::string("offer_widget")); }
};

const Installer mergeOfferInstaller("DizerUzuzaCyclicOfferInstaller", [](Container& c) {
    c.Single<DizerUzuzaCyclicOfferController>().As<OfferKind>();
    c.Single<DizerUzuzaCyclicOfferTiles>().As<IOfferTiles>();
});
}

}
