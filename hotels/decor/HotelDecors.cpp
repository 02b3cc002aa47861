/*
 * Keeps which decors the player owns, sells them, multiplies level rewards with them and pays them
 * back when the remote setting stops them. The catalogue comes from the config, and what he owns,
 * has seen fly and got back lies in the saved state. Each decor has a purse that presents it to
 * the wallet as an item: Buy exchanges money for that item, the purse writes it through SetHas,
 * and TellChange informs the views. Start must have the remote answer before anything is on sale.
 */
#include "hotels/decor/HotelDecors.h"
#include "content/bundles/BundlesController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/ProgressEvents.h"
#include "core/events/SceneEvents.h"
#include "core/events/StateEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "messages/HotelDecorsData.h"
#include "messages/PlayerState.h"
#include "meta/levels/ObjectiveSkinController.h"
#include "meta/rewards/OwedRewards.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/LocationInfo.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/OneItemWallet.h"
#include "state/wallet/WalletController.h"
#include "ui/items/ItemVisualData.h"
#include <algorithm>

namespace velmora {

static constexpr const char* decorPictures = "hotel_decors";
// From what a level counts to what a decor multiplies. Fuel has no row, so it is multiplied only
// by callers that pass the bonus type itself.
static constexpr std::pair<ObjectiveType, DecorBonusType> multiplied[] = {{ObjectiveType::Smile, DecorBonusType::Smiles},
                                                                          {ObjectiveType::Likes, DecorBonusType::Likes},
                                                                          {ObjectiveType::MatchKey, DecorBonusType::MatchByKeyColor},
                                                                          {ObjectiveType::TopGradeFeedbacks, DecorBonusType::Feedback}};

static const SettingsEntry<HotelDecorsDataSet> decorsEntry("HotelDecorsSettings");

// The catalogue

void DecorBonusModel::Describe(Fields& f) { f(FIELDS(DecorBonusType, Multiply)); }
void DecorModel::Describe(Fields& f) { f(FIELDS(Id, DecorType, HotelId, BonusModel, PriceId)); }
void HotelDecorsDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(decors, prices));
}

const DecorModel* HotelDecorsDataSet::Find(std::string_view id) const { return FindBy(decors, id, &DecorModel::Id); }
const DecorModel* HotelDecorsDataSet::GetHotelDecor(std::string_view hotel) const { return FindBy(decors, hotel, &DecorModel::HotelId); }
// Several decors may share one price entry. Without an entry a decor can't be bought, and nothing
// is owed for it.
const CashData* HotelDecorsDataSet::GetDecorPrice(const DecorModel& decor) const {
    return FindBy(prices, decor.PriceId, &CashData::CashId);
}

std::string DecorPicture(const DecorModel& decor) { return Format("pictures/decor/{0}", decor.DecorType); }

std::string DecorName(const DecorModel& decor) {
    Texts& texts = Inject();
    return texts.Get(Format("HotelDecorBonus/Decor/Name/{0}", decor.DecorType));
}

std::string DecorBonusText(const DecorBonusModel& bonus) {
    Texts& texts = Inject();
    return Format("x{0} {1}", bonus.Multiply, texts.Get(Format("HotelDecorBonus/Bonus/Name/{0}", bonus.DecorBonusType)));
}

/// One decor as an item: the player has it or not.
class HotelDecors::Purse : public OneItemWallet {
public:
    Purse(HotelDecors& decors, const DecorModel& decor) : OneItemWallet(decor.Id), decors(decors), decor(decor) {}
    // Read from the saved list each time, as 0 or 1, so the purse has no count that could drift
    // from it.
    int Count() const override { return decors.Has(decor); }
    void Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) override {
        // A decor can't be owned twice: a second one, or an amount of 3, still leaves exactly one.
        // The return also keeps the analytics event to real gains.
        if (Count() || reward.GetItemAmount(itemId) < 1) return;
        Add(1, message);
        decors.analytics.SendEvent("currency_flow", {{"type", Format("decor_bonus_{0}", decor.BonusModel.DecorBonusType)},
                                                     {"source", message.source},
                                                     {"sub_source", message.subSource}});
    }

private:
    // Going through SetHas makes a gift, a purchase and a debug switch all reach the views in the
    // same way.
    void Save(int count) override { decors.SetHas(decor, count > 0); }
    HotelDecors& decors;
    // Points into the catalogue, whose list must therefore stay unchanged as long as the purses
    // live.
    const DecorModel& decor;
};

