#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/configs/ScheduleDataSet.h"
#include "state/wallet/CashData.h"

namespace velmora {

ENUM(FashionTaskDifficulty, NotSpecified, Easy = 10, Normal = 20, Hard = 30);

/// Something to do in one of the event's hotels.
struct FashionTask {
    std::string questId;       // its words and its picture, which several may share
    std::string configId;      // differs from that of all others, also of other events
    std::string triggerName;   // what is counted, as TriggerFactoriesConfig names it
    int triggerCountTarget = 0;
    bool locationLimited = false;   // counts only between these two
    LevelId locationMin, locationMax;
    CashData reward;
    FashionTaskDifficulty difficulty{};
    bool isTutorQuest = false;   // comes first, once for each player

    std::string Description() const { return "FashionFever/FashionFeverDaily/" + questId; }
    void Describe(Fields& f);
};

/// A hotel, how many likes fill its chest, and what is to be done there. The next one opens with the chest.
struct FashionFeverMilestoneConfig {
    int targetScore = 0;
    CashData reward;
    LevelId targetLocation;
    std::vector<FashionTask> quests;

    void Describe(Fields& f);
};

/// What the event's shop sells. A piece of clothing goes when the player has it.
struct FashionFeverShopItem {
    std::string id, tab;   // Costumes, ClothesParts, Other
    CashData reward, price;
    int limitCount = 0;   // a day; 0: as many as one likes

    void Describe(Fields& f);
};

struct FashionFeverEventConfig {
    std::string settingId;   // as the schedule names it
    std::vector<FashionFeverMilestoneConfig> milestones;
    std::vector<FashionFeverShopItem> shop;

    void Describe(Fields& f);
};

/// Of each hotel, one after another.
struct FashionTaskSlotConfig {
    FashionTaskDifficulty targetDifficulty{};
    CashData resetTimerPriceHard;   // to end its rest

    void Describe(Fields& f);
};

struct FashionFeverDailyQuestsMilestoneConfig {
    int targetCompletedQuestsCount = 0;
    CashData reward;

    void Describe(Fields& f);
};

struct FashionFeverDataSet : ConfigDataSet {
    std::vector<FashionFeverEventConfig> eventsOrdered;
    LevelId minLevel, maxLevel;   // of its hotels
    std::string shopUpdateTime;   // "10:00:00"

    std::vector<FashionTaskSlotConfig> questSlotConfigs;
    CashData changeQuestPriceHard;
    std::vector<FashionFeverDailyQuestsMilestoneConfig> dailyQuestsMilestonesOrdered;
    CashData questsMilestoneTutorReward;   // instead of the first of them, once

    // What multiplies the wechsels of a task: bought for crystals, for coins of the event's hotels, or on a day when all tasks pay more
    int wechselsBuffMultHard = 1, wechselsBuffMultSoft = 1, wechselsBuffFreeMult = 1;
    int wechselsBuffPriceSoft = 0;
    std::vector<std::int64_t> wechselsBuffFreeActivationSpansTicksOrdered;   // since the beginning of the event
    CashData wechselsBuffFreeContent;
    CashData wechselCompensationRate;   // for each one that is left at the end

    const FashionFeverEventConfig* FindSettings(std::string_view settingId) const;
    TimeSpan ShopUpdateTime() const;

    void MergeWithOverriding(const ConfigDataSet& other) override;   // the events alone
    void Describe(Fields& f);
    void Check() const;
};

struct FashionFeverScheduleSet : ScheduleDataSet {};

}
