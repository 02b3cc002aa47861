/*
 * Lists the fields by which a hotel's quest settings are read and written, and throws when their
 * milestones are missing or out of order.
 */
#include "events/hotelquests/HotelQuestMainData.h"
#include <stdexcept>

namespace velmora {

void HotelQuestMainData::Describe(Fields& f) {
    f(FIELDS(launchCondition, duration, secondChanceCost, mainQuestCount, sideQuestCount, sideResetTimer, milestones, questData,
             questDifficultyItems, winPlayerCohortsConfig, hotelQuestThemeRequirements, cohortActiveDaysCount, skinId,
             secondChanceDuration));
}

void HotelQuestMainData::Check() const {
    if (milestones.empty()) throw std::runtime_error("hotel quests need milestones");
    int index = 0, score = 0;
    for (const HotelQuestMilestoneData& milestone : milestones) {
        // Index and score must both grow strictly from 0: indices 1, 2, 4 pass, while a repeated
        // score or a first score of 0 throws.
        if (milestone.index <= index || milestone.score <= score) throw std::runtime_error("milestones rise from 1 on, with their scores");
        index = milestone.index, score = milestone.score;
    }
}

}
