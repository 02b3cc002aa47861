#pragma once

namespace velmora {

class DebugRows;
class QuestFacade;

/// For the testers' page of any feature with quests: those that run, then the finished ones, then what else is configured.
void ListQuests(DebugRows& rows, QuestFacade& quests);

}