/// How they look among rewards and prices. Other items are asked for before the catalogue has come.
struct DecorVisualDataProvider : IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int, std::string_view) override {
        const DecorModel* decor = configs.AllConfigsReady() ? config->DataSet().Find(itemId) : nullptr;
        // Ids that aren't decors get an empty answer, as do all of them until the configs are
        // ready.
        if (!decor) return {};
        return ItemVisualData{.SpriteBig = DecorPicture(*decor),
                              .SpriteSmall = DecorPicture(*decor),
                              .ItemType = ItemIds::ItemType::Decor,
                              .TooltipText = texts.Get(Format("HotelDecorBonus/Decor/Tooltip/{0}", decor->DecorType),
                                                       {{"0", DecorBonusText(decor->BonusModel)}}),
                              .CounterText = DecorName(*decor)};
    }
    IConfigProvider& configs = Inject();
    Lazy<ApplicationConfig<HotelDecorsDataSet>> config = Inject();
    Texts& texts = Inject();
};

static const Installer hotelDecorsInstaller("HotelDecorsInstaller", [](Container& c) {
    c.Single<HotelDecors>().As<IStateControllerInterface>();
    c.Single<DecorVisualDataProvider>().As<IItemVisualDataProvider>();
});

static const OwedRewards decorCompensation("HotelDecorCompensation", []() -> std::optional<OwedReward> {
    HotelDecors& decors = Inject();
    // The window shows this sum, while Compensate works it out again when it pays and so decides
    // itself what is still owed.
    const CashData paid = decors.Compensation();
    if (paid.IsEmpty()) return {};
    return OwedReward{BonusesWindowModel{.Items = paid,
                                         .Title = "HotelDecorBonus/Bonus/BonusWindow/TitleCompensation",
                                         .Body = "HotelDecorBonus/Bonus/BonusWindow/TextCompensation",
                                         .Button = "HotelDecorBonus/Bonus/BonusWindow/ButtonCompensation"},
                      [&decors] { decors.Compensate(); }};
});

static const HotelDecorsDataSet& DecorsData() {
    ApplicationConfig<HotelDecorsDataSet>& config = Inject();
    return config.DataSet();
}

HotelDecors::HotelDecors() : data(DecorsData()) {
    // The purses are made once, from the catalogue as it is now. It has to be filled by then,
    // since a decor added later would have none.
    for (const DecorModel& decor : data.decors) purses.push_back(Make<Purse>(*this, decor));
    // Both a new hotel and a newly loaded state can change every answer that depends on the
    // current hotel.
    Listen<LoadingHotelComplete, &HotelDecors::OnHotel>();
    Listen<State_Loaded, &HotelDecors::OnHotel>();
}

Task<> HotelDecors::Start() {
    co_await remote.Ask();
    // Told twice: here because the setting is known and decors may be on sale, and below because
    // their pictures can now be drawn.
    OnChanged();
    // Players for whom decors are off don't download the pictures. Paused ones do, as theirs still
    // fly.
    if (!IsEnabled()) co_return;
    co_await bundles.StubbornLoadBundleAsync(decorPictures);
    OnChanged();
}

bool HotelDecors::HasPictures() const { return bundles.IsBundlesAlreadyDownloaded(decorPictures); }

// Makes an empty record when the player has none, so even a question such as Has may create it.
state::hotel_decors::HotelDecorsData& HotelDecors::Saved() const { return state.State().hotelDecorsData.OrNew(); }

// Each change of the saved lists has to end here, or the views go on showing the old state.
void HotelDecors::TellChange() {
    StateChangedEvent::Fire();
    OnChanged();
}

std::string HotelDecors::CurrentHotel() const {
    const LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
    return hotel ? hotel->Name : "";
}

// What he has

bool HotelDecors::Has(const DecorModel& decor) const { return Contains(Saved().PurchasedDecors, decor.Id); }

void HotelDecors::SetHas(const DecorModel& decor, bool has) {
    auto& owned = Saved().PurchasedDecors;
    // Without this a repeated gift would put the id in the list twice, and views would be
    // refreshed for nothing.
    if (Has(decor) == has) return;
    if (has) owned.push_back(decor.Id);
    else std::erase(owned, decor.Id);
    TellChange();
}

