#pragma once
#include "engine/Random.h"
#include <deque>
#include <vector>

namespace velmora {

/// Gives each of its options once, in an order that chance makes, and begins anew when all have been given. The last one of a round
/// is not the first one of the next.
template <class T> class Deck {
public:
    bool DontShuffle = false;   // always in their own order

    void SetOptions(std::vector<T> value) {
        options = std::move(value);
        deck.clear();
    }
    const std::vector<T>& GetOptions() const { return options; }
    /// A blank one when there is none.
    T GetOption() {
        if (options.empty()) return T();
        if (deck.empty()) FillDeck();
        lastOption = deck.front();
        deck.pop_front();
        if (deck.empty()) FillDeck();
        return lastOption;
    }
    /// The next one begins a new round.
    void Clear() { deck.clear(); }

    /// What is still to come in this round, for whoever saves the deck.
    const std::deque<T>& NotUsedItems() const { return deck; }

private:
    void FillDeck() {
        deck.assign(options.begin(), options.end());
        if (DontShuffle) return;
        Random::Shared().Shuffle(deck);
        if (deck.size() > 1 && deck.front() == lastOption) std::swap(deck.front(), deck.back());
    }

    std::vector<T> options;
    std::deque<T> deck;
    T lastOption{};
};

}
