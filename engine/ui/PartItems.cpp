/*
 * Works out from names and looks which part of a view stands in which other one, and which parts
 * wait because another has their place. ArrangeParts makes one item for each slot, then FindPlace
 * links each item to the best one around it, and at last FindAlternatives marks those that wait.
 * This order matters, as the last step reads the links. Items point at each other, so the result
 * may be moved but not copied.
 */
#include "engine/ui/PartItems.h"
#include <algorithm>
#include <set>

namespace velmora {

namespace {

/// A class that makes more of a toggle has a look of its own.
PartLook LookOf(const PartSlot& part) {
    const bool isSpecial = part.Look() == PartLook::Toggle && part.TypeName() != "Toggle";
    return isSpecial ? PartLook::Widget : part.Look();
}

// The first match wins, so the order is the rule: a button whose name has a closing and an
// agreeing word closes. Browsing words end the search early and make it a plain button, and one
// that both refuses and agrees counts as refusing.
Says PressOf(const PartItem& item) {
    const PartName& name = item.name;
    if (!item.IsButton()) return Says::Kind;
    if (name.Has(Says::Closing)) return Says::Closing;
    if (name.Has(Says::Developer)) return Says::Developer;
    if (name.Has(Says::Advertising)) return Says::Advertising;
    if (name.Has(Says::Browsing)) return Says::Kind;
    if (name.Has(Says::Helping) && !item.part->isList) return Says::Helping;
    for (Says answer : {Says::Refusing, Says::Agreeing})
        if (name.Has(answer)) return answer;
    return Says::Kind;
}

/// Whether all words of the beginning come in the name, in this order.
bool HoldsWords(const PartName& name, const std::vector<std::string>& beginning) {
    // Other words may stand between, and a plural "s" may be on either side: "reward", "item" is
    // found in "daily", "rewards", "big", "items". An empty beginning is never found.
    std::size_t found = 0;
    for (const std::string& word : name.words)
        if (found < beginning.size() && (word == beginning[found] || word == beginning[found] + "s" || word + "s" == beginning[found]))
            ++found;
    return found == beginning.size() && found > 0;
}

/// How well the item stands in the other one; 0: it does not.
std::size_t Fit(const PartItem& item, const PartItem& around) {
    std::vector<std::string> stem = around.name.words;
    if (around.isHolder) {
        // The last word only says that it is a holder. A name with no other word has an empty stem
        // and holds nothing.
        stem.pop_back();
        // A holder goes into another one only if its name has more words. Two holders with alike
        // names would otherwise each fit into the other.
        bool isLarger = item.isHolder && item.name.words.size() <= around.name.words.size();
        return HoldsWords(item.name, stem) && !isLarger ? stem.size() * 2 : 0;
    }
    if (item.look != PartLook::Text && item.look != PartLook::Image && item.look != PartLook::Node) return 0;
    const bool isCounted = around.look == PartLook::Image && item.look == PartLook::Text && !around.name.Has(Says::Scenery);
    if (around.look != PartLook::Node && !around.IsButton() && !isCounted) return 0;
    if (isCounted && stem.size() > 1) stem.pop_back();   // the "coinsCountText" stands beside its "coinsIcon"
    while (stem.size() > 1 && (stem.back() == "obj" || stem.back() == "object")) stem.pop_back();
    const std::vector<std::string>& words =
        around.name.state.empty() && item.name.core.size() > around.name.core.size() ? item.name.core : item.name.words;
    bool beginsAlike = words.size() > stem.size() && std::equal(stem.begin(), stem.end(), words.begin());
    // The word right after the stem has to name a detail. Longer stems count more: one of two
    // words gives 5 here and 4 for a holder, so at equal length the detail wins.
    return beginsAlike && PartName::Is(words[stem.size()], Says::Detail) ? stem.size() * 2 + 1 : 0;
}

void FindPlace(PartItem& item, std::deque<PartItem>& items) {
    std::size_t best = 0;
    for (PartItem& around : items) {
        // An item may not go into one that stands in it already, however deep. StandsIn and
        // HasButtons follow these links and would never end in a circle.
        if (&around == &item || item.isUnseen || around.isUnseen || around.part->isList || around.StandsIn(item)) continue;
        std::size_t fit = Fit(item, around);
        // Of equal fits the first in the order of the slots stays.
        if (fit <= best) continue;
        best = fit;
        item.around = &around;
    }
    // Done once the best is known, so that an item is held by one other at most.
    if (item.around) item.around->held.push_back(&item);
}

/// Of parts that differ only in their state the first stands, and the others wait for the code.
void FindAlternatives(std::deque<PartItem>& items) {
    std::set<std::string> seen;
    for (PartItem& item : items) {
        if (item.isUnseen) continue;
        std::string key;
        for (const std::string& word : item.name.core)
            if (!PartName::Is(word, Says::Kind) || word == "header" || word == "ribbon") key += "/" + word;
        if (item.IsBadge()) key = "/badge";
        bool isClosing = item.IsButton() && item.name.Has(Says::Closing);
        // Without a state there is nothing to choose between, so the item stands. Closing buttons
        // are the exception: all of them share one key, and one is enough.
        if (isClosing ? false : item.name.state.empty() || key.empty()) continue;
        if (isClosing) key = "/close";
        // Look and holder belong to the key, so a text and an image with the same words do not
        // exclude each other.
        key += std::to_string(int(item.look)) + (item.isHolder ? "+" : "");
        // A part whose surrounding has the same state does not wait by itself, as it comes and
        // goes with that one. Its key is noted all the same.
        bool standsWithIts = item.around && item.around->name.state == item.name.state;
        if (!seen.insert(key).second && !standsWithIts) item.isWaiting = true;
    }
}

}

// The members are set in the order in which the struct declares them, and later ones read earlier
// ones: PressOf needs `part`, `name` and `look`, and `isAnswer` needs `press`. Keep that order in
// the header.
PartItem::PartItem(const PartSlot& part)
    : part(&part),
      name(part.name),
      look(LookOf(part)),
      isHolder(look == PartLook::Node && name.EndsWith(Says::Holder)),
      isUnseen(look == PartLook::Node && !isHolder && name.EndsWith(Says::Unseen)),
      press(PressOf(*this)),
      isAnswer(look == PartLook::Button && (press == Says::Agreeing || press == Says::Refusing || press == Says::Advertising)) {}

// Goes down through holders within holders. Toggles do not count as buttons here.
bool PartItem::HasButtons() const {
    return look == PartLook::Button ||
           (isHolder && std::any_of(held.begin(), held.end(), [](PartItem* item) { return item->HasButtons(); }));
}

// Looks at what it holds directly. In a button a plain node counts too, since it gets a label
// there.
bool PartItem::HasWords() const {
    return std::any_of(held.begin(), held.end(),
                       [this](PartItem* item) { return item->look == PartLook::Text || (IsButton() && item->look == PartLook::Node); });
}

bool PartItem::IsBadge() const {
    const std::vector<std::string>& core = name.core;
    const bool isBare =
        core.empty() || (core.size() == 1 && PartName::Is(core[0], Says::Kind) && !name.Has(Says::Header) && core[0] != "ribbon");
    return look == PartLook::Node && !isHolder && isBare && PartName::Is(name.state, Says::Difficulty);
}

bool PartItem::IsBalance() const {
    // The name of the class is taken apart like that of a part, so the class alone can tell.
    return look == PartLook::Widget && (name.Has(Says::Balance) || PartName(part->TypeName()).Has(Says::Balance));
}

/// "subTitleText" is no title.
bool PartItem::IsTitle() const { return name.Has(Says::Header) && name.words[0] != "sub"; }

bool PartItem::Decides() const {
    return isAnswer || (isHolder && std::any_of(held.begin(), held.end(), [](PartItem* item) { return item->Decides(); }));
}

int PartItem::Rank() const {
    // What has no button stands in the middle, whatever its name says.
    if (!HasButtons()) return 1;
    return name.Has(Says::Refusing) ? 0 : name.Has(Says::Agreeing) ? 2 : 1;
}

std::deque<PartItem> ArrangeParts(const std::vector<const PartSlot*>& parts) {
    std::deque<PartItem> items;
    // A deque, and filled before the first link is made: `around` and `held` point into it. The
    // items also point at the slots, which have to outlive them.
    for (const PartSlot* part : parts) items.emplace_back(*part);
    for (PartItem& item : items) FindPlace(item, items);
    FindAlternatives(items);
    return items;
}

}
