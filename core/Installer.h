#pragma once
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace velmora {

class Container;

/// Something that a feature offers under a name. An ordered list of names elsewhere says whose turn comes when,
/// so a new feature edits nothing but itself.
template <class Offer> class Named {
public:
    Named(std::string_view name, Offer offer) {
        if (Find(name)) throw std::logic_error("Two are named " + std::string(name));
        All().push_back({name, offer});
    }

    static const Offer* Find(std::string_view name) {
        for (const Entry& entry : All())
            if (entry.name == name) return &entry.offer;
        return nullptr;
    }

protected:
    struct Entry {
        std::string_view name;
        Offer offer;
    };
    static std::vector<Entry>& All() {
        static std::vector<Entry> all;
        return all;
    }
};

/// Binds the services of one feature: `static const Installer wallet("WalletInstaller", [](Container& c) { ... });`
class Installer : Named<void (*)(Container&)> {
public:
    using Named::Named;
    /// In the order of the composition root (app/ProjectInstaller.cpp). Those that it does not name come last, by name.
    static void InstallAll(Container& container);
};

}
