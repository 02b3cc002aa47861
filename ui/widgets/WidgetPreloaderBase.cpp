/*
 * Keeps one widget in step with a feature. Each check either removes the widget, replaces it when
 * the look has changed, or starts loading one. Loading waits for the content, makes the widget,
 * listens to its own wish to be seen and then tells the listeners. Whether it shows depends on a
 * set of blockers, which has to be empty.
 */
#include "ui/widgets/WidgetPreloaderBase.h"
#include "content/bundles/BundlesController.h"
#include "core/EventManager.h"
#include "core/events/OfferEvents.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"

namespace velmora {

void WidgetPreloaderBase::CheckWidgetLoad() {
    if (!CanDisplay()) {
        loading.Stop();
        Unload();
        EventManager::Fire(Bundle_Widget_State_Changed{this});
        return;
    }
    if (widgetObject && lastSkinId != CurrentSkinId()) Unload();
    // CreateInstance() may lead back here before `widgetObject` is set. The flag then keeps a
    // second widget from being made.
    if (!widgetObject && !isLoading) loading = LoadWidget();
    UpdateWidgetHolderVisibility();
}

/// A widget may change, as soon as it is made, what its place listens to.
Task<> WidgetPreloaderBase::LoadWidget() {
    isLoading = true;
    // The flag falls on the early return after a failed download too, so a later check can try
    // again.
    AtEnd loaded([this] { isLoading = false; });
    // The look may change during the download. Then the content of the new one is fetched as well,
    // and the widget is made only when both agree.
    do {
        lastSkinId = CurrentSkinId();
        if (!lastSkinId.empty() && !co_await bundles.DownloadBundlesForKeyAsync(lastSkinId))
            co_return Log::Warning("WidgetPreloader. Was not able to load widget. Skin:'{0}'", lastSkinId);
    } while (lastSkinId != CurrentSkinId());
    widgetObject = &CreateInstance();
    if (Ref<IWidgetLoadedManager> manager = widgetObject->Get<IWidgetLoadedManager>()) {
        Listen<&WidgetPreloaderBase::OnWidgetVisibleChanged>(manager->OnChangeVisibleStateEvent);
        OnWidgetVisibleChanged();
    }
    UpdateWidgetHolderVisibility();
    OnWidgetLoaded();
    EventManager::Fire(Bundle_Widget_State_Changed{this});
}

void WidgetPreloaderBase::Unload() {
    // The old widget's own wish must not hide the next one. Blockers of other sources stay.
    displayBlockers.erase(this);
    if (!widgetObject) return;
    // The member is emptied first, so whoever asks while the old node is being switched off
    // already finds no widget.
    const Ref<Node> old = std::exchange(widgetObject, {});
    old->SetActive(false);   // where its place is just being shown, it would be switched on once more for a feature that is gone
    old->Destroy();
    OnWidgetUnloaded();
}

void WidgetPreloaderBase::SetVisibleState(const void* source, bool isVisible) {
    if (isVisible) displayBlockers.erase(source);
    else displayBlockers.insert(source);
    UpdateWidgetHolderVisibility();
    OnChangeDisplayBlockers();
}

void WidgetPreloaderBase::OnWidgetVisibleChanged() {
    // The widget's wish is entered under the place itself, as one blocker among others, so another
    // source can still hide it.
    if (widgetObject) SetVisibleState(this, widgetObject->Get<IWidgetLoadedManager>()->IsVisible());
}

void WidgetPreloaderBase::UpdateWidgetHolderVisibility() {
    // Listeners hear only of real changes, not of each check.
    if (!widgetObject || widgetObject->IsActiveSelf() == CanBeVisible()) return;
    widgetObject->SetActive(CanBeVisible());
    OnChangeVisible(CanBeVisible());
}

}