void HotelDecors::ResetAll() {
    // Replaces the whole record, so first flights and paid compensations are forgotten too: a
    // decor bought again flies in again.
    Saved() = {};
    TellChange();
}

// Includes the paused state, unlike BonusOf. That is why a paused decor still flies but multiplies
// nothing.
const DecorModel* HotelDecors::Here() const { return IsEnabled() ? data.GetHotelDecor(CurrentHotel()) : nullptr; }

const DecorModel* HotelDecors::FlyingHere() const {
    const DecorModel* here = Here();
    return here && Has(*here) ? here : nullptr;
}

bool HotelDecors::Buy(const DecorModel& decor, const std::string& source) {
    const CashData* price = PriceOf(decor);
    CashData bought{{decor.Id, 1}};
    bought.CashId = decor.Id;
    // The exchange stands last, so no money moves unless decors are on sale, this one has a price
    // and the player lacks it. The hotel goes along as the sub-source that the purse reports to
    // analytics.
    return IsActive() && price && !Has(decor) && wallet.Exchange(*price, bought, {source, CurrentHotel()});
}

// What it brings

const DecorModel* HotelDecors::BonusOf(const std::string& hotel) const {
    const DecorModel* decor = IsActive() ? data.GetHotelDecor(hotel) : nullptr;
    return decor && Has(*decor) ? decor : nullptr;
}

const DecorModel* HotelDecors::BonusHere() const { return BonusOf(CurrentHotel()); }

int HotelDecors::Multiply(DecorBonusType type, int amount) const {
    const DecorModel* decor = BonusHere();
    // With a likes decor of x2 in this hotel, 30 likes become 60, and 30 smiles stay 30.
    return decor && decor->BonusModel.DecorBonusType == type ? amount * decor->BonusModel.Multiply : amount;
}

/// Smiles that are drawn as letters belong to another contest, and stay as they are.
int HotelDecors::Multiply(ObjectiveType reward, int amount) const {
    const auto row = std::ranges::find(multiplied, reward, &std::pair<ObjectiveType, DecorBonusType>::first);
    if (row == std::end(multiplied)) return amount;
    // The skin matters for smiles alone. Other rewards are multiplied whatever the levels look
    // like.
    if (reward == ObjectiveType::Smile && skins->CurrentSkin() == ObjectivesConfigType::TopGrade) return amount;
    return Multiply(row->second, amount);
}

// Its first flight

bool HotelDecors::IsPlayFirstAnimForDecor(const DecorModel& decor) const { return Contains(Saved().PlayFirstAnimDecors, decor.Id); }

void HotelDecors::SetPlayFirstAnimForDecor(const DecorModel& decor) {
    // Keeps the id in the list once and avoids a needless refresh of all listeners.
    if (IsPlayFirstAnimForDecor(decor)) return;
    Saved().PlayFirstAnimDecors.push_back(decor.Id);
    TellChange();
}

// What is given back

/// Only when a setting has come that says so: without one they sleep, and nothing is owed.
std::vector<const DecorModel*> HotelDecors::ToCompensate() const {
    std::vector<const DecorModel*> owed;
    if (remote.State() != SwitchState::Paused && remote.State() != SwitchState::Off) return owed;
    // Owned, with a known price and not yet paid back. The decor itself stays his, so it works
    // again if the setting returns to on, and a later pause doesn't pay a second time.
    for (const DecorModel& decor : data.decors)
        if (Has(decor) && PriceOf(decor) && !Contains(Saved().CompensationForDecors, decor.Id)) owed.push_back(&decor);
    return owed;
}

CashData HotelDecors::Compensation() const {
    CashData sum;
    // The price can't be null here, as ToCompensate leaves out decors without one. Two decors at
    // 100 and 150 crystals give 250.
    for (const DecorModel* decor : ToCompensate()) sum.Add(*PriceOf(*decor));
    return sum;
}

void HotelDecors::Compensate() {
    const CashData sum = Compensation();
    // Pays before it notes anything, so when the wallet refuses, all of it is still owed and can
    // be tried again.
    if (sum.IsEmpty() || !wallet.Payroll(sum, {"HotelDecorCompensation", "HotelDecorCompensation"})) return;
    // The list is made once, before the loop begins, so noting one decor doesn't drop the others
    // from it.
    for (const DecorModel* decor : ToCompensate()) Saved().CompensationForDecors.push_back(decor->Id);
    TellChange();
}

}
