#pragma once
#include "engine/object/Component.h"
#include <functional>

namespace velmora {

/// A long list of equal things, below each other or in lines, of which only those in sight exist.
/// Its node has a `maxHeight`; with the flow "Wrap" several stand beside each other. With the flow "Row" and a `maxWidth`
/// it runs from left to right.
class ScrollList : public Component {
public:
    /// `fill` shows the item of an index in a copy of the sample; the copies are used again for others.
    template <class T> void Show(int count, T& sample, std::function<void(T& copy, int index)> fill) {
        Begin(count, *sample.node, [fill = std::move(fill)](Node& copy, int index) { fill(*copy.Get<T>(), index); });
    }
    /// Items of different heights. Stands until the next Show.
    void SetHeights(std::function<float(int index)> heightOf);
    /// Stands above the items and scrolls with them, from the next Show on.
    void SetHeader(Ref<Node> newHeader) { header = std::move(newHeader); }
    /// Fills those in sight again.
    void Refresh();
    void ScrollTo(int index);   // as near to the middle as it goes
    void ScrollToEnd();
    float ScrollOf(int index) const;   // how far it is scrolled then
    /// The item in the middle, or the nearest.
    int CentredItem() const;
    int Count() const { return count; }
    float StartOf(int index) const { return lineTops[std::size_t(index / columns)]; }   // from the beginning of all
    float& Scrolled() const;                                                            // in its direction
    float Length() const;                                                               // of what can be seen
    /// The copy that shows it; nothing when it is out of sight.
    Ref<Node> ItemAt(int index) const;

private:
    struct Item {
        Ref<Node> node;
        int index;
    };
    void OnLateUpdate() override;
    bool IsRow() const;
    void Begin(int newCount, Node& newSample, std::function<void(Node&, int)> newFill);
    void PlaceLines();
    void Update();
    void PutInPlace(Item& item, int index);

    int count = 0, columns = 1;
    Vec2 itemSize;
    Ref<Node> sample, header, room;   // as long as all of it
    std::function<void(Node&, int)> fill;
    std::function<float(int)> heightOf;
    std::vector<float> lineTops;   // where each begins, and the end of the last
    std::vector<Item> items;
};

}
