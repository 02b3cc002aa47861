#pragma once
#include "core/IStateProvider.h"
#include "core/StateController.h"
#include "core/events/ConfigEvents.h"
#include "engine/object/ClassName.h"
#include "state/configs/IConfigMetaSource.h"

namespace velmora {

namespace state::configs {
struct StateConfigMeta;
}
template <class T> class List;

/// Places that the player's state remembers, one for each data set. It is ready when the state has loaded.
class SavedConfigsSource : public IConfigMetaSource, public IStateControllerInterface {
public:
    std::string_view DebugName() const override { return ClassName(*this); }
    void Init() override {}
    void PostLoad() override;
    void Update() override {}

protected:
    using Saved = List<state::configs::StateConfigMeta>;
    using IConfigMetaSource::IConfigMetaSource;

    virtual Saved& SavedMetas() = 0;
    /// In place of what was remembered for the data set.
    void Remember(const ConfigMetaExtended& meta, std::string_view type);

    IStateProvider& state = Inject();
};

/// What each data set was last taken from. So a player keeps the same one until a place of higher priority is offered.
class StateConfigsSource : public SavedConfigsSource {
public:
    StateConfigsSource();

private:
    Saved& SavedMetas() override;
    void OnConfigApplied(const ConfigApplied& applied);
};

/// What a tester chose; it counts from the next start on.
class DebugConfigsSource : public SavedConfigsSource {
public:
    DebugConfigsSource();
    /// Only the game of developers obeys it.
    void PostLoad() override;
    bool ContainsMetaExtended(const ConfigMetaExtended& meta, std::string_view type);

private:
    Saved& SavedMetas() override;
    void OnDebugConfigSelected(const DebugConfigSelected& selected);
    int Find(const ConfigMetaExtended& meta, std::string_view type);
};

}
