#pragma once
#include "state/configs/ConfigDataSet.h"
#include "state/progress/LevelId.h"
#include "state/wallet/CashData.h"

namespace velmora {

/// A present for whoever has so many friends in the game.
struct InvitesData {
    std::string Id;
    int Amount = 0;
    CashData Cash;
    void Describe(Fields& f) { f(FIELDS(Id, Amount, Cash)); }
};

/// When the game proposes to invite somebody: after so many lost levels, with so few crystals, or so long after the last invitation.
struct InviteDataConstants {
    int FailedLevelsCount = 0, LowCrystalsCount = 0, DontSendForALongTimeHours = 0;
    LevelId StartPressingLevel;   // from here on a player invites others, and so many levels a friend has to win
    void Describe(Fields& f) { f(FIELDS(FailedLevelsCount, LowCrystalsCount, DontSendForALongTimeHours, StartPressingLevel)); }
};

struct InvitesDataSet : ConfigDataSet {
    std::vector<InvitesData> data;
    CashData inviteQuestCash;   // for the friend
    InviteDataConstants inviteDataConstants;
    void Describe(Fields& f);
    void MergeWithOverriding(const ConfigDataSet& other) override;
    void Check();
};

}
