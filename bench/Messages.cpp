// A player's state of 200 KB, through our classes and through protobuf's own.
#include "bench/PlayerState.pb.h"
#include "messages/BuffName.h"
#include "messages/BuffState.h"
#include "messages/LevelIdData.h"
#include "messages/LocationState.h"
#include "messages/OffTimerData.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "messages/RegionState.h"
#include "messages/TimeData.h"
#include "messages/UpgradeState.h"
#include "messages/WalletState.h"
#include <benchmark/benchmark.h>
#include <google/protobuf/util/json_util.h>

using namespace velmora;

// Every third timer has a delta of 0, so the data holds both kinds. For i = 4 the delta is 240000
// and the start 1700000003908.
static void Start(Shared<OffTimerData>& timer, int i) {
    // OrNew makes the timer; the next line can use -> only because of that.
    timer.OrNew().delta = i % 3 ? 60000 * i : 0;
    timer->startTime.OrNew().epochTimestamp = 1700000000000 + i * 977;
}

// Fills one hotel with four buffs and 24 upgrades. The name, the id and the timers follow from
// region and location, so the data is the same in each run.
static void Fill(LocationState& hotel, int region, int location) {
    hotel.name = "hotel_" + std::to_string(region) + "_" + std::to_string(location);
    hotel.levelId.OrNew().region = region;
    hotel.levelId->location = location;
    hotel.levelId->level = 40;
    hotel.balanceId = "Default";
    hotel.hasVisitedHotelLobby = true;
    hotel.usedSuperHardLevels = {7, 14, 22, 31};
    Start(hotel.incomeTimer, location);
    for (int i = 10; i < 14; ++i) {
        // Key and name come from the same number, 10 to 13.
        BuffState& buff = hotel.buffs.OrNew(i);
        buff.name = BuffName(i);
        Start(buff.timer, i);
    }
    for (int i = 0; i < 24; ++i) {
        UpgradeState& upgrade = hotel.upgrades.OrNew("upgrade_reception_" + std::to_string(i));
        upgrade.name = "upgrade_reception_" + std::to_string(i);
        upgrade.tier = upgrade.shownTier = i % 4;
        Start(upgrade.timer, i);
    }
}

// Built on the first call and then shared, so that the bytes, the JSON and protobuf's copy all
// come from one state.
static const PlayerState& State() {
    static const PlayerState state = [] {
        PlayerState state;
        state.stateVersion = 71;
        state.lastAppVersion = "1.42.0";
        Wallet& wallet = state.wallet.OrNew();
        // Amounts go round from 1 to 9: i = 10 gives collectible_card_70 an amount of 2.
        for (int i = 0; i < 400; ++i) wallet.inventory["collectible_card_" + std::to_string(i * 7)] = i % 9 + 1;
        for (int i = 0; i < 30; ++i) wallet.coins[i] = i * 531;
        // 22 regions of 5 hotels make 110 hotels and 2640 upgrades.
        for (int region = 0; region < 22; ++region)
            for (int location = 0; location < 5; ++location)
                Fill(state.progress.OrNew().regionsMap.OrNew(region).locations.Add(), region, location);
        return state;
    }();
    return state;
}

static const std::string& Saved() {
    static const std::string saved = State().ToBinary();
    return saved;
}

// Protobuf's object is read from the bytes our own classes wrote, so both sides hold the same
// state. That rests on ToBinary keeping to protobuf's wire format and to the field numbers of the
// bench's schema.
static const ::bench::PlayerState& Theirs() {
    static const ::bench::PlayerState state = [] {
        ::bench::PlayerState state;
        state.ParseFromString(Saved());
        return state;
    }();
    return state;
}

// Registers `work` under a name whose first half tells whose classes run. The KB shown are those
// of the binary form, for the JSON measurements as well.
template <class Work> static void Measure(const char* name, Work work) {
    benchmark::RegisterBenchmark(name, [work](benchmark::State& run) {
        for (auto _ : run) work();
        run.counters["KB"] = double(Saved().size()) / 1024;
    })->Unit(benchmark::kMicrosecond);
}

// The variable exists for its initialiser, which registers the measurements while static objects
// are set up, before the benchmarks are run.
static const bool registered = [] {
    // A new object in each pass, so the merge meets an empty one and its making and release are
    // timed too.
    Measure("Message/Read", [] { PlayerState().MergeFrom(Saved()); });
    Measure("Protobuf/Read", [] { ::bench::PlayerState().ParseFromString(Saved()); });
    Measure("Message/Write", [] { benchmark::DoNotOptimize(State().ToBinary()); });
    Measure("Protobuf/Write", [] { benchmark::DoNotOptimize(Theirs().SerializeAsString()); });
    Measure("Message/Copy", [] { PlayerState copy = State(); });
    Measure("Protobuf/Copy", [] { ::bench::PlayerState copy = Theirs(); });
    Measure("Message/WriteJson", [] { benchmark::DoNotOptimize(State().ToJson()); });
    Measure("Protobuf/WriteJson", [] {
        std::string text;
        google::protobuf::util::MessageToJsonString(Theirs(), &text);
    });
    Measure("Message/ReadJson", [] {
        // Kept from the first pass on, so later passes time the reading alone.
        static const std::string text = State().ToJson();
        PlayerState().MergeFromJson(text);
    });
    Measure("Protobuf/ReadJson", [] {
        // Our own JSON again, so that both readers get the same text.
        static const std::string text = State().ToJson();
        ::bench::PlayerState state;
        google::protobuf::util::JsonStringToMessage(text, &state);
    });
    return true;
}();
