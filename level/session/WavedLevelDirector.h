#pragma once
#include "level/session/LevelDirector.h"

namespace velmora {

/// Guests who come shortly after each other. The director's tree has a variable for each of these.
struct GuestsWaveData {
    float WaitTime = 0;   // before the next wave
    int GuestsCount = 0;
    float GuestsMinWaitTime = 0, GuestsMaxWaitTime = 0;   // between two guests
    std::string OrderDeck, DoubleOrdersDeck;
    int orders = 0, doubleOrders = 0, LuggageOrdersCount = 0;

    /// Special guests who come besides, and of whom the director knows nothing.
    int UniqueGuestsCount = 0, UniqueOrders = 0;
    float UniqueGuestInitialWait = 0;                                 // before the first of them
    float UniqueGuestsMinWaitTime = 0, UniqueGuestsMaxWaitTime = 0;   // between two
    std::string UniqueOrderDeck;

    void Describe(Fields& f);
    void Check() const;
};

/// Guests come in waves. The last one comes again and again, until the level is over.
class WavedLevelDirector : public LevelDirector {
public:
    void Describe(Fields& f) override;
    void Prepare() override;
    std::vector<int> GetRemainingOrderCounts() const override { return {}; }

    /// Both are told by the tree. Then the next wave gets ready, and the tree hears "wave-finished".
    void OnGuestsSpawned();
    void OnOrdersCreated();

private:
    void PrepareWave();
    void SendDataToLevelTree();
    void TryNextWave();

    std::vector<GuestsWaveData> wavesData;
    std::size_t currentWave = 0;
    bool guestsSpawned = false, ordersCreated = false;
};

}
