#pragma once
#include "core/files/PersistentDataProvider.h"

namespace velmora {

/// The states of the characters' comment trackers, each as JSON under the tracker's save id.
struct CharacterCommentsData : PersistentDataBase {
    static constexpr std::string_view File = "CharacterComments";
    static constexpr int LocalVersion = 1;
    OrderedMap<std::string, std::string> States;
    void Describe(Fields& f) { f(FIELDS(States)); }

    /// Lays the saved state over the given one; false when there is none.
    template <class State> bool GetState(std::string_view dataId, State& state) const {
        const std::string* saved = States.Find(dataId);
        if (saved) FromJson(*saved, state);
        return saved;
    }
    template <class State> void SetState(const std::string& dataId, const State& state) { States[dataId] = ToJson(state); }
};

using CharacterCommentsDataProvider = PersistentDataProvider<CharacterCommentsData>;

}
