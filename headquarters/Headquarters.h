#pragma once
#include "core/ILiveFeature.h"
#include "core/files/PersistentDataProvider.h"
#include "core/settings/RemoteSwitch.h"
#include "engine/object/Owned.h"
#include "engine/time/DateTime.h"
#include "headquarters/HeadquartersConfigDataSet.h"
#include "headquarters/PrestigeProgress.h"
#include "ui/place/FurnishedPlace.h"

namespace velmora {

class BundleSceneManager;
class BundlesController;
class ConditionProvider;
class GameState;
class IExternalWalletController;
class IStateProvider;
class ProgressControllerFacade;
class Scenes;
class TimeController;
class UICashDataProvider;
struct Window_Show;
namespace state::headquarters {
struct HeadquartersData;
}
using state::headquarters::HeadquartersData;

/// How far a thing is with what it makes.
ENUM(DecorGeneratorStateType, None, WaitLaunch, InProgress, Complete);

struct ShopPurchaseArgs {
    std::string ItemId;   // the look
    CashData Price;       // as it was paid
    int HqCoinBefore = 0, CrystalBefore = 0;
};

struct HeadquartersPersistentData : PersistentDataBase {
    static constexpr auto File = PersistentDataFileName::Headquarters;
    static constexpr int LocalVersion = 0;
    bool isActiveShopNotification = false;
    void Describe(Fields& f) { f(FIELDS(isActiveShopNotification)); }
};

/// A house of the player's own. Its floors open with compliments; its things get one better look after another, and some make something.
///
/// It is its data and the save, and keeps nothing beside them. What changes is on the disk before OnChanged tells of it:
///
///     if (!house.TryPurchaseDecor(lot)) co_return;
///     co_await awards.GivingOutAward({.CashData = lot.Reward});
class Headquarters : public Object, public FurnishedPlace, public ILiveFeature {
public:
    Headquarters();
    ~Headquarters() override;
    const HeadquartersConfig& data;

    // The door. OnActiveChanged tells when one of the first two answers does
    bool IsPreviewActive() const;   // it can be seen, with what is still missing
    bool IsActive() const;          // one may go in
    bool IsInside() const;
    static constexpr const char* GameSceneName = "Headquarters_GameScene";
    Task<> Leave();   // to the hotel where the player was

    // The building
    bool IsOpen(std::string_view floorOrRoom) const;
    const FloorData* LastAvailableFloor() const;      // up to this one all are open; none: not even the first
    bool IsReachable(const DecorData& decor) const;   // its room is open
    /// The look that a thing has.
    const DecorStateData& Now(const DecorData& decor) const;
    /// What a tap on it opens now; null: nothing.
    const DecorOpenWindowStateData* Opens(const DecorData& decor) const;

    // What is sold: the next look of each thing
    std::vector<const HQShopItem*> OnOffer() const;   // those that are owned come last
    const HQShopItem* LotOf(const DecorData& decor) const;   // null: nothing of it is sold now
    const DecorStateData& SoldLook(const HQShopItem& lot) const;
    bool IsPurchased(const HQShopItem& lot) const;
    bool IsUnlocked(const HQShopItem& lot) const;
    /// What it costs who lacks house coins: crystals in their place. Nothing when anything else is missing.
    std::optional<CashData> ExchangedPrice(const HQShopItem& lot) const;
    /// False, and nothing has happened: it is not for sale, or can't be paid.
    bool TryPurchaseDecor(const HQShopItem& lot, bool mayExchange = false);
    CallbackList<ShopPurchaseArgs> PurchaseCompleted;

    // What things make
    DecorGeneratorStateType GeneratorState(const DecorData& decor) const;   // None: nothing
    TimeSpan InProgressTimeSpan(const DecorData& decor) const;              // until it is ready
    CashData CurrentReward(const DecorData& decor) const;
    /// Pays what is ready, and begins anew. Empty when it isn't.
    CashData Collect(const DecorData& decor);
    void ForceComplete(const DecorData& decor);   // for who learns how to collect
    CallbackList<const DecorData*> OnLaunched;
    CallbackList<const DecorData*, CashData> OnCollected;

    /// The presents on the way to the next floor.
    PrestigeProgress prestige{*this};

    // What waits for the player
    bool IsActiveFloorNotification() const;                                                  // the next floor can be opened
    bool IsActiveGeneratorNotification() const;                                              // something is ready
    bool IsActiveShopNotification() const { return seen.Data().isActiveShopNotification; }   // he can buy something that makes things

    // What he has seen, and what he may use
    bool IsScenarioCompleted(const std::string& id) const;
    void SetScenarioCompleted(const std::string& id, bool isCompleted = true);
    bool IsItemUnlocked(const std::string& id) const;
    void SetItemUnlocked(const std::string& id);
    static constexpr const char* VisitedKey = "PlayerVisitedHeadquarter";   // he has been inside
    static constexpr const char* UnlockShopButtonKey = "HeadquartersShopButton";

    // As a furnished place
    std::vector<PlacedThing> Things() const override;
    std::string Picture(const std::string& thing, const std::string& look) const override;
    std::pair<AudioEvent, int> SoundOf(const std::string& look) const override;   // higher with each floor
    bool Buy(const std::string& thing, const std::string& look) override;

    std::string_view FeatureName() const override { return "Headquarters"; }
    bool IsFeatureActive() const override { return IsActive(); }

    // For its own classes
    HeadquartersData& Saved() const;
    /// An item that acts instead of being kept: a floor, a room, a look, something unlocked. Nothing is ever set back.
    void Take(std::string_view itemId);
    Task<> Changed();

private:
    struct Standing;
    Task<> Open();
    bool IsReached(LevelId level) const;
    Standing LookAround() const;
    bool Refresh();   // tells when something has changed
    void OnStateLoaded();
    void OnOneSecondTick();
    void OnSceneLoaded(const std::string& scene);
    void OnWindowShown(const Window_Show& shown);
    bool HasAffordableGenerator() const;
    void SetShopNotification(bool isActive);
    void SetLook(const DecorData& decor, const DecorStateData& look);
    void Launch(const DecorData& decor);
    void ForgetProductions();

    RemoteSwitch remote{"HeadquartersRemoteData"};
    mutable PersistentDataProvider<HeadquartersPersistentData> seen;
    std::vector<Owned<IExternalWalletController>> items;
    std::unique_ptr<Standing> told;   // by OnChanged
    bool isContentHere = false, isTelling = false;
    IStateProvider& state = Inject();
    ProgressControllerFacade& progress = Inject();
    ConditionProvider& conditions = Inject();
    TimeController& time = Inject();
    WalletController& wallet = Inject();
    Scenes& scenes = Inject();
    Lazy<GameState> game = Inject();
    Lazy<BundlesController> bundles = Inject();
    Lazy<BundleSceneManager> hotels = Inject();
    Lazy<UICashDataProvider> visuals = Inject();
};

}
