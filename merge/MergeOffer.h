#pragma once
#include "core/Of.h"
#include "merge/MergeModel.h"
#include "shop/revolver/RevolverOfferWindow.h"

namespace velmora {

class Button;
class MergeOrders;
class Person;
class PrettyTimer;
class TimeController;
class WalletController;
class WindowManager;

struct MergeCyclicOfferConfig : RevolverOfferOfferConfig {
    int orderAmountToUnlock = 0;   // guests who must have been served
    void Describe(Fields& f);
};
struct MergeCyclicOfferMainConfig {
    int autoOpenWindowEnergyThreshold = -1;   // with so few ingredients its window opens by itself; -1: never
    void Describe(Fields& f);
};
struct DizerUzuzaCyclicOfferDataSet : RevolverOfferDataSet<MergeCyclicOfferConfig> {
    MergeCyclicOfferMainConfig generalConfig;
    void Describe(Fields& f);
};

/// What can be bought in the attic for a day. It begins only while the player is in the house.
class MergeCyclicOfferController : public RevolverOffers {
public:
    explicit MergeCyclicOfferController(ApplicationConfig<DizerUzuzaCyclicOfferDataSet>& config = Inject());
    bool OpensForWantOfIngredients() const;

private:
    RevolverRecord Saved() const override;
    bool MayBegin() const override;
    bool IsAppropriate(const RevolverOfferOfferConfig& offer) const override;
    std::string EndsEarly() const override;

    const DizerUzuzaCyclicOfferDataSet& data;
    MergeModel& model = Inject();
    MergeOrders& orders = Inject();
    DependenciesOfOptionalFeatures& dependencies = Inject();
    WalletController& wallet = Inject();
    Scenes& scenes = Inject();
};

struct DizerUzuzaCyclicOfferWindow : Of<MergeCyclicOfferController, RevolverOfferWindow> {};

/// Who brings it up there. He wants nothing, sits on his trunk, and goes when it is sold or its time is over.
class DizerUzuzaOfferOrderWidget : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Task<> Watch();
    Task<> Arrive();
    Task<> Leave();
    void ShowDizerUzuzaCyclicOfferWindow();

    Ref<Button> guest;
    Ref<Node> trunk, plate;
    Ref<Person> person;
    Ref<PrettyTimer> prettyTimer;
    MergeCyclicOfferController& offer = Inject();
    TimeController& time = Inject();
    WindowManager& windows = Inject();
};

}
