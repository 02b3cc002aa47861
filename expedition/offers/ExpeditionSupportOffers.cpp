/*
 * Sells bundles that cover what a thing on an expedition's island still asks for. A running quest
 * or the open upgrade window names the thing, its settings row and the player's group give the
 * offer id, and the button looks that id up again and again. When the player pays, the thing's
 * price joins the reward, and materials for an island where he isn't are kept in the save as owed.
 * They are handed over on arrival, or turned into crystals once the island has ended. The main and
 * temporary expeditions run the same code on separate settings and saved records.
 */
#include "expedition/offers/ExpeditionSupportOffers.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "expedition/CrystalPrices.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/Island.h"
#include "expedition/windows/ExpeditionUpgradeWindow.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "shop/Audience.h"
#include "shop/OffersController.h"
#include "shop/personal/OfferWindow.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/SettingsEntry.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

static const SettingsEntry<ExpeditionSupportOfferDataSet> supportOfferSettings("ExpeditionSupportOfferSettings");
static const SettingsEntry<TemporaryExpeditionSupportOfferDataSet> temporarySupportSettings("TemporaryExpeditionSupportOfferSettings");
template struct Components<ExpeditionSupportOfferWidget>;

// The button may lag this long behind what the island asks for.
static constexpr double lookEvery = 0.5;   // seconds

// A row for the exact step wins wherever it stands; step -1 fits any step and serves as fallback,
// the first such row counting. With rows -1 for "bridge" and 2 for "workbench", step 2 gives
// "workbench" and step 0 gives "bridge". No row gives an empty id.
std::string ExpeditionSupportOfferData::BlockerOf(std::uint64_t quest, int step) const {
    std::string any;
    for (const ExpeditionSupportOfferQuestData& row : questDataList) {
        if (row.questId != quest) continue;
        if (row.step == step) return row.blockerId;
        if (row.step == -1 && any.empty()) any = row.blockerId;
    }
    return any;
}

const ExpeditionSupportOfferData* ExpeditionSupportOfferDataSet::Find(std::string_view eventId) const {
    return FindBy(offersData, eventId, &ExpeditionSupportOfferData::eventId);
}

ExpeditionSupportOffers::ExpeditionSupportOffers(Expedition& expedition, const ExpeditionSupportOfferDataSet& data)
    : expedition(expedition), data(data) {
    // Until the answer is On, Data() gives nothing and no bundle is offered on the island.
    remote.Ask();
    Listen<&ExpeditionSupportOffers::OnStarted>(expedition.OnEventStarted);
    Scenes& scenes = Inject();
    // One arrival may be reported by more than one of these. That does no harm, because paying
    // strikes out what was owed.
    Listen<&ExpeditionSupportOffers::OnMoved>(expedition.OnIslandOpened);
    Listen<&ExpeditionSupportOffers::OnMoved>(scenes.OnLoaded);
    Listen<&ExpeditionSupportOffers::OnMoved>(scenes.OnUnloaded);
    Listen<&ExpeditionSupportOffers::SumOwed>(expedition.OnSumOwed);
    Listen<&ExpeditionSupportOffers::PayOwed>(expedition.OnPayOwed);
}

// A result also promises that the island exists, and ForQuests() relies on that when it uses the
// island without a check.
const ExpeditionSupportOfferData* ExpeditionSupportOffers::Data() const {
    if (remote.State() != SwitchState::On || !expedition.TheIsland()) return nullptr;
    const ExpeditionSupportOfferData* found = data.Find(expedition.EventId());
    return found && found->isActive ? found : nullptr;
}

/// The last of two rows for one thing.
const ExpeditionSupportOfferBlockerData* ExpeditionSupportOffers::Variant(std::string_view blocker) const {
    const ExpeditionSupportOfferData* event = Data();
    // Each thing's bundle is sold once per expedition; the list is emptied when the next one
    // starts.
    if (!event || blocker.empty() || Saved().purchasedOffers.Contains(std::string(blocker))) return nullptr;
    // The first filter that fits decides the player's group. If the thing has no variant for that
    // group, later groups are not tried.
    const auto group = std::ranges::find_if(data.groupFilters, [this](const auto& each) { return filters.Check(each.filter); });
    if (group == data.groupFilters.end()) return nullptr;
    const ExpeditionSupportOfferBlockerData* found = nullptr;
    for (const ExpeditionSupportOfferBlockerGroupData& each : event->blockerDataList) {
        if (each.blockerId != blocker) continue;
        // Overwrites what an earlier row gave, even with nothing when the later row lacks the
        // group.
        found = FindBy(each.blockersData, group->groupId, &ExpeditionSupportOfferBlockerData::groupId);
    }
    return found;
}

