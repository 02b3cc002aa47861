/*
 * Runs a timed offer tied to the merge event, and the figure who brings it into the house. The
 * controller answers what its RevolverOffers base asks: whether the offer may begin, which configs
 * fit and whether it must end early, judged by the merge model, the served orders and the scenes.
 * The widget polls that controller, plays arrival and departure when the answer changes, and opens
 * the offer's window on a click.
 */
#include "merge/MergeOffer.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/time/TimeController.h"
#include "engine/animator/Animator.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "merge/MergeOrders.h"
#include "messages/DizerUzuzaCyclicOfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "shop/Audience.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletController.h"
#include "ui/people/Person.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<DizerUzuzaCyclicOfferDataSet> cyclicOfferSettings("DizerUzuzaCyclicOfferSettings");
static const WindowClass<DizerUzuzaCyclicOfferWindow> cyclicOfferWindow;
template struct Components<DizerUzuzaOfferOrderWidget>;

static constexpr const char* houseScene = "Headquarters_GameScene";

void MergeCyclicOfferConfig::Describe(Fields& f) {
    RevolverOfferOfferConfig::Describe(f);
    f(FIELDS(orderAmountToUnlock));
}
void MergeCyclicOfferMainConfig::Describe(Fields& f) { f(FIELDS(autoOpenWindowEnergyThreshold)); }
void DizerUzuzaCyclicOfferDataSet::Describe(Fields& f) {
    RevolverOfferDataSet::Describe(f);
    f(FIELDS(generalConfig));
}

// The data set goes to the base and is kept again as `data`, which gives access to generalConfig.
// It is a reference, so the config must outlive the controller.
MergeCyclicOfferController::MergeCyclicOfferController(ApplicationConfig<DizerUzuzaCyclicOfferDataSet>& config)
    : RevolverOffers(OfferType::DizerUzuzaCyclicOffer, "DizerUzuzaCyclicOffer", "DizerUzuzaCyclicOffer", "cyc_dizer_uzuza",
                     config.DataSet()),
      data(config.DataSet()) {}

RevolverRecord MergeCyclicOfferController::Saved() const {
    return RevolverRecord(state.State().offers.OrNew().dizerUzuzaCyclicOffer.OrNew());
}

bool MergeCyclicOfferController::MayBegin() const {
    const Ref<Node> house = scenes.Find(houseScene);   // prepared out of sight, it is not yet visited
    return model.IsEventActive() && house && house->IsActive();
}

bool MergeCyclicOfferController::IsAppropriate(const RevolverOfferOfferConfig& offer) const {
    // The unchecked cast holds because the data set is built over MergeCyclicOfferConfig. With 10
    // to unlock, the tenth served guest is enough.
    return orders.TotalCompletedOrders() >= static_cast<const MergeCyclicOfferConfig&>(offer).orderAmountToUnlock;
}

/// Content that is still missing ends nothing.
std::string MergeCyclicOfferController::EndsEarly() const {
    // An event that is merely disabled or merely locked counts as gone too. The empty string means
    // that the offer goes on.
    const bool isGone = model.IsInitialized() && dependencies.AreReady() && !(model.IsEnabled() && model.IsUnlocked());
    return isGone ? "There is no active DizerUzuzaEvent in Saves" : "";
}

bool MergeCyclicOfferController::OpensForWantOfIngredients() const {
    // The bound is inclusive: a threshold of 5 opens the window at 5 ingredients, not at 6.
    return IsNewThisTime() && wallet.GetItemCount(ItemIds::HeadquartersMergeEnergy) <= data.generalConfig.autoOpenWindowEnergyThreshold;
}

/// "DizerUzuza_merge": an offer for that event alone.
static const OfferFilter activeMergeEvent("ActiveMergeEvent", [](const ConfigFilter& filter) {
    const std::string& name = filter.FilterActiveEvent;
    // Other names, and the bare one, pass unjudged; a name with a suffix has to match the id of
    // the configured event.
    if (!name.starts_with("DizerUzuza") || name == "DizerUzuza") return true;
    MergeModel& model = Inject();
    return model.IsFeatureAnnounced() && name == "DizerUzuza_" + model.EventConfig().id;
});

// Who brings it

static constexpr float stairs = 700;   // from where he comes

void DizerUzuzaOfferOrderWidget::Describe(Fields& f) { f(FIELDS(guest, trunk, plate, person, prettyTimer)); }

void DizerUzuzaOfferOrderWidget::OnEnable() {
    Listen<&DizerUzuzaOfferOrderWidget::ShowDizerUzuzaCyclicOfferWindow>(guest->OnClick);
    // Clamped at zero, because he is still there for a moment after the end date.
    prettyTimer->CountDown([this] { return std::max(TimeSpan(), offer.EndDate() - time.DateTimeNowUtc()); });
    Run(Watch());
}

/// He sits there already when the player comes up.
Task<> DizerUzuzaOfferOrderWidget::Watch() {
    bool isHere = offer.IsActive();
    guest->SetActive(isHere);
    // Place and plate are set anew, since an earlier Leave ends with him at the stairs and the
    // plate at zero.
    guest->node->position = {};
    plate->scale = {1, 1};
    if (isHere) person->node->Get<Animator>()->SetBool("SitDown", true);
    for (;; co_await RealSeconds(0.5)) {
        if (offer.IsActive() == isHere) continue;
        // Flipped before the animation is awaited. If the offer changes meanwhile, the next poll
        // after the animation sees the difference and plays the opposite one.
        isHere = !isHere;
        if (isHere) co_await Arrive();
        else co_await Leave();
    }
}

Task<> DizerUzuzaOfferOrderWidget::Arrive() {
    guest->SetActive(true);
    guest->node->position = {stairs, 0};
    plate->scale = {};
    co_await Tween::Move(guest->node, {}, 0.9f).Ease(Ease::OutCubic).Play().Ended();
    person->node->Get<Animator>()->SetBool("SitDown", true);
    // Not awaited: the plate pops up while Watch already polls again.
    Tween::Scale(plate, 1, 0.3f).Ease(Ease::OutBack).Play();
}

Task<> DizerUzuzaOfferOrderWidget::Leave() {
    Tween::Scale(plate, 0, 0.2f).Play();
    person->node->Get<Animator>()->SetBool("SitDown", false);
    // Time to stand up; the plate, gone after 0.2 s, shrinks within it.
    co_await RealSeconds(0.5);
    co_await Tween::Move(guest->node, {stairs, 0}, 0.8f).Ease(Ease::InCubic).Play().Ended();
    guest->SetActive(false);
}

void DizerUzuzaOfferOrderWidget::ShowDizerUzuzaCyclicOfferWindow() {
    // A click can still come after the end: up to 0.5 s until the poll, then about 1.3 s of
    // leaving.
    if (offer.IsActive()) windows.ShowWindow<DizerUzuzaCyclicOfferWindow>("offer_widget", std::string("offer_widget"));
}

namespace {

const Installer mergeOfferInstaller("DizerUzuzaCyclicOfferInstaller",
                                    [](Container& c) { c.Single<MergeCyclicOfferController>().As<OfferKind>(); });
}

}
