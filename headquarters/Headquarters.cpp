/*
 * Keeps the player's house: which floors are open, how each thing looks, what is sold and what
 * waits for the player. Open lets the house in once save, remote switch, level and bundle are
 * there; after that a tick each second launches productions and calls Refresh. Refresh compares a
 * fresh Standing with the last one told and calls the listeners on a difference. Changes by the
 * player write into the save and end in Changed, which stores the save before it tells anybody.
 */
#include "headquarters/Headquarters.h"
#include "content/bundles/BundlesController.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/StateEvents.h"
#include "core/events/WindowEvents.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "headquarters/HeadquartersItems.h"
#include "messages/HeadquartersData.h"
#include "messages/HeadquartersDecorData.h"
#include "messages/HeadquartersItemUnlockData.h"
#include "messages/HeadquartersLocationData.h"
#include "messages/PlayerState.h"
#include "state/GameState.h"
#include "state/PlayerStateUtils.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "ui/items/UICashDataProvider.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/windows/WindowController.h"
#include <algorithm>

namespace velmora {

class HeadquartersShopWindow;

static const Installer headquartersInstaller("HeadquartersInstaller", [](Container& c) { c.Single<Headquarters>().As<ILiveFeature>(); });

/// What may change by itself: the time goes on, and the player gets further in his hotels.
struct Headquarters::Standing {
    // The comparison takes in each field, so whatever is added here makes Refresh tell of it. The
    // views point at ids inside the config and stay valid only as long as that does.
    bool isPreview = false, isActive = false, isInside = false;
    int coins = 0;
    std::vector<std::string_view> ready, unlocked;
    bool operator==(const Standing&) const = default;
};

// The house keeps this reference as data for its whole life, and LotOf compares addresses inside
// it, so the config must stay where it is.
static const HeadquartersConfig& GetHouse() {
    ApplicationConfig<HeadquartersConfigDataSet>& config = Inject();
    return config.DataSet().config;
}

// The items are made before state, wallet and the other injected members are set, as those are
// declared later. Their maker may keep the reference to the house, but must not use it yet.
Headquarters::Headquarters() : data(GetHouse()), items(MakeHeadquartersItems(*this)), told(std::make_unique<Standing>()) {
    Ticker& ticker = Inject();
    Listen<&Headquarters::OnOneSecondTick>(ticker.OnOneSecondTickUnscaled);
    Listen<&Headquarters::OnSceneLoaded>(scenes.OnLoaded);
    Listen<State_Loaded, &Headquarters::OnStateLoaded>();
    Listen<&Headquarters::OnWindowShown>();
    Open();
}

// Stands here because deleting told needs the full Standing, which the header only declares.
Headquarters::~Headquarters() = default;

HeadquartersData& Headquarters::Saved() const { return state.State().headquartersData.OrNew(); }

// The door

/// A setting that did not come leaves all as it is.
Task<> Headquarters::Open() {
    // The steps build on each other: the answer of the switch is acted on only when progress is
    // ready, and the bundle is loaded only for a player who has reached the preview level.
    co_await time.WaitPersistedDataLoaded();
    const SwitchState wanted = co_await remote.Ask();
    co_await Until([this] { return progress.IsReady(); });
    if (wanted == SwitchState::Off) ForgetProductions();
    if (wanted != SwitchState::On) co_return;
    co_await Until([this] { return IsReached(data.previewLevel); });
    co_await bundles->StubbornLoadBundleAsync("headquarters");
    // Must come before Refresh: without it neither IsActive nor IsPreviewActive can be true.
    // Refresh then tells at once instead of at the next tick.
    isContentHere = true;
    Refresh();
}

bool Headquarters::IsReached(LevelId level) const { return progress.IsReady() && progress.IsLevelReached(level, "Core"); }

/// Who has been inside may always come back, also on a new device.
bool Headquarters::IsActive() const {
    // Asked only of a player who has not been inside. With daysSinceInstall at 3, one who
    // installed 2 days and 23 hours ago still waits.
    const auto hasWaited = [this] {
        return PlayerStateUtils::ElapsedSinceInstall(state.State(), time.DateTimeNowUtc()) >= TimeSpan::FromDays(data.daysSinceInstall);
    };
    return isContentHere && IsReached(data.unlockLevel) && (IsScenarioCompleted(VisitedKey) || hasWaited());
}

// Excludes the active house, so the two are never true together. A player at the unlock level
// whose days have not passed still gets the preview.
bool Headquarters::IsPreviewActive() const { return isContentHere && IsReached(data.previewLevel) && !IsActive(); }
bool Headquarters::IsInside() const {
    const Ref<Node> scene = scenes.Find(GameSceneName);
    return scene && scene->IsActive();
}
Task<> Headquarters::Leave() { return hotels->LoadCurrentHotel(); }

// Repeated visits cost nothing, since SetScenarioCompleted returns when the flag is already set.
void Headquarters::OnSceneLoaded(const std::string& scene) {
    if (scene == GameSceneName) SetScenarioCompleted(VisitedKey);
}

// What happens by itself

Headquarters::Standing Headquarters::LookAround() const {
    // The order follows the fields of Standing. For a house that is not active the lists stay
    // empty, and its lots are not looked at.
    Standing now{IsPreviewActive(), IsActive(), IsInside(), wallet.GetItemCount(ItemIds::HeadquartersCoin)};
    if (!now.isActive) return now;
    for (const DecorData& decor : data.decors)
        if (GeneratorState(decor) == DecorGeneratorStateType::Complete) now.ready.push_back(decor.id);
    for (const HQShopItem* lot : OnOffer())
        if (!IsPurchased(*lot) && IsUnlocked(*lot)) now.unlocked.push_back(lot->ShopItemId);
    return now;
}

void Headquarters::OnOneSecondTick() {
    if (!progress.IsReady() || !game->ControllersPostLoaded()) return;
    // Each thing is offered to Launch every second, whatever it is doing, so Launch has to tell
    // whether there is something to start.
    if (IsActive())
        for (const DecorData& decor : data.decors) Launch(decor);
    // Runs for a closed house too; this is how the passing of the days or a new level opens it.
    Refresh();
}

bool Headquarters::Refresh() {
    // Prestige catches up first, so listeners called below find it up to date.
    prestige.Follow();
    Standing now = LookAround();
    if (now == *told) return false;
    // The new standing is stored before anybody is told. A listener that leads back here finds no
    // difference, and the calls don't go round in circles.
    const Standing before = std::exchange(*told, std::move(now));
    const bool isFirst = !before.isActive;   // then what he has seen still counts
    // The mark is worked out anew only when coins or unlocked lots change, and may go out as well
    // as on. A production getting ready does not bring back a mark that opening the shop has
    // cleared.
    if (!isFirst && (before.coins != told->coins || before.unlocked != told->unlocked)) SetShopNotification(HasAffordableGenerator());
    if (before.isActive != told->isActive || before.isPreview != told->isPreview) OnActiveChanged();
    OnChanged();
    return true;
}

Task<> Headquarters::Changed() {
    StateChangedEvent::Fire();
    // Gathers the changes of a frame: three calls fire three events, but the second and third
    // return here, and one save and one telling follow.
    if (std::exchange(isTelling, true)) co_return;
    co_await NextFrame();   // all that belongs to it has happened
    // Lowered before the save, so a change that happens while it is being written starts a round
    // of its own.
    isTelling = false;
    co_await game->ForceSavePlayerState();
    // Refresh tells by itself when the standing differs. A new look or flag may leave the standing
    // as it was, and then OnChanged is called here; either way it is told once.
    if (!Refresh()) OnChanged();
}

void Headquarters::OnStateLoaded() {
    // What prestige knew belongs to the former state and must go before it follows the new one.
    // With told emptied as well, the next Refresh counts as a first one and keeps the saved shop
    // mark.
    prestige.Forget();
    prestige.Follow();
    *told = {};
    OnChanged();
}

// The building

bool Headquarters::IsOpen(std::string_view id) const {
    const HeadquartersLocationData& open = Saved().locationData.OrNew();
    // An id is open by the config's defaults or by the save. A room is also open when its whole
    // floor is, but an open room does not open its floor. An unknown id is closed.
    const auto isOpen = [&](const std::string& each) {
        return std::ranges::count(data.defaultAvailableItemsData.availableItemIds, each) || open.availableFloors.Contains(each) ||
               open.availableRooms.Contains(each);
    };
    const FloorData* floor = data.FindFloor(id);
    return floor && (isOpen(std::string(id)) || isOpen(floor->id));
}

const FloorData* Headquarters::LastAvailableFloor() const {
    const FloorData* last = nullptr;
    for (const FloorData& floor : data.floors) {
        // Stops at the first closed floor: with the first, second and fourth open, the answer is
        // the second. This relies on the order of floors in the config.
        if (!IsOpen(floor.id)) break;
        last = &floor;
    }
    return last;
}

bool Headquarters::IsReachable(const DecorData& decor) const {
    const RoomData* room = data.FindRoomOf(decor.id);
    return room && IsOpen(room->id);
}

/// One that is not known here comes from a newer game: the thing is ahead of all its looks.
const DecorStateData& Headquarters::Now(const DecorData& decor) const {
    // No entry, or an empty one, means the first look, so each thing needs at least one in the
    // config. An unknown look gives the last, and SetLook then refuses each known one, so the
    // newer game's entry is not overwritten.
    const std::string* saved = Saved().decorData.OrNew().states.Find(decor.id);
    if (!saved || saved->empty()) return decor.states.front();
    const auto* known = FindBy(decor.states, *saved, &DecorStateData::id);
    return known ? *known : decor.states.back();
}

/// The catalogue only where it has something for that thing.
const DecorOpenWindowStateData* Headquarters::Opens(const DecorData& decor) const {
    const DecorOpenWindowStateData* opens = data.FindWindow(Now(decor).id);
    if (!opens || !IsReachable(decor) || !conditions.AreAllConditionsMet(opens->conditions)) return nullptr;
    // Other windows need no lot. The catalogue does, and a thing at its last look can still have
    // one, as OnOffer keeps the lot of that look.
    if (opens->windowType != windowType<HeadquartersShopWindow>) return opens;
    const HQShopItem* lot = LotOf(decor);
    return lot && IsUnlocked(*lot) ? opens : nullptr;
}

// The ending is tried first, then looks, then floors and rooms: "Lamp_Unlock" unlocks "Lamp". An
// unknown id, or a place already open, changes nothing, so the same item may come twice.
void Headquarters::Take(std::string_view itemId) {
    constexpr std::string_view unlock = "_Unlock";
    if (itemId.ends_with(unlock)) return SetItemUnlocked(std::string(itemId.substr(0, itemId.size() - unlock.size())));
    if (const DecorStateData* look = data.FindState(itemId)) return SetLook(*data.FindDecor(itemId), *look);
    const FloorData* floor = data.FindFloor(itemId);
    if (!floor || IsOpen(itemId)) return;
    HeadquartersLocationData& open = Saved().locationData.OrNew();
    // FindFloor also answers for a room, with the floor it is on. When the ids differ, a room was
    // meant, and that one alone is opened.
    if (floor->id != itemId) open.availableRooms.Add(std::string(itemId));
    else {
        open.availableFloors.Add(floor->id);
        for (const RoomData& room : floor->rooms)
            if (!open.availableRooms.Contains(room.id)) open.availableRooms.Add(room.id);
        prestige.ReceiveAllAvailableRewards();   // the next floor has presents of its own
    }
    Changed();
}

/// What was ready is paid before its thing changes. What it was about to make goes on.
void Headquarters::SetLook(const DecorData& decor, const DecorStateData& look) {
    // Looks only go forward, though they may skip some. The same look given twice ends here,
    // without a second collecting or saving.
    if (look.index <= Now(decor).index) return;
    // Must run before the new look is written, because the reward is found through the look the
    // thing has now.
    Collect(decor);
    HeadquartersDecorData& saved = Saved().decorData.OrNew();
    saved.states[decor.id] = look.id;
    // A generator that becomes a better generator keeps its launch time. Any other look makes
    // nothing, so its old time is dropped.
    if (look.stateType != DecorStateType::Generator) saved.generatorLaunchTimes.Remove(decor.id);
    Launch(decor);
    Changed();
}

// What is sold

const DecorStateData& Headquarters::SoldLook(const HQShopItem& lot) const {
    // The first reward item that is a look decides. Each lot in the config needs one, as OnOffer
    // asks this of all of them and the exception would end the whole list.
    for (const auto& [id, amount] : lot.Reward.Items())
        if (const DecorStateData* look = data.FindState(id)) return *look;
    throw std::runtime_error(lot.ShopItemId + " sells no look");
}

bool Headquarters::IsPurchased(const HQShopItem& lot) const {
    const DecorStateData& look = SoldLook(lot);
    // Earlier looks count as purchased too, also those that were skipped.
    return Now(*data.FindDecor(look.id)).index >= look.index;
}

bool Headquarters::IsUnlocked(const HQShopItem& lot) const {
    return IsReachable(*data.FindDecor(SoldLook(lot).id)) && conditions.AreAllConditionsMet(lot.UnlockConditions);
}

std::vector<const HQShopItem*> Headquarters::OnOffer() const {
    std::vector<const HQShopItem*> lots;
    for (const HQShopItem& lot : data.shopData.shopItems) {
        const DecorStateData& look = SoldLook(lot);
        const DecorData& decor = *data.FindDecor(look.id);
        const int now = Now(decor).index;
        const bool isLast = now == decor.states.back().index;
        // With looks 0 to 3, a thing at 1 offers the lot of look 2, and one at 3 offers the lot of
        // look 3, which is already owned. A thing whose present look has the type None offers
        // nothing.
        if (Now(decor).stateType != DecorStateType::None && look.index == (isLast ? now : now + 1)) lots.push_back(&lot);
    }
    // Stable, so that both the lots to buy and the owned ones keep the order of the config.
    std::ranges::stable_partition(lots, [this](const HQShopItem* lot) { return !IsPurchased(*lot); });
    return lots;
}

const HQShopItem* Headquarters::LotOf(const DecorData& decor) const {
    const std::vector<const HQShopItem*> lots = OnOffer();
    // Compares addresses: decor must be the object in data, not a copy of it.
    const auto lot = std::ranges::find_if(lots, [&](const HQShopItem* each) { return data.FindDecor(SoldLook(*each).id) == &decor; });
    return lot == lots.end() ? nullptr : *lot;
}

std::optional<CashData> Headquarters::ExchangedPrice(const HQShopItem& lot) const {
    const int asked = lot.Price.GetItemAmount(ItemIds::HeadquartersCoin), own = wallet.GetItemCount(ItemIds::HeadquartersCoin);
    // Nothing to exchange when the coins suffice. The rate must be at least 1, as it is divided by
    // below.
    if (asked <= own || data.coinsExchangeRate < 1) return {};
    CashData price = lot.Price;
    price.SetItemAmount(ItemIds::HeadquartersCoin, own);
    CashData rest = price;
    // Crystals are left out of this check, so a player short of them still gets a price; paying it
    // fails later.
    rest.SetItemAmount(ItemIds::Crystals, 0);
    if (!wallet.CanAfford(rest)) return {};
    // Rounded up. If 250 coins are asked, 100 are owned and a crystal stands for 20, then 150 are
    // missing and (150 + 19) / 20 gives 8 crystals, besides the 100 coins.
    price.Add(ItemIds::Crystals, (asked - own + data.coinsExchangeRate - 1) / data.coinsExchangeRate);
    return price;
}

bool Headquarters::TryPurchaseDecor(const HQShopItem& lot, bool mayExchange) {
    const DecorStateData& look = SoldLook(lot);
    // Just the next look can be bought: an owned one, or one two steps ahead, is refused before
    // anything is paid.
    if (look.index != Now(*data.FindDecor(look.id)).index + 1 || !IsUnlocked(lot)) return false;
    // The balances are read before Exchange alters them, as listeners want them from before the
    // purchase.
    ShopPurchaseArgs purchase{look.id, lot.Price, wallet.GetItemCount(ItemIds::HeadquartersCoin), wallet.Commons.CurrentCrystals()};
    if (mayExchange && !wallet.CanAfford(lot.Price)) purchase.Price = ExchangedPrice(lot).value_or(lot.Price);
    if (!wallet.Exchange(purchase.Price, lot.Reward, {"headquarters_shop", "decor_page"})) return false;
    PurchaseCompleted(purchase);
    return true;
}

// What waits for the player

bool Headquarters::IsActiveFloorNotification() const {
    return prestige.Score() >= prestige.MaxProgress() && prestige.HasAvailableRewards();
}
bool Headquarters::IsActiveGeneratorNotification() const {
    return std::ranges::any_of(data.decors,
                               [this](const DecorData& decor) { return GeneratorState(decor) == DecorGeneratorStateType::Complete; });
}

// Counts the full price in the wallet; a lot that would need crystals in place of coins does not
// light the mark.
bool Headquarters::HasAffordableGenerator() const {
    return std::ranges::any_of(OnOffer(), [this](const HQShopItem* lot) {
        return SoldLook(*lot).stateType == DecorStateType::Generator && !IsPurchased(*lot) && IsUnlocked(*lot) &&
               wallet.CanAfford(lot->Price);
    });
}

void Headquarters::SetShopNotification(bool isActive) {
    if (seen.Data().isActiveShopNotification != isActive) seen.Set(&HeadquartersPersistentData::isActiveShopNotification, isActive);
}

void Headquarters::OnWindowShown(const Window_Show& shown) {
    if (!shown.Window->Is<HeadquartersShopWindow>() || !IsActiveShopNotification()) return;
    // The mark is no part of Standing and does not pass through Changed, so listeners have to be
    // told here.
    SetShopNotification(false);
    OnChanged();
}

// What he has seen, and what he may use

bool Headquarters::IsScenarioCompleted(const std::string& id) const {
    const bool* isCompleted = Saved().flags.Find(id);
    return isCompleted && *isCompleted;
}

void Headquarters::SetScenarioCompleted(const std::string& id, bool isCompleted) {
    // A missing flag equals false, so clearing one that was never set writes nothing.
    if (IsScenarioCompleted(id) == isCompleted) return;
    Saved().flags[id] = isCompleted;
    Changed();
}

bool Headquarters::IsItemUnlocked(const std::string& id) const {
    const bool* isUnlocked = Saved().itemUnlockData.OrNew().unlockableItems.Find(id);
    return isUnlocked && *isUnlocked;
}

void Headquarters::SetItemUnlocked(const std::string& id) {
    if (IsItemUnlocked(id)) return;
    Saved().itemUnlockData.OrNew().unlockableItems[id] = true;
    Changed();
}

// As a furnished place

/// What is ready hangs over its thing, and so does what it opens.
std::vector<PlacedThing> Headquarters::Things() const {
    std::vector<PlacedThing> things;
    for (const DecorData& decor : data.decors) {
        PlacedThing& thing = things.emplace_back(decor.id, Now(decor).id);
        // Set first, so that a ready reward below can replace the icon. Of several reward items
        // the last one is shown.
        if (const DecorOpenWindowStateData* opens = Opens(decor)) thing.icon = opens->icon, thing.isQuiet = true;
        if (GeneratorState(decor) != DecorGeneratorStateType::Complete) continue;
        for (const ItemVisualData& item : visuals->GetItemsVisualData(CurrentReward(decor), "Core"))
            thing.icon = item.SpriteSmall, thing.iconText = item.CounterText;
    }
    return things;
}

std::string Headquarters::Picture(const std::string&, const std::string& look) const { return "pictures/house/" + look; }

std::pair<AudioEvent, int> Headquarters::SoundOf(const std::string& look) const {
    const RoomData* room = data.FindRoomOf(data.FindDecor(look)->id);
    // A thing on the floor with index 3 gives 2, and one without a room gives 0. The look must be
    // known, as its thing is used unchecked.
    return {AudioEvent::HousePleased, room ? data.FindFloor(room->id)->index - 1 : 0};
}

bool Headquarters::Buy(const std::string&, const std::string& look) {
    const auto& lots = data.shopData.shopItems;
    // Searches all lots, not just those on offer, since TryPurchaseDecor refuses what is not next.
    // Crystals don't stand in for coins here.
    const auto lot = std::ranges::find_if(lots, [&](const HQShopItem& each) { return SoldLook(each).id == look; });
    return lot != lots.end() && TryPurchaseDecor(*lot);
}

}
