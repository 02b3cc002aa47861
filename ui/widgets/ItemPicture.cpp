#include "ui/widgets/ItemPicture.h"

namespace velmora {

/// The first that is part of the id.
static constexpr struct {
    std::string_view word, glyph;
} pictures[] = {
    {"SuperStaff", "👩‍🍳"},
    {"DoubleIncome", "💰"},
    {"SuperStation", "🍳"},
    {"SuperDjinn", "🧞‍♀️"},
    {"Djinn", "🧞"},
    {"Rocket", "🚀"},
    {"Overtime", "⏰"},
    {"Corvel", "🦜"},
    {"GoldenOrder", "🌟"},
    {"Joker", "🎭"},
    {"Immortality", "💖"},
    {"Live", "❤️"},
    {"InstantDelivery", "🛵"},
    {"Crystal", "💎"},
    {"Coupon", "🎟️"},
    {"Ticket", "🎫"},
    {"Energy", "⚡"},
    {"Key", "🔑"},
    {"Card", "🃏"},
    {"Banknote", "💵"},
    {"Ingredient", "🧂"},
    {"Fireworks", "🎆"},
    {"Pearl", "🐚"},
    {"TreeToys", "🎄"},
    {"Blueprint", "📐"},
    {"NoAds", "🎬"},
    {"Wechsel", "👛"},
    {"Point", "⭐"},
    {"Score", "⭐"},
    {"Coin", "🪙"},
};

std::string ItemPicture(std::string_view itemId) {
    for (auto [word, glyph] : pictures)
        if (itemId.find(word) != itemId.npos) return std::string(glyph);
    return "🎁";
}

}
