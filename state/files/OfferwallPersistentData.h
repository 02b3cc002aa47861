/*
 * Keeps a flag and an earned total as one persistent record, which starts as false and 0 when
 * nothing is stored.
 */
#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

struct OfferwallPersistentData : PersistentDataBase {
    static constexpr auto File = PersistentDataFileName::Offerwall;
    static constexpr int LocalVersion = 1;
    bool Initialized = false;
    int OfferwallTotalEarned = 0;
    void Describe(Fields& f) { f(FIELDS(Initialized, OfferwallTotalEarned)); }
};

using OfferwallPersistentDataProvider = PersistentDataProvider<OfferwallPersistentData>;

}
