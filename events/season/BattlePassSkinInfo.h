#pragma once
#include "engine/asset/DataFile.h"
#include "engine/record/Fields.h"

namespace velmora {

/// The look of a season, `assets/seasons/SeasonWinter.json`: its emblem, which is also what a point looks like, its colours, its words.
struct BattlePassSkinInfo {
    std::string ScoreItemSprite;
    std::string color;   // "3A8AE8"
    std::string CutsceneTutorTerm1 = "BattlePass/BattlePassCutscene/Phrase1Bellboy";
    std::string CutsceneTutorTerm2 = "BattlePass/BattlePassCutscene/Phrase2Hostess";
    std::string CutsceneTutorTerm3 = "BattlePass/BattlePassCutscene/Phrase3Bellboy";
    std::string StartPush = "BattlePassStart", EndPush = "BattlePassEnd", PendingRewardsPush = "BattlePassPendingRewards";
    std::string EndFirstRemindPush = "BattlePassEndFirstRemind", EndSecondRemindPush = "BattlePassEndSecondRemind";

    static constexpr std::string_view folder = "seasons";
    void Describe(Fields& f) {
        f(FIELDS(ScoreItemSprite, color, CutsceneTutorTerm1, CutsceneTutorTerm2, CutsceneTutorTerm3, StartPush, EndPush, PendingRewardsPush,
                 EndFirstRemindPush, EndSecondRemindPush));
    }
};

}
