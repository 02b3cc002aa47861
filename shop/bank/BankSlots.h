#pragma once
#include <vector>

namespace velmora {

/// Lots of the bank that stand together: a big one alone, or several small ones.
struct BankSlot {
    bool isBig = false;
    std::vector<int> lots;   // by their index
    bool operator==(const BankSlot&) const = default;
};

/// Big lots first, then the others, each as soon as there is room for it. A slot that was left is not filled up.
std::vector<BankSlot> Arrange(const std::vector<int>& sizes, int capacity);

}
