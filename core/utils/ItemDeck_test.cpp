/*
 * Draws decks empty to check that items don't repeat, that a full set returns, and that a forced
 * index beats chance.
 */
#include "core/utils/ItemDeck.h"
#include <gtest/gtest.h>
#include <set>

namespace velmora {

TEST(ItemDeck, GivesEachItemOnceAndIsThenOver) {
    RewardIdDeck deck(std::vector<std::string>{"a", "b", "c"});
    std::set<std::string> drawn{deck.GetItem(), deck.GetItem(), deck.GetItem()};
    EXPECT_EQ(drawn.size(), 3u);
    EXPECT_TRUE(deck.IsDeckIsOver());
    EXPECT_THROW(deck.GetItem(), std::logic_error);
    deck.ResetDeck();
    EXPECT_EQ(deck.AvailableItemsSize(), 3);
}

TEST(ItemDeck, FillsItselfAgainAndGivesWhatIsForced) {
    RewardIdDeck deck(OrderedMap<std::string, int>{{"a", 2}, {"b", 0}, {"c", 1}}, true);
    // Of a, a, c one "a" goes; "b" isn't there and is skipped. Left are a, c, so index 1 is "c".
    deck.RemoveItems(std::vector<std::string>{"a", "b"});
    deck.SetNextItemIndex(1);
    EXPECT_THROW(deck.SetNextItemIndex(2), std::out_of_range);
    EXPECT_EQ(deck.GetItem(), "c");
    EXPECT_EQ(deck.GetItem(), "a");
    // The deck is empty here, so it refills to a, a, c before the index is checked.
    deck.SetNextItemIndex(2);
    EXPECT_EQ(deck.GetItem(), "c") << "all are back, also what was removed";
    EXPECT_EQ(deck.AvailableItemsSize(), 2);
}

}
