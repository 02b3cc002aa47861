#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include <set>
#include <string>

namespace velmora {

class BundlesController;

/// A widget that says itself whether it wants to be seen.
class IWidgetLoadedManager {
public:
    virtual ~IWidgetLoadedManager() = default;
    virtual bool IsVisible() const = 0;
    CallbackList<> OnChangeVisibleStateEvent;
};

/// The place of a widget whose feature comes and goes, anywhere in a scene or window. While the feature runs it fetches the content of
/// its present look and makes the widget; with another look it makes another one.
///
///     class PetShowButtonPlace : public WidgetPreloaderBase {
///         bool IsFeatureActive() const override { return pets.IsActive(); }
///         std::string CurrentSkinId() const override { return pets.SkinId(); }
///         Node& CreateInstance() override { return *Templates::MakeView<PetShowButton>(*node).node; }
///
/// It calls CheckWidgetLoad() when it is enabled and whenever an answer may be another one.
class WidgetPreloaderBase : public Component {
public:
    void CheckWidgetLoad();
    /// False hides the widget for as long as this source wants.
    void SetVisibleState(const void* source, bool isVisible);

    bool CanDisplay() const { return IsFeatureActive(); }
    bool CanBeVisible() const { return displayBlockers.empty() && widgetObject; }
    const Ref<Node>& WidgetObject() const { return widgetObject; }
    CallbackList<> OnWidgetLoaded, OnWidgetUnloaded, OnChangeDisplayBlockers;
    CallbackList<bool> OnChangeVisible;

protected:
    virtual bool IsFeatureActive() const = 0;
    /// A group of content; empty: it came with the game.
    virtual std::string CurrentSkinId() const { return ""; }
    virtual Node& CreateInstance() = 0;

    void OnEnable() override { CheckWidgetLoad(); }
    void OnDestroy() override { loading.Stop(); }

private:
    Task<> LoadWidget();
    void Unload();
    void UpdateWidgetHolderVisibility();
    void OnWidgetVisibleChanged();

    BundlesController& bundles = Inject();
    Ref<Node> widgetObject;
    std::string lastSkinId;
    std::set<const void*> displayBlockers;
    Task<> loading;
    bool isLoading = false;
};

}
