/*
 * Declares the plate for one held resource and the window that fills a pool of such plates. A
 * plate knows its id and sends it out through callbacks, so the window can answer without asking
 * which plate was pressed.
 */
#pragma once
#include "expedition/windows/IslandWindow.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

class Image;
class Text;
class WalletController;

/// A resource in the bag. Where there is more of it can be asked, once it is selected.
class ResourcePlateView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const std::string& resource, int amount, bool canLookUp);
    void SetSelected(bool isSelected);
    const std::string& Resource() const { return resource; }
    CallbackList<std::string> OnSelect, OnLookUp;

protected:
    void OnCreate() override;

private:
    void Select() { OnSelect(resource); }
    void LookUp() { OnLookUp(resource); }

    std::string resource;
    bool canLookUp = false;
    Ref<Button> plate, lookUpButton;
    Ref<Image> icon;
    Ref<Text> resourceName, amountText;
    Ref<Node> selectionFrame;
};

/// All that she carries.
class ExpeditionInventoryWindow : public IslandWindow {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    bool CanFocusOnResource(const std::string& resource) const;
    void Refresh();
    void Select(const std::string& resource);
    void LookUp(const std::string& resource);

    // Empty while nothing is selected. It is an id and not a plate, since a plate may stand for
    // another resource after the next Refresh.
    std::string selected;
    // The pattern that is handed to the pool whenever plates are needed.
    Ref<ResourcePlateView> sample;
    Ref<Node> emptyText;
    PooledObjectsCollection<ResourcePlateView> plates;
    WalletController& wallet = Inject();
};

}
