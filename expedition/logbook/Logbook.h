#pragma once
#include "engine/record/Enum.h"
#include <string>

namespace velmora {

ENUM(ExpeditionBattlePassTab, Auto, Tasks, Rewards);

/// Opens the logbook of the expedition in play. Without one nothing happens.
void ShowLogbook(std::string source, ExpeditionBattlePassTab tab = ExpeditionBattlePassTab::Auto);

}
