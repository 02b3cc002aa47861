#pragma once
#include "engine/ui/PartName.h"
#include "engine/ui/Parts.h"
#include <deque>

namespace velmora {

/// A part that wants a place, with what its name says.
struct PartItem {
    explicit PartItem(const PartSlot& part);

    bool IsButton() const { return look == PartLook::Button || look == PartLook::Toggle; }
    bool HasButtons() const;
    bool HasWords() const;   // of its own, or in what it holds
    bool IsBadge() const;    // a sign for how hard it is: `superHardObject` and the like, with no other word
    bool IsBalance() const;
    bool IsTitle() const;
    bool Decides() const;   // a press answers what the window asks
    int Rank() const;       // buttons that refuse stand first, those that agree last
    bool StandsIn(const PartItem& other) const { return around == &other || (around && around->StandsIn(other)); }

    const PartSlot* part;
    PartName name;
    PartLook look;
    bool isHolder, isUnseen;
    Says press = Says::Kind;   // what a press on it says, if anything in particular
    bool isAnswer = false;
    bool isWaiting = false;   // another one stands in its place until the code chooses
    PartItem* around = nullptr;
    std::vector<PartItem*> held;
};

/// Finds out which part stands in which other one, and which exclude each other.
std::deque<PartItem> ArrangeParts(const std::vector<const PartSlot*>& parts);

}
