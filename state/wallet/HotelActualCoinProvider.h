#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include "messages/WalletState.h"
#include "state/progress/LevelId.h"
#include "state/wallet/ItemIds.h"

namespace velmora {

class HotelLocationInfosFacade;
class IProgressControllerFacade;
class IProgressStrategy;
class IStateProvider;

/// The coins of one hotel branch. All hotels of a region share theirs; a hotel may have coins of its own instead.
/// A region may be one that stands for another. With currentHotel the coins are those of the hotel where the player is;
/// without, those of the newest region are the newest hotel's.
class HotelActualCoinStrategy {
public:
    explicit HotelActualCoinStrategy(std::string_view branch) : id(branch) {}
    std::string_view Id() const { return id; }

    int ActualCoins() const;           // of the newest region
    RegionCoin CurrentCoins() const;   // of the region where the player is
    RegionCoin GetRegionCoins(int region, bool currentHotel) const;
    /// Nothing when that region never had coins.
    std::optional<int> TryGetRegionAmount(int region, bool currentHotel) const;
    void ChangeCoinsAmount(int region, int amount, bool currentHotel);
    /// With these a region begins; one that has begun keeps what it has.
    void TryInitRegionCoins(LevelId level, int amount);

    int GetHotelCoins(const std::string& hotel) const;
    /// Does nothing for a hotel without coins of its own, unless forced.
    void ChangeHotelCoinsAmount(const std::string& hotel, int amount, bool force = false);
    void ResetHotelCoinsAmount(const std::string& hotel);
    bool HasHotelUniqueCoin(const std::string& hotel) const;

    /// The region that is meant: -1 is that of the next level, -2 the newest.
    int GetRegionIndex(int region) const;

private:
    using RegionMap = Map<std::int32_t, std::int32_t>;
    IProgressStrategy& Progress() const;
    state::wallet::Wallet& Wallet() const;
    RegionMap& Regions() const;
    std::string FindUniqueCoinHotel(int region, bool currentHotel) const;

    std::string id;
    IStateProvider& stateProvider = Inject();
    Lazy<IProgressControllerFacade> progress = Inject();
    Lazy<HotelLocationInfosFacade> locationInfos = Inject();
};

class HotelActualCoinProvider : public Object {
public:
    HotelActualCoinProvider();
    /// Null and an error in the log for a branch that does not exist.
    HotelActualCoinStrategy* operator[](std::string_view branch);
    HotelActualCoinStrategy& Core() { return strategies[0]; }
    std::vector<HotelActualCoinStrategy>& HotelActualCoinStrategies() { return strategies; }

private:
    std::vector<HotelActualCoinStrategy> strategies;
};

}
