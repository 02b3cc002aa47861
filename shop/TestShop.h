#pragma once
#include "app/GameServices.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/ConfigEvents.h"
#include "engine/LogRecorder.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Scenes.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "messages/PlayerState.h"
#include "messages/PurchaseInfo.h"
#include "messages/PurchasesState.h"
#include "shop/OffersController.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/files/PlayerStateSaveLoader.h"
#include "state/wallet/WalletController.h"
#include "tests/AnalyticsRecorder.h"
#include "tests/LoadGameState.h"
#include <gtest/gtest.h>
#include <map>
#include <optional>
#include <sys/stat.h>

namespace velmora {

inline CashData Priced(std::string product, int dollars) {
    CashData price;
    price.CashId = std::move(product);
    price.PricingTemplate = 1;
    price.DollarPrice = dollars;
    return price;
}

/// All saves, as they are now: who writes them back after the game has ended has killed it at this moment.
using Disk = std::map<std::string, std::string>;

inline Disk ReadDisk() {
    Disk disk;
    for (const std::string& file : FilesIn(Folders::Persistent()))
        if (auto bytes = ReadWhole(Folders::Persistent() + "/" + file)) disk[file] = *bytes;
    return disk;
}
/// Differs as soon as one of them has been written.
inline std::string DiskMarks() {
    std::string marks;
    for (const std::string& file : FilesIn(Folders::Persistent())) {
        struct stat now {};
        ::stat((Folders::Persistent() + "/" + file).c_str(), &now);
        marks += Format("{0} {1} {2} {3}.{4}\n", file, now.st_ino, now.st_size, now.st_mtim.tv_sec, now.st_mtim.tv_nsec);
    }
    return marks;
}
inline void WriteDisk(const Disk& disk) {
    DeleteFolder(Folders::Persistent());
    for (const auto& [file, bytes] : disk) WriteWhole(Folders::Persistent() + "/" + file, bytes);
}

/// Two packs for money, and a rocket for crystals.
struct TestPacks : OfferKind {
    std::string_view KindName() const override { return "SmallBankOffer"; }
    void List(std::vector<Offer>& list) override {
        using enum OfferType;
        list.push_back(
            {.OfferId = "small", .OfferType = SmallBankOffer, .Price = Priced("pack_2", 2), .DefaultReward = {{ItemIds::Crystals, 20}}});
        list.push_back({.OfferId = "large",
                        .OfferType = SmallBankOffer,
                        .Price = Priced("pack_99", 99),
                        .DefaultReward = {{ItemIds::Crystals, 2000}},
                        .SetTierUpTo = 3});
        list.push_back({.OfferId = "rocket",
                        .OfferType = SmallBankOffer,
                        .Price = {{ItemIds::Crystals, 15}},
                        .DefaultReward = {{"RocketBooster", 1}}});
    }
};

/// In a test: the game has this data set instead of its own. Make it before the game.
template <class T> class GivenData : public Object {
public:
    explicit GivenData(T data) : data(std::move(data)) { Listen<EndDownloadRemoteConfigs, &GivenData::Take>(); }

private:
    void Take() {
        ApplicationConfig<T>& config = Inject();
        const_cast<T&>(config.DataSet()) = data;
    }
    T data;
};

/// In a test: the dates of an offer, each after the other. The first has just begun.
template <class ScheduleSet> class GivenDates : public Object {
public:
    GivenDates(std::string settingId, TimeSpan length, int count = 2) {
        for (int round = 0; round < count; ++round) {
            LiveopsConfigData& next = dates.schedules.emplace_back();
            next.id = "round" + std::to_string(round);
            next.settingId = settingId;
            next.startDateTimeUtcTicks = (Clock::UtcNow() - TimeSpan::FromHours(1) + TimeSpan(length.Ticks() * round)).Ticks();
            next.endDateTimeUtcTicks = (next.StartDateTimeUtc() + length).Ticks();
            next.enabled = true;
        }
        Listen<EndDownloadRemoteConfigs, &GivenDates::Take>();
    }

private:
    void Take() {
        ApplicationConfig<ScheduleSet>& own = Inject();
        const_cast<ScheduleSet&>(own.DataSet()) = dates;
        ApplicationConfig<AutoLiveopsDataSet>& yearly = Inject();
        for (AutoLiveopsFeatureConfig& feature : const_cast<AutoLiveopsDataSet&>(yearly.DataSet()).features)
            if (feature.featureId == dates.ConfigId()) feature.priority = 0;
    }
    ScheduleSet dates;
};

/// For a WindowSample: what the shipped data has under that id runs; without one the first.
template <class Kind> auto Running(std::string_view settingId = "") {
    return [settingId] {
        Kind& kind = Inject();
        for (const LiveopsConfigData& date : kind.Dates().schedules)
            if (settingId.empty() || date.settingId == settingId) return kind.DebugRun(std::string(date.id), TimeSpan::FromDays(2));
    };
}

/// In a test: a game without scenes that sells them, on the same saves as the one before it.
class TestShop : public GameServices {
public:
    TestShop() {
        Single<TestPacks>().As<OfferKind>();
        LoadGameState(*this);
        Run(0.1);
        ReachHotel();
    }
    ~TestShop() {
        Background::WaitForAll();
        EXPECT_EQ(log.errors, 0) << log.faults;
    }
    LogRecorder log;
    AnalyticsRecorder told{*this};
    /// Called whenever something may have reached the disk.
    std::function<void()> afterWrite = [] {};
    /// From now on, each state of the disk: whoever kills the game leaves one of them.
    void NoteDisk(std::vector<Disk>& steps) {
        afterWrite = [&steps, seen = std::string()]() mutable {
            if (std::string marks = DiskMarks(); std::exchange(seen, marks) == marks) return;
            if (Disk now = ReadDisk(); steps.empty() || steps.back() != now) steps.push_back(std::move(now));
        };
    }
    void Run(double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) {
            Background::WaitForAll();
            afterWrite();
            Loop::Frame(1 / 60.0);
            Get<GameState>().Update();
            afterWrite();
            Layout::Arrange(Get<Scenes>().Stage(), {0, 0, 1920, 1080});
        }
    }
    /// Only then a payment ends: its goods are in the save's copy.
    void ReachHotel() {
        Get<PlayerStateSaveLoader>().OnHotel();
        Clock::Advance(StateSaveSettings::TimeToProve);
    }
    Task<bool> Press(std::string_view offer) {
        Task<bool> buying = Get<PurchasesController>().InitiatePurchase(Get<OffersController>().GetOfferById(offer), {"test"});
        Run(1);
        return buying;
    }
    void Tap(const char* button) {
        EXPECT_TRUE(TapByName(Get<Scenes>().Stage(), button)) << button;
        Run(1);
    }
    PurchasesState& Purchases() { return Get<IStateProvider>().State().purchases.OrNew(); }
    int Crystals() { return Get<WalletController>().Commons.CurrentCrystals(); }
};

/// The next start of the game, on what the one before it has saved.
inline void StartAnew(std::optional<TestShop>& game) {
    if (game) game->Run(2);
    game.reset();
    game.emplace();
}

}
