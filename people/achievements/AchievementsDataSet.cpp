/*
 * Names the fields of the achievements' settings, lays a variant over them and checks the result
 * of reading. An achievement is known by its Id in merging, in the check for doubles and in the
 * text keys that are made up where none is given.
 */
#include "people/achievements/AchievementsDataSet.h"
#include "engine/Format.h"
#include "state/configs/MergeUtils.h"
#include "state/configs/SettingsEntry.h"
#include <set>

namespace velmora {

static const SettingsEntry<AchievementsDataSet> settings("AchievementsSettings");

void AchievementStageData::Describe(Fields& f) {
    f(FIELDS(Trigger, Amount, LocationLimited, LocationMin, LocationMax, TimeLimitHours, Cash, CompleteButtonAction, DescrLocalizationKey));
}

void AchievementCounterInitData::Describe(Fields& f) {
    f(FIELDS(LocationFilter, LocationMin, LocationMax, EvaloFormula, ConstParametersData));
}

void AchievementMetaData::Describe(Fields& f) { f(FIELDS(Id, Icon, Shape, IsLooped, Stages, NameLocalizationKey, CounterInitData)); }

void AchievementMetaData::Check() {
    // AchievementItem takes a remainder by the number of stages, which must therefore not be 0.
    if (Stages.empty()) throw std::runtime_error("the achievement " + Id + " has no stage");
    if (NameLocalizationKey.empty()) NameLocalizationKey = Format("Achievements/{0}/Name", Id);
    // Stages without words of their own share one key, for the id "guests" this is
    // "Achievements/guests/Text"; the amount put into it tells them apart.
    for (AchievementStageData& stage : Stages)
        if (stage.DescrLocalizationKey.empty()) stage.DescrLocalizationKey = Format("Achievements/{0}/Text", Id);
}

void AchievementsDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(data, presentationMinLevel));
}

void AchievementsDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    auto* variant = MergeUtils::CheckConfigType<AchievementsDataSet>(other);
    if (!variant) return;
    MergeUtils::MergeWithOverriding(data, variant->data, &AchievementMetaData::Id);
    // A default LevelId in the variant means that it says nothing about the level, and the base
    // keeps its own.
    if (variant->presentationMinLevel != LevelId()) presentationMinLevel = variant->presentationMinLevel;
}

void AchievementsDataSet::Check() const {
    // GetAchievement returns the first match, so a second achievement with the same id could never
    // be found.
    std::set<std::string> ids;
    for (const AchievementMetaData& achievement : data)
        if (!ids.insert(achievement.Id).second) throw std::runtime_error("two achievements are called " + achievement.Id);
}

}
