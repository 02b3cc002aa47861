/*
 * Groups one event's settings for its tournament, personal rewards, reward mania and lives in a
 * single config record, and gives its schedule a type of its own beside it.
 */
#pragma once
#include "meta/lives/LivesModel.h"
#include "state/configs/ConfigDataSet.h"
#include "state/configs/ScheduleDataSet.h"
#include "tournaments/local/LocalLeaderBoardConfig.h"
#include "tournaments/local/PersonalRewards.h"

namespace velmora {

struct DodozTreasuresDataSet : ConfigDataSet {
    LocalTournamentModelConfig localTournamentModelConfig;
    OrderedPersonalRewardsConfig personalRewardsConfig;
    PersonalRewardManiaConfig rewardManiaConfig;
    LivesModelConfig livesConfig;

    void Describe(Fields& f);
};

struct DodozTreasuresScheduleSet : ScheduleDataSet {};

}
