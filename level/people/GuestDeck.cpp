/*
 * Deals the guests of a level in rounds. A plain deck hands all its options to one Deck, while the
 * one with luggage keeps two piles, which Shuffle fills to the level's counts and Determine
 * empties from the back. SetCounts clears both piles, so the next draw builds a round for the new
 * counts.
 */
#include "level/people/GuestDeck.h"

namespace velmora {

static const bool guestDeckAreKnown = (Kinds<GuestAssetBase>::Add<GuestDeck, LuggageGuestDeck>(), true);

Ref<GuestAsset> GuestDeck::Determine(bool) {
    if (deck.GetOptions().empty()) deck.SetOptions(AllOptions());
    return deck.GetOption();
}

void LuggageGuestDeck::Describe(Fields& f) {
    GuestDeck::Describe(f);
    f(FIELDS(luggageOptions));
}

void LuggageGuestDeck::SetCounts(const GuestCounts& wanted) {
    counts = wanted;
    DefaultDeck.clear();
    LuggageDeck.clear();
}

std::vector<Ref<GuestAsset>> LuggageGuestDeck::AllOptions() {
    // The base version is named outright: a virtual call would come back here without end.
    Guests all = GuestDeck::AllOptions();
    for (Ref<GuestAsset>& guest : LuggageOptions()) all.push_back(guest);
    return all;
}

Ref<GuestAsset> LuggageGuestDeck::Determine(bool hasLuggage) {
    Guests& deck = hasLuggage ? LuggageDeck : DefaultDeck;
    // Shuffle fills both piles anew, so what was left in the other one is replaced too.
    if (deck.empty()) Shuffle();
    if (deck.empty()) deck = hasLuggage ? LuggageOptions() : AllOptions();   // the level was to have none of them
    if (deck.empty()) return {};
    Ref<GuestAsset> next = deck.back();
    deck.pop_back();
    return next;
}

/// Whole sets as long as they fit, then some of one more.
void LuggageGuestDeck::Shuffle() {
    Guests plain = GuestDeck::AllOptions(), packed = LuggageOptions(), all = AllOptions();
    // The set is a copy, so shuffling it leaves the caller's order alone. Returns how many are
    // still to be added: 5 from a set of 2 leaves 3, and 1 takes one at random and leaves 0.
    auto add = [](Guests& deck, Guests set, int count) {
        if (count < int(set.size())) Random::Shared().Shuffle(set);
        deck.insert(deck.end(), set.begin(), set.begin() + std::min<std::ptrdiff_t>(count, std::ptrdiff_t(set.size())));
        return count - std::min(count, int(set.size()));
    };
    DefaultDeck.clear();
    LuggageDeck.clear();

    const int sets = packed.empty() ? 0 : counts.luggage / int(packed.size()),
              rest = packed.empty() ? 0 : counts.luggage % int(packed.size());
    for (int left = counts.luggage; left > 0 && !packed.empty();) left = add(LuggageDeck, packed, left);

    // With 2 plain and 2 packed guests, 9 directed and 5 with luggage, there are 2 sets and a rest
    // of 1. So 8 are left here: two plain sets take 4, and one set of all takes the other 4.
    int left = counts.directed - rest;
    for (int i = 0; i < sets && !plain.empty() && left >= int(plain.size()); ++i) left = add(DefaultDeck, plain, left);
    while (left > 0 && !all.empty()) left = add(DefaultDeck, all, left);
    Random::Shared().Shuffle(DefaultDeck);
    Random::Shared().Shuffle(LuggageDeck);
}

}
