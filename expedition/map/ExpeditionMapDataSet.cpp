/*
 * Registers the map's data set under the settings name ExpeditionMapSettings.
 */
#include "expedition/map/ExpeditionMapDataSet.h"
#include "state/configs/SettingsEntry.h"

namespace velmora {

static const SettingsEntry<ExpeditionMapDataSet> expeditionMap("ExpeditionMapSettings");

}
