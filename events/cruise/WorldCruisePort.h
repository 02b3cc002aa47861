#pragma once
#include "engine/asset/DataFile.h"
#include "engine/record/Fields.h"

namespace velmora {

/// How a sea looks and what it is called.
struct WorldCruisePort {
    std::string name;            // a term
    std::string view;            // a template that fills the screen: sky, sea and coast
    std::string ticket, point;   // pictures
    void Describe(Fields& f) { f(FIELDS(name, view, ticket, point)); }
};

/// The look of a cruise, `assets/cruises/Cruise.json`: one port for each sea.
struct WorldCruiseSkin {
    std::vector<WorldCruisePort> ports;
    static constexpr std::string_view folder = "cruises";
    void Describe(Fields& f) { f(FIELDS(ports)); }
    void Check() const {
        if (ports.empty()) throw std::runtime_error("a cruise needs a port");
    }
};

}
