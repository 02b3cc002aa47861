#pragma once
#include "engine/record/Fields.h"
#include <vector>

namespace velmora {

class Node;

/// What staff carry, stations give and guests want, by its key: "juice".
class ItemType {
public:
    std::string key;

    ItemType(std::string key = "") : key(std::move(key)) {}
    bool IsEmpty() const { return key.empty(); }
    bool operator==(const ItemType&) const = default;
    void DescribeValue(Fields& f) { f.Value(key); }

    /// A new one below the parent, made from its template; null when there is none.
    Node* Instantiate(Node& parent) const;
    std::string Icon() const;   // a picture; blank when nobody knows it
    bool IsFood() const;
    std::string Ghost() const;   // a template that stands for it where it is awaited
};

}
