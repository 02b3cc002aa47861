/*
 * Names the fields of both forms of a filter and converts the written form into the typed one.
 * Both share the plain conditions of their base; DescribeFilter adds the five levels and dates
 * under equal names, whatever their types. The converting constructor copies the base and parses
 * those five.
 */
#include "state/configs/ConfigFilter.h"
#include <stdexcept>

namespace velmora {

void ConfigFilterConditions::Describe(Fields& f) {
    f(FIELDS(FilterAvgBillMin, FilterAvgBillMax, FilterAvgBillDays, FilterLevelBranch, FilterPlatform,
             FilterDisabled, FilterCondition, FilterRetMin, FilterRetMax, FilterActiveEvent, FilterBoostMin, FilterBoostMax,
             FilterCrystalMin, FilterCrystalMax));
}

// A template, as the fields have the same names but different types. The base's Describe is called
// by its full name; a plain call would pick the filter's own and recurse without end.
template <class Filter> static void DescribeFilter(Fields& f, Filter& filter) {
    filter.ConfigFilterConditions::Describe(f);
    f("FilterMinLevel", filter.FilterMinLevel);
    f("FilterStartTime", filter.FilterStartTime);
    f("FilterEndTime", filter.FilterEndTime);
    f("FilterUnlockLevelMin", filter.FilterUnlockLevelMin);
    f("FilterUnlockLevelMax", filter.FilterUnlockLevelMax);
}

void ConfigFilterSheetItem::Describe(Fields& f) { DescribeFilter(f, *this); }
void ConfigFilter::Describe(Fields& f) { DescribeFilter(f, *this); }

// Empty text means no date and gives DateTime::Min; text in another form throws.
static DateTime ReadDate(const std::string& text) {
    if (text.empty()) return DateTime::Min;
    if (std::optional<DateTime> date = DateTime::Parse(text, "dd.MM.yyyy HH:mm")) return *date;
    throw std::runtime_error("\"" + text + "\" is no date like 31.12.2024 18:00");
}

ConfigFilter::ConfigFilter(const ConfigFilterSheetItem& item)
    : ConfigFilterConditions(item),
      FilterMinLevel(LevelId::TryLoadFromString(item.FilterMinLevel)),
      FilterStartTime(ReadDate(item.FilterStartTime)),
      FilterEndTime(ReadDate(item.FilterEndTime)),
      FilterUnlockLevelMin(LevelId::TryLoadFromString(item.FilterUnlockLevelMin)),
      FilterUnlockLevelMax(LevelId::TryLoadFromString(item.FilterUnlockLevelMax)) {}

}
