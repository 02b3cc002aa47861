#pragma once
#include "engine/ui/Text.h"

namespace velmora {

struct QuestData;

/// What is to be done for a quest, with its number: "Win 3 levels".
class QuestTaskDescriptionText : public Text {
public:
    void UpdateView(const QuestData& quest);
};

}
