#pragma once
#include "core/files/PersistentDataProvider.h"
#include "engine/record/Opt.h"
#include "meta/SeenMarks.h"
#include "people/unions/UnionRecords.h"

namespace velmora {

/// What this device keeps about unions. What the player has seen or set stays, whatever becomes of his union.
struct UnionsPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "UnionData";
    static constexpr int LocalVersion = 0;

    bool isAnnounceShowed = false;
    Opt<UnionsState> unionsState;
    bool receiveInvitations = true;
    Opt<UserUnionRole> lastRole;   // in his union; none: another device knows
    bool shouldShowBecomeUnionLeaderWindow = false;
    bool isWelcomeDue = false;                      // somebody has let him in
    int welcomeCrystals = 0;                        // with which his first union has paid him then
    OrderedMap<std::string, int> iconsDictionary;   // by gift: how many thanks were shown
    SeenMarks news;
    void Describe(Fields& f) {
        f(FIELDS(isAnnounceShowed, unionsState, receiveInvitations, lastRole, shouldShowBecomeUnionLeaderWindow, isWelcomeDue,
                 welcomeCrystals, iconsDictionary, news));
    }
};

}
