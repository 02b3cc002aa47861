/*
 * Runs the branches of special hotels: when a branch opens, which of its hotels may be seen, and
 * how their tickets are bought. The three facades differ only in the branch id they pass to the
 * shared base. Each starts by waiting for its remote setting and the progress, and checks again in
 * the lobby, after a save conflict and when a ticket changes. What has been unlocked is kept in
 * saved, while purchases go through the wallet, which is paid a ticket named after the hotel.
 */
#include "hotels/special/ExternalBranchHotelFacade.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/Installer.h"
#include "core/events/AccountEvents.h"
#include "core/events/SceneEvents.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "hotels/special/RenovationHotelScenarioProvider.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/LocationsListDataSet.h"
#include "state/progress/HotelBranch.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressBranchAnalyticsUtility.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "state/wallet/WalletEventsHelper.h"
#include "ui/PayOrShowBank.h"
#include <algorithm>

namespace velmora {

BonusHotelFacade::BonusHotelFacade() : ExternalBranchHotelFacadeBase(HotelsId::BonusHotelId) {}
AlternativeHotelFacade::AlternativeHotelFacade() : ExternalBranchHotelFacadeBase(HotelsId::AlternativeHotelId) {}
RenovationHotelFacade::RenovationHotelFacade() : ExternalBranchHotelFacadeBase(HotelsId::RenovationHotelId) {}

// Registering under the base type as well is what lets Find, and others who ask for All of the
// base, reach each facade.
template <class Facade> static void Bind(Container& c) { c.Single<Facade>().template As<ExternalBranchHotelFacadeBase>(); }
static const Installer bonus("BonusHotelInstaller", &Bind<BonusHotelFacade>);
static const Installer alternative("AlternativeHotelInstaller", &Bind<AlternativeHotelFacade>);
static const Installer renovation("RenovationHotelInstaller", [](Container& c) {
    Bind<RenovationHotelFacade>(c);
    c.Single<RenovationHotelScenarioProvider>();
});

// The id must belong to a known branch, as the result is dereferenced unchecked. The save, the
// keys and the remote switch are built from branch, so it has to stay declared before them.
ExternalBranchHotelFacadeBase::ExternalBranchHotelFacadeBase(std::string_view id) : branch(*FindHotelBranch(id)) {
    Listen<&ExternalBranchHotelFacadeBase::TellKeysChanged>(keys.OnInventoryItemChanged);
    Listen<MainMenuController_ActiveChanged, &ExternalBranchHotelFacadeBase::OnLobby>();
    Listen<ResolveConflict, &ExternalBranchHotelFacadeBase::OnResolveConflict>();
    Initialize();
}

ExternalBranchHotelFacadeBase* ExternalBranchHotelFacadeBase::Find(std::string_view branch) {
    All<ExternalBranchHotelFacadeBase> all = Inject();
    for (ExternalBranchHotelFacadeBase& facade : all)
        if (facade.BranchId() == branch) return &facade;
    return nullptr;
}

// The listeners are already in place while this waits. A paused feature is only logged here;
// TryActivateState turns it away, as its switch is not On.
Task<> ExternalBranchHotelFacadeBase::Initialize() {
    if (co_await remote.Ask() == SwitchState::Paused) Log::Info("{0}. Feature is paused", branch.remoteKey);
    co_await Until([this] { return progress.IsReady(); });
    TryActivateState(false);
}

// The remote setting and the dependencies are asked each time, because isActive keeps its value
// when either of them changes.
bool ExternalBranchHotelFacadeBase::IsEventActive() const { return isActive && IsRemoteDataEnabled() && dependencies.AreReady(); }

void ExternalBranchHotelFacadeBase::TryActivateState(bool forceCheck) {
    if (!IsRemoteDataEnabled() || !progress.IsReady()) return;
    if (std::exchange(isActive, TryCheckUnlock(forceCheck)) != isActive) StateRefreshed();
}

// An unlock that is saved is not taken back when conditions fail later. A branch already unlocked
// returns early unless forced, so that ordinary visits to the lobby do not report it to the
// progress again.
bool ExternalBranchHotelFacadeBase::TryCheckUnlock(bool forceCheck) {
    const bool wasUnlocked = saved.IsUnlock();
    if (!IsAnyConditionsMet() || (wasUnlocked && !forceCheck)) return wasUnlocked;
    if (!wasUnlocked) saved.SetUnlockState(true);
    progress.StrategyStateChanged(branch.id, true);
    return true;
}

/// Whoever owns a hotel, or could, has the branch, whatever its conditions say.
void ExternalBranchHotelFacadeBase::CheckAvailableHotelForFeatureActivation() {
    if (saved.IsUnlock()) return;
    if (HasAnyTicket() || CanAffordAnyHotel()) saved.SetUnlockState(true);
    // Forced, because the flag may have been saved just above, and an unforced check would then
    // return before telling the progress.
    TryActivateState(true);
}

void ExternalBranchHotelFacadeBase::ExternalTryCheckUnlock() { TryActivateState(true); }

/// The player goes on with another save, in which his hotel may not be his.
void ExternalBranchHotelFacadeBase::OnResolveConflict() {
    TryActivateState(true);
    const LocationInfoRef hotel = progress.CurrentProgress().CurrentLocation();
    const bool isHere = progress.CurrentProgress().Id() == branch.id;
    // He is sent back to the core game if the branch is not active, if he has no current hotel, or
    // if the new save holds no ticket for it.
    if (isHere && !(isActive && hotel && HasTicket(hotel->Name))) progress.SwitchProgressStrategy(HotelsId::CoreHotelId);
    if (!isActive) progress.StrategyStateChanged(branch.id, false);
}

LocationInfoRef ExternalBranchHotelFacadeBase::FindHotel(std::string_view hotel) const {
    return (*hotels)[branch.id]->GetLocationInfo(hotel);
}

// A hotel that the branch does not list is refused, while a listed one without an entry in
// conditionContainers is open to everyone.
bool ExternalBranchHotelFacadeBase::IsHotelConditionsMet(const std::string& hotel) {
    const auto& list = branch.hotels();
    if (!std::ranges::count(list.locationsMainDataList, hotel, &LocationMainInfo::LocationName)) return false;
    const auto* found = FindBy(list.conditionContainers, hotel, &HotelUnlockCondition::hotelId);
    return !found || conditions.AreAllConditionsMet(found->unlockConditions);
}

// One hotel unlocked earlier is enough, even if no condition holds any more.
bool ExternalBranchHotelFacadeBase::IsAnyConditionsMet() {
    return saved.IsAnyHotelUnlock() || std::ranges::any_of(branch.hotels().locationsMainDataList, [this](const LocationMainInfo& hotel) {
               return IsHotelConditionsMet(hotel.LocationName);
           });
}

bool ExternalBranchHotelFacadeBase::IsHotelAvailableForDisplay(const std::string& hotel) {
    if (saved.IsHotelUnlock(hotel)) return true;
    if (!IsHotelConditionsMet(hotel)) return false;
    // Saved before the listeners are called: one that asks about the same hotel again gets the
    // early true above and sets off no second call.
    saved.UnlockHotel(hotel);
    AvailableForDisplayHotelChanged();
    return true;
}

void ExternalBranchHotelFacadeBase::SetHasTicket(const std::string& hotel, bool active) {
    if (!IsTicketId(hotel)) return;
    const bool before = HasTicket(hotel);
    saved.SetHasTicket(hotel, active);
    // Compares what the save says before and after, so setting the same value twice tells nobody.
    // The progress data is prepared before the listeners hear of the change.
    if (HasTicket(hotel) == before) return;
    progress[branch.id]->InitLocationProgressData(hotel);
    HasTicketChanged(active, hotel);
    CheckAvailableHotelForFeatureActivation();
}

int ExternalBranchHotelFacadeBase::GetHotelPrice(std::string_view hotel) const {
    const LocationInfoRef info = FindHotel(hotel);
    return info ? info->LocationGeneralInfo.UnlockPrice : 0;
}

int ExternalBranchHotelFacadeBase::GetHotelCrystalPrice(std::string_view hotel) const {
    const LocationInfoRef info = FindHotel(hotel);
    return info ? info->LocationGeneralInfo.UnlockPriceCrystal : 0;
}

bool ExternalBranchHotelFacadeBase::CanAffordHotel(std::string_view hotel) const {
    // The id is tested first because GetHotelPrice gives 0 for an unknown hotel, which any number
    // of keys would cover.
    return IsTicketId(hotel) && GetKeyAmount() >= GetHotelPrice(hotel);
}

bool ExternalBranchHotelFacadeBase::CanAffordAnyHotel() const {
    return std::ranges::any_of((*hotels)[branch.id]->GetAllInfos(), [this](const auto& hotel) { return CanAffordHotel(hotel.key); });
}

/// The second of two quick presses finds it sold. What has no price is not for sale.
bool ExternalBranchHotelFacadeBase::IsForSale(const std::string& hotel) const {
    return IsRemoteDataEnabled() && IsTicketId(hotel) && !HasTicket(hotel);
}

bool ExternalBranchHotelFacadeBase::TryAddTicket(const std::string& hotel, const CashData& price) {
    if (!IsForSale(hotel) || price.IsEmpty() || !wallet.CanAfford(price)) return false;
    // The ticket follows only a successful debit. The price is the caller's and is not compared
    // with GetHotelPrice, which leaves room for offers.
    if (!wallet.Debit(price, GetAnalyticMessageForAddHotelTicket(hotel))) return false;
    AddTicket(hotel);
    return true;
}

bool ExternalBranchHotelFacadeBase::TryUnlockHotelForCrystals(const std::string& hotel) {
    const int crystals = GetHotelCrystalPrice(hotel);
    // Checked before anything is charged, so neither an owned hotel nor one without a crystal
    // price gets as far as the bank.
    if (!IsForSale(hotel) || crystals <= 0) return false;
    CashData price{{ItemIds::Crystals, crystals}};
    price.CashId = Format("{0}_{1}", branch.id, hotel);
    if (!PayOrShowBank(price, {"uniq_hotel_for_cryst"}, "unlock_external_hotel_for_crystals")) return false;
    AddTicket(hotel);
    return true;
}

// The ticket is an ordinary wallet item with the hotel's name as its id. This method does not
// write saved itself; SetHasTicket does that.
void ExternalBranchHotelFacadeBase::AddTicket(const std::string& hotel) {
    CashData ticket{{hotel, 1}};
    ticket.CashId = hotel;
    wallet.Payroll(ticket, {});
}

WalletFlowMessage ExternalBranchHotelFacadeBase::GetAnalyticMessageForAddHotelTicket(const std::string& hotel) const {
    if (branch.ticketSource.empty()) return {};
    // Not tested for null: TryAddTicket comes here only after IsForSale has found the hotel in
    // this branch.
    const LocationInfoRef info = FindHotel(hotel);
    const int region = ComposeRegionParameter(info->Main.RegionIndex, branch.id);
    return {std::string(branch.ticketSource), Format("{0}-{1}", region, info->Main.LocationIndex)};
}

void ExternalBranchHotelFacadeBase::TellKeysChanged(const ItemCountDiff& change) {
    statistics.SendCurrencyFlowAnalyticsEvent(branch.keysCurrency, change.diff, change.newCount, change.flowMessage);
    OnKeysChanged(change);
}

// isActive is not touched here; it is worked out again at the next TryActivateState, for instance
// in the lobby.
void ExternalBranchHotelFacadeBase::Reset() {
    saved.ClearSave();
    shown.Data().wasFirstHotelShown = false;
    shown.Set(&BonusHotelPersistentData::bonusHotelCountShown, 0);
}

}
