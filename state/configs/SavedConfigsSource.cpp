/*
 * Keeps chosen places of data sets in the player's state and offers them again at the next start.
 * PostLoad turns the saved records into metas once; after that, events only change the records,
 * not what is offered in this run. One source records what was applied, the other what a tester
 * selected.
 */
#include "state/configs/SavedConfigsSource.h"
#include "core/debug/CheaterInfoProvider.h"
#include "core/events/StateEvents.h"
#include "messages/ConfigMeta.h"
#include "messages/DebugConfigsState.h"
#include "messages/PlayerState.h"
#include "messages/StateConfigMeta.h"
#include "messages/StateConfigState.h"
#include "state/configs/RemoteConfigsSettings.h"

namespace velmora {

using state::configs::StateConfigMeta;

void SavedConfigsSource::PostLoad() {
    // When the state loads again, the places have already been offered.
    if (SourceStatus() == ConfigMetaSourceStatus::Ready) return;
    // This must come before the loop, which uses the result of FindType without a check. The
    // records leave the state itself.
    SavedMetas().RemoveAll([this](const StateConfigMeta& saved) { return !settings.FindType(saved.typeKey); });
    for (const StateConfigMeta& saved : SavedMetas())
        if (saved.baseMeta)
            Add(*settings.FindType(saved.typeKey), ConfigMeta::ConvertToConfigMeta(*saved.baseMeta), saved.originalSourceName);
    SetReady();
}

void SavedConfigsSource::Remember(const ConfigMetaExtended& meta, std::string_view type) {
    Shared<StateConfigMeta> saved = SavedMetas().Find([type](const StateConfigMeta& each) { return each.typeKey == type; });
    if (!saved) saved = SavedMetas().Add();
    meta.ConvertToProto(saved->baseMeta.OrNew());
    saved->typeKey = type;
    saved->sourceName = meta.SourceName;
    // PostLoad passes this name on with the place, and the search for a tester's choice compares
    // it.
    saved->originalSourceName = meta.OriginalSourceName;
}

StateConfigsSource::StateConfigsSource() : SavedConfigsSource(MetaSourceType::State, "StateConfigs") {
    // One less than a step of a place's own priority: 9 when the step is 10. The settings belong
    // to the base class, so they can't be read before it is constructed.
    SetBasePriority(settings.PriorityStep() - 1);
    Listen<&StateConfigsSource::OnConfigApplied>();
}

SavedConfigsSource::Saved& StateConfigsSource::SavedMetas() { return state.State().configsState.OrNew().configsMetas; }

void StateConfigsSource::OnConfigApplied(const ConfigApplied& applied) {
    // Built-in content has no place to remember. A tester's choice is left out, or it would
    // outlast its cancelling.
    if (!applied.configMeta || applied.configMeta->SourceType == MetaSourceType::Debug) return;
    Remember(*applied.configMeta, applied.configType);
    StateChangedEvent::Fire();
}

// With a step of 10, a base of 1000 weighs as much as a hundred steps of a place's own priority.
DebugConfigsSource::DebugConfigsSource() : SavedConfigsSource(MetaSourceType::Debug, "DebugConfigs", 1000) {
    Listen<&DebugConfigsSource::OnDebugConfigSelected>();
}

SavedConfigsSource::Saved& DebugConfigsSource::SavedMetas() { return state.State().debugConfigs.OrNew().configsMetas; }

void DebugConfigsSource::PostLoad() {
    // Where cheats are impossible the source still becomes ready, but offers nothing.
    if (CheaterInfoProvider::IsPossibleInBuild()) SavedConfigsSource::PostLoad();
    else if (SourceStatus() != ConfigMetaSourceStatus::Ready) SetReady();
}

int DebugConfigsSource::Find(const ConfigMetaExtended& meta, std::string_view type) {
    if (SourceStatus() != ConfigMetaSourceStatus::Ready) return -1;
    return SavedMetas().FindIndex([&](const StateConfigMeta& saved) {
        // Priority is not compared, so a place whose priority has changed still counts as the
        // chosen one.
        return saved.typeKey == type && saved.originalSourceName == meta.OriginalSourceName && saved.baseMeta &&
               saved.baseMeta->link == meta.Link && saved.baseMeta->group == meta.Group && saved.baseMeta->aBName == meta.ABName;
    });
}

bool DebugConfigsSource::ContainsMetaExtended(const ConfigMetaExtended& meta, std::string_view type) { return Find(meta, type) >= 0; }

void DebugConfigsSource::OnDebugConfigSelected(const DebugConfigSelected& selected) {
    // Another place of the same data set is not found here, so Remember overwrites the earlier
    // choice with it.
    int chosen = Find(*selected.configMeta, selected.configType);
    if (chosen >= 0) SavedMetas().RemoveAt(chosen);   // a second choice takes it back
    else Remember(*selected.configMeta, selected.configType);
    StateChangedEvent::Fire();
}

}
