#pragma once
#include <list>
#include <string>
#include <unordered_map>

namespace velmora {

/// Keeps what was costly to make. Trim lets go of what nobody wanted for longest, until the rest has room.
template <class T> class Cache {
public:
    explicit Cache(std::size_t room) : room(room) {}

    T* Find(const std::string& key) {
        auto found = places.find(key);
        if (found == places.end()) return nullptr;
        things.splice(things.begin(), things, found->second);
        return &things.front().thing;
    }
    T& Keep(const std::string& key, T thing, std::size_t size = 1) {
        things.push_front({key, std::move(thing), size});
        places[things.front().key] = things.begin();
        used += size;
        return things.front().thing;
    }
    void Trim() {
        while (used > room && !things.empty()) {
            used -= things.back().size;
            places.erase(things.back().key);
            things.pop_back();
        }
    }
    void Clear() {
        places.clear();
        things.clear();
        used = 0;
    }
    std::size_t Used() const { return used; }

private:
    struct Kept {
        std::string key;
        T thing;
        std::size_t size;
    };
    std::size_t room, used = 0;
    std::list<Kept> things;   // the one wanted last in front
    std::unordered_map<std::string_view, typename std::list<Kept>::iterator> places;
};

}
