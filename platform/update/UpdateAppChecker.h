#pragma once
#include "core/files/PersistentDataProvider.h"
#include "engine/record/OrderedMap.h"

namespace velmora {

class IStateProvider;
class ProgressControllerFacade;
struct BuildConfigsSettings;

/// Who has not yet dealt with the last update of the game.
struct UpdateAppCheckerPersistentData : PersistentDataBase {
    static constexpr std::string_view File = "UpdateAppChecker";
    static constexpr int LocalVersion = 1;
    OrderedMap<std::string, bool> updateVersionKeysDictionary;
    void Describe(Fields& f) { f(FIELDS(updateVersionKeysDictionary)); }
};

using UpdateAppCheckerPersistentDataProvider = PersistentDataProvider<UpdateAppCheckerPersistentData>;

/// Whether the game is another version than when the player was last here. Each who wants to greet him for that asks under a key of its
/// own, and resets it when that is done, be it some starts later.
class UpdateAppChecker : public Object {
public:
    UpdateAppChecker();

    CallbackList<bool> InitCompletedEvent;
    bool IsAppWasUpdated() const { return isAppWasUpdated; }
    bool IsInited() const { return isInited; }

    bool GetUpdateVersionKeyValue(const std::string& key);
    void ResetUpdateVersionKey(const std::string& key);

private:
    void Check();

    bool isAppWasUpdated = false, isInited = false;
    BuildConfigsSettings& build = Inject();
    ProgressControllerFacade& progress = Inject();
    IStateProvider& state = Inject();
    UpdateAppCheckerPersistentDataProvider& saved = Inject();
};

}