// Searches all events and not just the running one, as a payment may arrive when its island is
// over. Null means the offer is not one of ours, which is how each expedition passes over the
// other's purchases.
const ExpeditionSupportOfferBlockerData* ExpeditionSupportOffers::VariantOf(std::string_view offerId) const {
    for (const ExpeditionSupportOfferData& event : data.offersData)
        for (const ExpeditionSupportOfferBlockerGroupData& blocker : event.blockerDataList)
            for (const ExpeditionSupportOfferBlockerData& variant : blocker.blockersData)
                if (variant.offerId == offerId) return &variant;
    return nullptr;
}

/// The first that still asks for something.
const Thing* ExpeditionSupportOffers::Blocker(std::string_view id) const {
    const Ref<Island> island = expedition.TheIsland();
    if (!island) return nullptr;
    for (const Thing* thing : island->map.Named(std::string(id))) {
        const Deed deed = island->DeedFor(*thing);
        // Something that can be done for free needs no bundle.
        if ((deed == Deed::Upgrade || deed == Deed::Work) && !island->PriceOf(*thing).IsEmpty()) return thing;
    }
    return nullptr;
}

std::string ExpeditionSupportOffers::For(const Thing& thing) const {
    const ExpeditionSupportOfferBlockerData* variant = Variant(thing.key);
    // The variant alone isn't enough: some thing of that name must still ask for materials, or the
    // bundle would bring what nobody needs.
    return variant && Blocker(thing.key) ? variant->offerId : "";
}

std::string ExpeditionSupportOffers::ForQuests() const {
    const ExpeditionSupportOfferData* event = Data();
    if (!event) return "";
    for (const IslandStory::Running& running : expedition.TheIsland()->story.Quests()) {
        // The step is read from the first counter, so a quest without counters can't be matched to
        // a row.
        if (running.counters.empty()) continue;
        const Thing* thing = Blocker(event->BlockerOf(running.quest->Id, running.counters[0].now));
        // A quest whose thing is finished, or whose bundle was bought, doesn't end the search; the
        // next running quest is tried.
        if (const std::string offer = thing ? For(*thing) : ""; !offer.empty()) return offer;
    }
    return "";
}

// What is sold

void ExpeditionSupportOffers::List(std::vector<Offer>& offers) {
    // Lists every variant of every event, whatever is running or already bought. Whether one is
    // shown is decided by For() and ForQuests().
    for (const ExpeditionSupportOfferData& event : data.offersData)
        for (const ExpeditionSupportOfferBlockerGroupData& blocker : event.blockerDataList)
            for (const ExpeditionSupportOfferBlockerData& variant : blocker.blockersData)
                offers.push_back({.OfferId = variant.offerId,
                                  .OfferType = OfferType::ExpeditionSupportOffer,
                                  .Price = variant.price,
                                  .DefaultReward = variant.reward,
                                  .Discount = variant.discount,
                                  .Window = event.skinId,
                                  .Image = "pictures/island/" + variant.blockerId});
}

/// What the thing asks for comes in addition, and is kept with the payment.
void ExpeditionSupportOffers::ModifyReward(const Offer& offer, CashData& reward) {
    const ExpeditionSupportOfferBlockerData* variant = VariantOf(offer.OfferId);
    const Thing* thing = variant ? Blocker(variant->blockerId) : nullptr;
    // With no thing asking any more, the configured reward stays as it is.
    if (!thing) return;
    const CashData asked = expedition.TheIsland()->PriceOf(*thing);
    // The amount is set, not added: if the row gives 2 sticks and the thing asks for 5, the reward
    // holds 5. Items that the thing doesn't ask for keep their configured amount.
    for (const auto& [id, amount] : asked.Items()) reward.SetItemAmount(id, amount);
}

