#pragma once
#include "engine/draw/Size.h"
#include "engine/object/Component.h"

namespace velmora {

/// Something that may have to give way to others where there is little room.
class RestrictedDisplayItemBase : public Component {
public:
    CallbackList<> OnDisplayStateChanged;   // whether it can be shown, or its size

    virtual int DisplayPriority() const = 0;   // higher ones are shown first
    virtual Vec2 SizeView() const = 0;
    virtual bool CanDisplay() const = 0;
    virtual void SetDisplayState(bool isShown) = 0;
    virtual void SetAsLastSibling() = 0;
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

private:
    int displayPriority = 0;
};

/// Shows as many items of its row or column as fit. One that is too long makes way for a shorter one after it.
class ItemsDisplayLimiter : public Component {
public:
    void Describe(Fields& f) override;

    /// Those that stand in it from the start need not be registered.
    void RegisterItem(RestrictedDisplayItemBase& item);
    void UnRegisterItem(RestrictedDisplayItemBase& item);
    virtual void UpdateDisplayItems();
    int CountDisplayItems() const { return countDisplayItems; }

protected:
    void OnCreate() override;
    void OnEnable() override { Run(Watch()); }

    std::vector<Ref<RestrictedDisplayItemBase>> Items();   // by priority; of equal ones the first to come

private:
    Task<> Watch();

    Size limitArea;   // in a window of the usual shape
    std::vector<Ref<RestrictedDisplayItemBase>> displayItems;
    int countDisplayItems = 0;
};

/// The same where there is always room.
class ItemsDisplayLimiterStub : public ItemsDisplayLimiter {
public:
    void UpdateDisplayItems() override;
};

}
