#pragma once
#include <cstdint>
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
        things.front().round = round;
        return &things.front().thing;
    }
    T& Keep(const std::string& key, T thing, std::size_t size = 1) {
        things.push_front({key, std::move(thing), size, round});
        places[things.front().key] = things.begin();
        used += size;
        return things.front().thing;
    }
    void Trim() {
        while (used > room && !things.empty()) DropLast();
    }
    /// Begins another round.
    void NextRound() { ++round; }
    /// Lets go of all that nobody has wanted in this round, and begins another.
    void ForgetUnwanted() {
        while (!things.empty() && things.back().round != round) DropLast();
        NextRound();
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
        std::uint64_t round;
    };
    void DropLast() {
        used -= things.back().size;
        places.erase(things.back().key);
        things.pop_back();
    }

    std::size_t room, used = 0;
    std::uint64_t round = 0;
    std::list<Kept> things;   // the one wanted last in front
    std::unordered_map<std::string_view, typename std::list<Kept>::iterator> places;
};

}