/// By the beginning of its id.
const ExpeditionEventData* ExpeditionSupportOffers::IslandOf(const Offer& offer) const {
    if (!VariantOf(offer.OfferId)) return nullptr;
    // "sandbank_counter_offer_group_all" belongs to "sandbank". The underscore keeps an event
    // called "sand" from claiming it.
    for (const ExpeditionSupportOfferData& event : data.offersData)
        if (offer.OfferId.starts_with(event.eventId + "_")) return expedition.FindEvent(event.eventId);
    return nullptr;
}

/// Materials wait until the player comes to the island for which he bought them. For one that he has left for good he gets their worth.
void ExpeditionSupportOffers::KeepBack(const Offer& offer, CashData& credited) {
    const ExpeditionEventData* island = IslandOf(offer);
    // Nothing is held back when the player stands on the right island. Both parts matter, since an
    // expedition can be running on this island while the other one is in play.
    if (!island || (expedition.Data() == island && &expeditions.InPlay() == &expedition)) return;
    CashData materials;
    // Energy and other goods that are of use everywhere don't belong to an island's stock, so they
    // stay in the credited sum.
    for (const auto& [id, amount] : offer.PressedReward.Items())
        if (ExpeditionStock::IsOf(*island, id)) materials.Add(id, amount);
    for (const auto& [id, amount] : materials.Items()) credited.SetItemAmount(id, 0);
    // Over means begun once and no longer the saved one. An island that has never begun is still
    // to come, so its materials wait.
    const bool isOver = expedition.Save().EventId != island->id && expedition.BegunAt(island->id) != DateTime::Min;
    if (isOver) return credited.Add(Worth(*island, materials));
    // Added up, so two purchases of 3 sticks before the next visit leave 6 owed.
    for (const auto& [id, amount] : materials.Items()) expedition.Save().owed[id] += amount;
}

void ExpeditionSupportOffers::OfferPurchased(const Offer& offer) {
    const ExpeditionSupportOfferBlockerData* variant = VariantOf(offer.OfferId);
    if (!variant) return;
    // A late payment for an earlier island must not mark a thing as bought in the present
    // expedition, where the same blocker id may occur again.
    if (offer.OfferId.starts_with(expedition.Save().EventId + "_") && !Saved().purchasedOffers.Contains(variant->blockerId))
        Saved().purchasedOffers.Add(variant->blockerId);
    StateChangedEvent::Fire();
    OnRunningChanged();
}

// The save may owe items for several islands; only those in this island's stock are taken, and the
// rest go on waiting.
CashData ExpeditionSupportOffers::OwedOn(const ExpeditionEventData* island) const {
    CashData owed;
    if (!island) return owed;
    for (const auto& [id, amount] : expedition.Save().owed)
        if (ExpeditionStock::IsOf(*island, id)) owed.Add(id, amount);
    return owed;
}

// What is struck out and what is paid may differ, as with sticks that become crystals. The loop
// walks a separate sum, so entries can be removed from the save meanwhile, and they are gone
// before the wallet pays, so nothing is paid twice.
void ExpeditionSupportOffers::Pay(const CashData& owed, const CashData& reward) {
    for (const auto& [id, amount] : owed.Items()) expedition.Save().owed.Remove(id);
    if (!owed.IsEmpty()) wallet.Payroll(reward, {"ExpeditionSupportOffer"});
}

/// The player has come to an island, or back to the hotel.
void ExpeditionSupportOffers::OnMoved() {
    // The other expedition has its own instance, which answers for its own island.
    if (&expeditions.InPlay() != &expedition) return;
    const CashData owed = OwedOn(expedition.Data());
    Pay(owed, owed);
}

/// What the island asks for them.
CashData ExpeditionSupportOffers::Worth(const ExpeditionEventData& island, const CashData& materials) {
    int crystals = 0;
    for (const auto& [id, amount] : materials.Items()) crystals += CrystalPrices(island.priceConvertData).Of(id, amount).value_or(0);
    // Materials without a price count as 0, but any materials at all bring at least 1 crystal.
    // Owing nothing brings nothing.
    return materials.IsEmpty() ? CashData() : CashData{{ItemIds::Crystals, std::max(1, crystals)}};
}

/// The island ends, and he has not been there since.
void ExpeditionSupportOffers::SumOwed(CashData* sum) {
    // Must reckon exactly as PayOwed() does, since this sum is what the player is told he will
    // get.
    if (const ExpeditionEventData* ending = Ending()) sum->Add(Worth(*ending, OwedOn(ending)));
}

