#pragma once
#include "engine/record/Fields.h"

namespace velmora {

/// A value that counts for one tournament or event only; the next one begins without it.
template <class T> struct TournamentLastValueProvider {
    std::string TournamentId;
    T LastValue{};
    void Describe(Fields& f) { f(FIELDS(TournamentId, LastValue)); }

    T GetLastValue(std::string_view tournamentId, T defaultValue = T()) const {
        return tournamentId == TournamentId ? LastValue : std::move(defaultValue);
    }
    void SetValue(std::string tournamentId, T value) {
        TournamentId = std::move(tournamentId);
        LastValue = std::move(value);
    }
};

}
