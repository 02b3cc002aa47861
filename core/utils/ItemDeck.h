#pragma once
#include "engine/Random.h"
#include "engine/record/OrderedMap.h"
#include <algorithm>
#include <functional>
#include <stdexcept>
#include <string>

namespace velmora {

/// Items to be drawn by chance, each of them once. When none is left the deck is over, or fills itself again.
/// Deck is for those who never ask what is left.
template <class T> class ItemDeck {
public:
    using CompareItems = std::function<bool(const T&, const T&)>;

    explicit ItemDeck(std::vector<T> items, bool autoReset = false, CompareItems compareItems = std::equal_to<T>())
        : initItems(std::move(items)), availableItems(initItems), autoReset(autoReset), compareItems(std::move(compareItems)) {}
    /// So many of each.
    explicit ItemDeck(const OrderedMap<T, int>& counts, bool autoReset = false, CompareItems compareItems = std::equal_to<T>())
        : ItemDeck(Repeat(counts), autoReset, std::move(compareItems)) {}

    int AvailableItemsSize() const { return int(availableItems.size()); }
    bool IsDeckIsOver() const { return availableItems.empty(); }
    /// Also what was removed comes back.
    void ResetDeck() { availableItems = initItems; }

    /// One for each, as far as they are there: what had been drawn before the game was closed.
    void RemoveItems(const std::vector<T>& items) {
        for (const T& item : items) {
            auto found = std::ranges::find_if(availableItems, [&](const T& each) { return compareItems(each, item); });
            if (found != availableItems.end()) availableItems.erase(found);
        }
    }
    void RemoveItems(const OrderedMap<T, int>& counts) { RemoveItems(Repeat(counts)); }

    /// Throws when the deck is over.
    T GetItem() {
        CheckAvailableItems();
        const int forced = std::exchange(overriddenNextItemIndex, -1);
        const auto place = availableItems.begin() + (forced >= 0 && forced < AvailableItemsSize() ? forced : GenerateRandomItemIndex());
        T item = std::move(*place);
        availableItems.erase(place);
        return item;
    }
    /// The next one is the item at that place among those that are left.
    void SetNextItemIndex(int index) {
        CheckAvailableItems();
        if (index < 0 || index >= AvailableItemsSize()) throw std::out_of_range("The deck has no item " + std::to_string(index));
        overriddenNextItemIndex = index;
    }

private:
    static std::vector<T> Repeat(const OrderedMap<T, int>& counts) {
        std::vector<T> items;
        for (const auto& [item, count] : counts) items.insert(items.end(), std::size_t(std::max(0, count)), item);
        return items;
    }
    int GenerateRandomItemIndex() const { return Random::Shared().Int(0, AvailableItemsSize()); }
    void CheckAvailableItems() {
        if (!IsDeckIsOver()) return;
        if (autoReset) ResetDeck();
        if (IsDeckIsOver()) throw std::logic_error("A deck is over");
    }

    std::vector<T> initItems, availableItems;
    bool autoReset;
    int overriddenNextItemIndex = -1;
    CompareItems compareItems;
};

/// A deck whose owner saves what was drawn: gives one that has not been, and notes it. When none is left, all come again.
template <class Drawn> std::string DrawNext(std::vector<std::string> all, Drawn& drawn) {
    ItemDeck<std::string> deck(std::move(all));
    deck.RemoveItems(drawn);
    if (deck.IsDeckIsOver()) {
        drawn.clear();
        deck.ResetDeck();
    }
    drawn.push_back(deck.GetItem());
    return drawn.back();
}

/// Rewards by their ids.
using RewardIdDeck = ItemDeck<std::string>;

}