void ExpeditionSupportOffers::PayOwed() {
    // Both sums are worked out before Pay() begins to remove entries.
    if (const ExpeditionEventData* ending = Ending()) Pay(OwedOn(ending), Worth(*ending, OwedOn(ending)));
}

const ExpeditionEventData* ExpeditionSupportOffers::Ending() const { return expedition.FindEvent(expedition.Save().EventId); }

// Only the list of bought things is emptied. Materials still owed stay in the save.
void ExpeditionSupportOffers::OnStarted() {
    Saved().purchasedOffers.clear();
    StateChangedEvent::Fire();
}

ExpeditionSupportOfferFacade::ExpeditionSupportOfferFacade(Expeditions& both, ApplicationConfig<ExpeditionSupportOfferDataSet>& config)
    : ExpeditionSupportOffers(both.main, config.DataSet()) {}
TemporaryExpeditionSupportOfferFacade::TemporaryExpeditionSupportOfferFacade(
    Expeditions& both, ApplicationConfig<TemporaryExpeditionSupportOfferDataSet>& config)
    : ExpeditionSupportOffers(both.temporary, config.DataSet()) {}

// Reading it creates missing records, so callers can use the reference without a check.
ExpeditionSupportOfferState& ExpeditionSupportOfferFacade::Saved() const {
    return state.State().offers.OrNew().expeditionSupportOfferState.OrNew();
}
ExpeditionSupportOfferState& TemporaryExpeditionSupportOfferFacade::Saved() const {
    return state.State().offers.OrNew().temporaryExpeditionSupportOfferState.OrNew();
}

static const Installer supportOfferInstaller("ExpeditionSupportOfferInstaller", [](Container& c) {
    c.Single<ExpeditionSupportOfferFacade>().As<OfferKind>();
    c.Single<TemporaryExpeditionSupportOfferFacade>().As<OfferKind>();
});

// Its button

void ExpeditionSupportOfferWidget::Describe(Fields& f) { f(FIELDS(sourceType, supportOfferButton)); }
void ExpeditionSupportOfferWidget::OnCreate() { Listen<&ExpeditionSupportOfferWidget::Open>(supportOfferButton->OnClick); }

Task<> ExpeditionSupportOfferWidget::Watch() {
    // The wait stands in the loop's step, so the first look happens at once and not after half a
    // second.
    for (;; co_await RealSeconds(lookEvery)) {
        const OfferPtr offer = offers.TryGetOffer(OfferId());
        supportOfferButton->SetActive(bool(offer));
        // On the island the button shows the picture of the thing that holds up the quest;
        // elsewhere it keeps its own.
        if (offer && sourceType == ExpeditionSupportOfferWidgetSourceType::Location) supportOfferButton->node->box.sprite = offer->Image;
    }
}

std::string ExpeditionSupportOfferWidget::OfferId() const {
    ExpeditionSupportOfferFacade& main = Inject();
    TemporaryExpeditionSupportOfferFacade& temporary = Inject();
    // The choice is made anew at each look, so one button serves whichever island the player is
    // on.
    const bool isTemporary = &expeditions.InPlay() == &expeditions.temporary;
    const ExpeditionSupportOffers& here = isTemporary ? static_cast<ExpeditionSupportOffers&>(temporary) : main;
    if (!here.IsActive() || expeditions.InPlay().IsTimeOver()) return "";   // who is still there may look around, not buy
    const Ref<WindowController> upgrade = windows.TryGetOpenedWindow<ExpeditionUpgradeWindow>();
    // While the upgrade window is open the island's button gives way, leaving only the one that
    // goes by the thing shown there.
    if (sourceType == ExpeditionSupportOfferWidgetSourceType::Location) return upgrade ? "" : here.ForQuests();
    const Thing* thing = upgrade ? static_cast<ExpeditionUpgradeWindow&>(*upgrade).ShownThing() : nullptr;
    return thing ? here.For(*thing) : "";
}

void ExpeditionSupportOfferWidget::Open() {
    // Asked again on the tap, because the offer may have gone since the last look; then nothing
    // opens.
    const OfferPtr offer = offers.TryGetOffer(OfferId());
    if (offer) windows.ShowWindow<OfferWindow>("expedition", offer, std::string(ToText(sourceType)));
}

}
