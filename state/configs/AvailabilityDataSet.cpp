/*
 * Reads the tables that say which level opens a feature and which buffs and boosters a location
 * row allows, and answers questions about them. The column lists tie the fields of a row to enum
 * names, so reading and lookup use the same keys. Check refuses what the lookups could not handle:
 * they stop at the first row that matches, and they expect a level that can be read.
 */
#include "state/configs/AvailabilityDataSet.h"
#include "messages/BoosterName.h"
#include "messages/BuffName.h"
#include "state/configs/SettingsEntry.h"
#include "state/progress/LevelId.h"
#include <set>

namespace velmora {

static const SettingsEntry<AvailabilityDataSet> availability("AvailabilitySettings");

// A buff that is missing from this list is never read from a row, so IsAvailable falls back to
// true for it. Adding one here turns it off in each row that does not name it.
static constexpr BuffName buffColumns[] = {
    BuffName::Immortality,
    BuffName::AutoSuperStaff,
    BuffName::AutoSuperStation,
    BuffName::AutoDoubleIncome,
    BuffName::GrandprixTicketsIncrease,
    BuffName::AutoCorvel,
    BuffName::AutoOvertime,
    BuffName::RiruzoSpeedAdditiveMultiplier,
    BuffName::ZuvSpeedAdditiveMultiplier,
    BuffName::RiruzoFoodTimeSubtractiveMultiplier,
    BuffName::ZuvFoodTimeSubtractiveMultiplier,
    BuffName::ProductionTimeSubtraction,
    BuffName::DailyQuestAdditionalVexels,
    BuffName::MoveInOrderAdditionalTime,
    BuffName::OrderAdditionalTime,
    BuffName::RenewMoveInOrderUponExpire,
    BuffName::ZuvGreenOrderTimeGiver,
    BuffName::InstantDelivery,
};

// The same rule holds for boosters: one without a column stays available in each row.
static constexpr BoosterName boosterColumns[] = {
    BoosterName::SuperStaff,       BoosterName::DoubleIncome,      BoosterName::SuperStation,    BoosterName::DjinnTonic,
    BoosterName::Rocket,           BoosterName::Overtime,          BoosterName::Corvel,          BoosterName::SuperDjinn,
    BoosterName::GuestGoldenOrder, BoosterName::GuestDoubleIncome, BoosterName::GuestJokerSuite,
};

/// A row has a switch for each of these; one that it leaves out is off.
template <class Row, class Columns> static void DescribeRow(Fields& f, Row& row, const Columns& columns) {
    f("Id", row.Id);
    // The index makes the entry even when the data has no such field. That is why a column left
    // out counts as off, and not as unknown, which would be available.
    for (auto name : columns) f(ToText(name), row.AvailabilityDictionary[name]);
}

void AvailabilityDataSet::SheetBuffAvailabilityData::Describe(Fields& f) { DescribeRow(f, *this, buffColumns); }
void AvailabilityDataSet::SheetBoosterAvailabilityData::Describe(Fields& f) { DescribeRow(f, *this, boosterColumns); }

void AvailabilityDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(sheetLocksDataList, sheetBuffAvailabilityData, sheetBoosterAvailabilityData));
}

template <class Row> static void CheckNames(const std::vector<Row>& rows, std::string Row::* name) {
    // The views point into the rows, which must stay unchanged while the set is in use.
    std::set<std::string_view> names;
    for (const Row& row : rows)
        if (!names.insert(row.*name).second) throw std::runtime_error("two rows have the name \"" + row.*name + "\"");
}

void AvailabilityDataSet::Check() const {
    CheckNames(sheetLocksDataList, &SheetFeaturesAvailabilityData::Name);
    // Without this a misspelt level would reach TryGetFeatureAvailabilityData as an unknown one. A
    // row without a level is refused as well.
    for (const SheetFeaturesAvailabilityData& row : sheetLocksDataList)
        if (velmora::LevelId::TryLoadFromString(row.LevelId).IsUnknown())
            throw std::runtime_error("\"" + row.LevelId + "\", which opens " + row.Name + ", is no level");
    CheckNames(sheetBuffAvailabilityData, &SheetBuffAvailabilityData::Id);
    CheckNames(sheetBoosterAvailabilityData, &SheetBoosterAvailabilityData::Id);
}

std::optional<LevelId> AvailabilityDataSet::TryGetFeatureAvailabilityData(std::string_view feature) const {
    // Walks the rows in order; Check has seen to it that a name stands in one row at most.
    for (const SheetFeaturesAvailabilityData& row : sheetLocksDataList)
        if (row.Name == feature) return velmora::LevelId::TryLoadFromString(row.LevelId);
    return {};
}

template <class Row, class Name> static bool IsAvailable(const std::vector<Row>& rows, std::string_view id, Name name) {
    // Three outcomes: an id without a row gives true, a row without a column for the name gives
    // true, and otherwise the switch in the row decides.
    for (const Row& row : rows)
        if (row.Id == id) return row.AvailabilityDictionary.Get(name, true);
    return true;
}

bool AvailabilityDataSet::GetBuffAvailability(std::string_view id, BuffName buff) const {
    return IsAvailable(sheetBuffAvailabilityData, id, buff);
}

bool AvailabilityDataSet::GetBoosterAvailability(std::string_view id, BoosterName booster) const {
    return IsAvailable(sheetBoosterAvailabilityData, id, booster);
}

}
