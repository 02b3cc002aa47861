/*
 * Keeps an app version and a user id as one persistent record; a field has to stand in Describe to
 * be stored.
 */
#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

/// For whom the remote configuration was fetched last.
struct FirebaseConfigsPersistentData : PersistentDataBase {
    static constexpr auto File = PersistentDataFileName::FirebaseConfigs;
    static constexpr int LocalVersion = 1;
    std::string AppVersion;
    std::string UserId;
    void Describe(Fields& f) { f(FIELDS(AppVersion, UserId)); }
};

using FirebaseConfigsPersistentDataProvider = PersistentDataProvider<FirebaseConfigsPersistentData>;

}
