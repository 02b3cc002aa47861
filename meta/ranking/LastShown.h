#pragma once
#include "engine/record/Fields.h"

namespace velmora {

/// What a player last saw of a tournament: a score, a place, or that he saw it at all. Only the newest tournament is remembered.
/// It is a part of data files; whoever sets it saves the file.
template <class T> struct LastShown {
    std::string TournamentId;
    T LastValue{};

    T GetLastValue(std::string_view id, T otherwise = {}) const { return id == TournamentId ? LastValue : std::move(otherwise); }
    void SetValue(std::string id, T value) {
        TournamentId = std::move(id);
        LastValue = std::move(value);
    }

    void Describe(Fields& f) { f(FIELDS(TournamentId, LastValue)); }
    bool operator==(const LastShown&) const = default;
};

}
