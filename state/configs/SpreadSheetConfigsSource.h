/*
 * Gives two spreadsheet config sources their fixed type, name and base priority, 1 for the default
 * one and 0 for the others; the shared constructor is protected, so callers create one of the two
 * derived structs.
 */
#pragma once
#include "state/configs/IConfigMetaSource.h"

namespace velmora {

/// The places that the settings name: the default ones, or all others.
class SpreadSheetConfigsSource : public IConfigMetaSource {
protected:
    SpreadSheetConfigsSource(MetaSourceType type, std::string name, int basePriority);
};

struct SpreadSheetConfigsSourceDefault : SpreadSheetConfigsSource {
    SpreadSheetConfigsSourceDefault() : SpreadSheetConfigsSource(MetaSourceType::Default, "SpreadSheetDefault", 1) {}
};
struct SpreadSheetConfigsSourceOthers : SpreadSheetConfigsSource {
    SpreadSheetConfigsSourceOthers() : SpreadSheetConfigsSource(MetaSourceType::Others, "SpreadSheetOthers", 0) {}
};

}
