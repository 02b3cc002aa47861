#pragma once
#include "engine/draw/Size.h"
#include "engine/ui/LayoutGroup.h"

namespace velmora {

/// Children of different sizes in rows that are as high as their highest, or in columns.
class CustomFlowLayoutGroup : public LayoutGroup {
public:
    void Describe(Fields& f) override;
    Vec2 SizeOf(const LayoutItems& items) const override;
    void Place(LayoutItems& items, Vec2 room) override;

    Size cellSize{100, 100};   // says where the first one stands, as the box's `align` wants it; it resizes none
    Size spacing;
    bool horizontal = true;

private:
    float GetPreferredWidth(const LayoutItems& items) const;
    Vec2 Start(int count, Vec2 room) const;
};

/// Children along the upper half of an ellipse around the group's middle, never on its ends.
class SemiEllipseLayout : public LayoutGroup {
public:
    void Describe(Fields& f) override;
    Vec2 SizeOf(const LayoutItems&) const override { return {2 * SemiMajorAxis, 2 * SemiMinorAxis}; }
    void Place(LayoutItems& items, Vec2 room) override;

    float SemiMajorAxis = 0, SemiMinorAxis = 0;
};

/// One to nine rewards in an arc high above the group's middle, each number of them placed by hand.
class ManualSemiEllipseLayout : public LayoutGroup {
public:
    Vec2 SizeOf(const LayoutItems&) const override { return {}; }
    void Place(LayoutItems& items, Vec2 room) override;

private:
    std::size_t scaledFor = 0;
};

/// Gives one node the size of another, within limits.
class RectSizeTranslater : public Component {
public:
    void Describe(Fields& f) override;

private:
    void OnLateUpdate() override;

    Ref<Node> fromTransform, toTransform;
    Size maxSize, minSize;   // 0: no limit; the least goes before the most
};

}
