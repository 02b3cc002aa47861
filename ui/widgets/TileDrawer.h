#pragma once
#include "engine/object/Component.h"
#include "engine/ui/Hideaway.h"

namespace velmora {

class Button;
class Image;
class ItemsDisplayLimiter;
class Pointer;
class RestrictedDisplayItemBase;
class Text;
class WindowManager;
struct Tutor_LockState_Changed;

/// The last tile of a column: it shows some of what lies in the drawer, how many of them have something to take, and whether one has news.
class DrawerTile : public Component {
public:
    void Describe(Fields& f) override;

    Ref<Button> button;
    std::vector<Ref<Image>> pictures;
    Ref<Node> mark;
    Ref<Text> markText;
    Ref<Node> newsMark;
};

/// A tile's place in the drawer, with its name.
class DrawerCell : public Component {
public:
    void Describe(Fields& f) override;

    Ref<Node> place;
    Ref<Text> title;
    Ref<RestrictedDisplayItemBase> item;
};

/// Holds the tiles that found no room in their column. They go on working in it. While it is closed it lies behind its own tile, so what
/// flies to one of them flies there.
class TileDrawer : public Component, public Hideaway {
public:
    void Describe(Fields& f) override;

    void Put(RestrictedDisplayItemBase& item);
    void TakeOut(RestrictedDisplayItemBase& item, Node& column);
    void Refresh();
    float RoomForTile(Flow flow) const;
    const Ref<DrawerTile>& Tile() const { return tile; }
    Ref<ItemsDisplayLimiter> column;   // that gives it its tiles

    void Open();
    void Close();
    bool IsOpen() const { return isOpen; }
    bool OpenByTap(Node& stage) override;

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnTap();
    void OnTouch(Vec2 at);
    void OnLesson(const Tutor_LockState_Changed& lesson);
    void PutInOrder();
    void Place();

    Ref<DrawerTile> tile;
    Ref<Node> rows;
    Ref<DrawerCell> cell;   // the sample
    std::vector<Ref<DrawerCell>> cells;
    bool isOpen = false;
    float openness = 0;
    double changedAt = 0;

    Pointer& pointer = Inject();
    WindowManager& windows = Inject();
};

}
