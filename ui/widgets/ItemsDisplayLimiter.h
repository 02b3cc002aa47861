#pragma once
#include "engine/draw/Size.h"
#include "engine/object/Component.h"
#include "engine/ui/OptionalParts.h"

namespace velmora {

class TileDrawer;

/// A tile that may hold something for the player. A drawer tells of both, and asks once a second.
class IGivingTile {
public:
    virtual ~IGivingTile() = default;
    /// Here is something to take, now.
    virtual bool HasPresent() = 0;
    /// Something has begun, and its story can be read here.
    virtual bool HasNews() { return false; }
};

/// Something that may have to give way to others where there is little room.
class RestrictedDisplayItemBase : public Component {
public:
    CallbackList<> OnDisplayStateChanged;   // whether it can be shown, or its size

    virtual int DisplayPriority() const = 0;   // higher ones are shown first
    virtual Vec2 SizeView() const = 0;
    virtual bool CanDisplay() const = 0;
    virtual void SetDisplayState(bool isShown) = 0;
    virtual void SetAsLastSibling() = 0;
    /// Its picture and name in a drawer: `pictures/doors/NAME` and the text `Doors/NAME`.
    virtual std::string Door() const { return ""; }

    bool TakesRoom() const { return CanDisplay() && SizeView().y > 0; }
    bool HasPresent() const;
    bool HasNews() const;
};

/// Its node wants to be shown whenever there is room.
class AlwaysDisplayItem : public RestrictedDisplayItemBase {
public:
    void Describe(Fields& f) override;
    int DisplayPriority() const override { return displayPriority; }
    Vec2 SizeView() const override;
    bool CanDisplay() const override { return true; }
    void SetDisplayState(bool isShown) override { SetActive(isShown); }
    void SetAsLastSibling() override { node->BringToFront(); }
    std::string Door() const override { return door; }

private:
    int displayPriority = 0;
    std::string door;
};

/// Shows as many items of its row or column as fit. One that is too long makes way for a shorter one after it.
///
/// With a drawer nothing is hidden: what has no room lies in there. Who stands outside is decided when the column appears, first what has
/// something to take; after that nobody changes places while the player reaches for him, as long as there is room.
class ItemsDisplayLimiter : public Component, public OptionalParts {
public:
    void Describe(Fields& f) override;

    /// Those that stand in it from the start need not be registered.
    void RegisterItem(RestrictedDisplayItemBase& item);
    void UpdateDisplayItems();
    int CountDisplayItems() const { return int(outside.size()); }
    /// By priority; of equal ones the first to come.
    std::vector<Ref<RestrictedDisplayItemBase>> Items();
    /// Its contents have come, and it has decided.
    bool HasSettled() const { return hasSettled; }
    /// Somebody wants to show it to the player.
    void BringOut(const Node& thing);

protected:
    void OnCreate() override;
    void OnEnable() override { Run(Watch()); }

private:
    using Item = Ref<RestrictedDisplayItemBase>;
    Task<> Watch();
    Task<> Settle();
    std::vector<Item> InOrder();
    std::vector<Item> ThatFit(const std::vector<Item>& wanted, float room) const;
    void PutAway(const std::vector<Item>& wanted);
    void PutAwayNewcomers();

    Size limitArea;
    Ref<TileDrawer> drawer;
    std::vector<Item> displayItems;
    std::vector<Item> outside;   // the most important first
    bool hasSettled = false;
};

}
