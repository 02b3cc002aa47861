#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "messages/WalletState.h"
#include "state/progress/LevelId.h"
#include "state/wallet/ItemIds.h"
#include "state/wallet/WalletTarget.h"

namespace velmora {

class HotelLocationInfosFacade;
class IStateProvider;
class ProgressControllerFacade;
class ProgressStrategy;

/// Why a hotel's coins change when it begins anew. That is told like any change, but nobody has spent them.
inline constexpr std::string_view CoinsLapsed = "coins_lapsed";

/// Which coins are meant: those that the hotels of a region share, or those that one hotel keeps for itself.
struct HotelCoin {
    std::string branch;
    int region = 0;
    std::string hotel;   // with coins of its own; empty: the region's
    bool operator==(const HotelCoin&) const = default;
};

/// The coins of one hotel branch. All hotels of a region share theirs; a hotel may have coins of its own instead.
/// A region may be one that stands for another. With currentHotel the coins are those of the hotel where the player is;
/// without, those of the newest region are the newest hotel's.
class HotelActualCoinStrategy {
public:
    explicit HotelActualCoinStrategy(std::string_view branch) : id(branch) {}
    std::string_view Id() const { return id; }

    HotelCoin GetCoin(int region, bool currentHotel) const;
    int ActualCoins() const;           // of the newest region
    RegionCoin CurrentCoins() const;   // of the region where the player is
    RegionCoin GetRegionCoins(int region, bool currentHotel) const;
    /// Nothing when these coins never began.
    std::optional<int> GetAmount(const HotelCoin& coin) const;
    void ChangeAmount(const HotelCoin& coin, int difference);
    /// With these a region begins; one that has begun keeps what it has.
    void TryInitRegionCoins(LevelId level, int amount);
    void ForgetRegion(int region) { Regions().Remove(region); }

    int GetHotelCoins(const std::string& hotel) const;
    /// Does nothing for a hotel without coins of its own, unless forced.
    void ChangeHotelCoinsAmount(const std::string& hotel, int amount, bool force = false);
    bool HasHotelUniqueCoin(const std::string& hotel) const;

    /// The region that is meant: -1 is that of the next level, -2 the newest.
    int GetRegionIndex(int region) const;

private:
    using RegionMap = Map<std::int32_t, std::int32_t>;
    ProgressStrategy& Progress() const;
    state::wallet::Wallet& Wallet() const;
    RegionMap& Regions() const;
    std::string FindUniqueCoinHotel(int region, bool currentHotel) const;

    std::string id;
    IStateProvider& stateProvider = Inject();
    Lazy<ProgressControllerFacade> progress = Inject();
    Lazy<HotelLocationInfosFacade> locationInfos = Inject();
};

class HotelActualCoinProvider : public Object {
public:
    HotelActualCoinProvider();
    /// Null and an error in the log for a branch that does not exist.
    HotelActualCoinStrategy* operator[](std::string_view branch);
    HotelActualCoinStrategy& Core() { return strategies[0]; }
    static bool IsCoin(std::string_view itemId);
    /// The coins that an item is: "Coin-2" is one of the target's branch, "Branch[Bonus]_Coin-2" names its own. Wallet, plates and pictures
    /// all ask here. Nothing for an item that is no coin, or one of a branch or hotel that does not exist.
    std::optional<HotelCoin> FindCoin(std::string_view itemId, const WalletTarget& target = {});

private:
    std::vector<HotelActualCoinStrategy> strategies;
    Lazy<HotelLocationInfosFacade> hotels = Inject();
};

}
