#pragma once
#include "engine/object/Component.h"

namespace velmora {

struct QuestData;
struct TournamentQuestContentProvider;

/// The picture of a contest's task. It appears as soon as it is on this device.
class TournamentTaskIcon : public Component {
public:
    void Show(const QuestData& quest);

protected:
    void OnEnable() override;

private:
    void Refresh();

    std::string iconId;
    TournamentQuestContentProvider& content = Inject();
};

}
