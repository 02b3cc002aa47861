/*
 * Keeps one container node for the skin views and switches them as scenes load. Show picks a skin
 * by scene and conditions, takes its view from the cache or builds it, and resets the bar; Hide
 * fades the container out. SetProgress goes to the view chosen last, so it has no effect before
 * the first Show. A skin whose bundle is absent starts a download on the side, and the default is
 * shown in its place.
 */
#include "ui/loading/LoadingScreen.h"
#include "content/bundles/BundlesController.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/debug/DebugPage.h"
#include "core/events/SceneEvents.h"
#include "engine/Log.h"
#include "engine/object/Scenes.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Templates.h"
#include "state/conditions/ConditionProvider.h"
#include "state/configs/SettingsEntry.h"
#include "ui/loading/LoadingScreenSkinDataSet.h"
#include "ui/loading/LoadingScreenView.h"
#include <algorithm>

namespace velmora {

static constexpr const char* defaultSkinId = "default";
static constexpr float fading = 0.25f;

static const SettingsEntry<LoadingScreenSkinDataSet> settings("LoadingScreenSkinSettings");
/// Which looks there are, and which the player saw last.
class LoadingScreensDebugPanel : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("Active SkinId: {0}", screen.SkinId());
        for (const LoadingScreenSkinConfigData& skin : skins.DataSet().skinDataList)
            rows.Text("{0}: {1}", skin.skinId,
                      conditions.AreAllConditionsMet(skin.activateConditions) ? "its conditions are met" : "rests");
    }
    LoadingScreen& screen = Inject();
    ApplicationConfig<LoadingScreenSkinDataSet>& skins = Inject();
    ConditionProvider& conditions = Inject();
};
static const DebugPageEntry loadingScreensPage("Loading screens", TypeOf<LoadingScreensDebugPanel>());

static const Installer loadingScreenInstaller("LoadingScreenInstaller", [](Container& c) { c.Single<LoadingScreen>(); });

// The container hangs under the kept node so that it outlives the scene being replaced. It stays
// switched off until the first Show.
LoadingScreen::LoadingScreen() : viewContainer(&scenes.Kept().AddChild("LoadingScreen")) {
    viewContainer->SetActive(false);
    viewContainer->box.flow = Flow::Stack;
    viewContainer->box.grow = 1;
    EventManager::Fire(LoadingScreenAction{LoadingScreenAction::Subject::Initialized});
}

void LoadingScreen::Show(std::string_view sceneName) {
    if (!isVisible) {
        if (currentView) currentView->SetActive(false);
        shownSkinId = ChooseSkin(sceneName);
        currentView = GetView(shownSkinId);
        currentView->ChooseLoader();
        // Forced, because a view is reused and still holds the bar of its last showing.
        currentView->SetProgress(0, true);
        currentView->SetActive(true);
        // A fade left by Hide may still run; its completion would switch the container off under
        // the new picture.
        Tweens::Kill(*viewContainer);
        viewContainer->alpha = 1;
        viewContainer->isInteractable = true;
        viewContainer->BringToFront();
        viewContainer->SetActive(true);
        isVisible = true;
    }
    EventManager::Fire(LoadingScreenAction{LoadingScreenAction::Subject::Shown});
}

void LoadingScreen::Hide() {
    if (isVisible) {
        // The flag drops before the fade ends, so a Show within those 0.25 seconds chooses a skin
        // anew.
        isVisible = false;
        viewContainer->isInteractable = false;
        Tween::Fade(viewContainer, 0, fading).OnComplete([container = viewContainer] { container->SetActive(false); }).Play();
    }
    EventManager::Fire(LoadingScreenAction{LoadingScreenAction::Subject::Hidden});
}

void LoadingScreen::SetProgress(float progress) {
    if (currentView) currentView->SetProgress(progress);
}

float LoadingScreen::DisplayedProgress() const { return currentView ? currentView->DisplayedProgress() : 0; }

std::string LoadingScreen::ChooseSkin(std::string_view sceneName) {
    // The skins come from the configs, so until those are ready the default is the answer.
    if (!configs->AllConfigsReady()) return defaultSkinId;
    for (const LoadingScreenSkinConfigData& skin : skins->DataSet().skinDataList) {
        if (!skin.scenes.empty() && !std::ranges::count(skin.scenes, sceneName)) continue;
        // The first fit decides even when its bundle is absent: the result is then the default,
        // not the next skin in the list.
        if (skin.activateConditions.empty() || conditions->AreAllConditionsMet(skin.activateConditions))
            return IsHere(skin.skinId) ? skin.skinId : defaultSkinId;
    }
    return defaultSkinId;
}

/// Its content is the group of its name; without one, its template is all.
bool LoadingScreen::IsHere(const std::string& skinId) {
    const std::string bundle = bundles->GetDownloadSize(skinId) < 0 ? "loading/" + skinId : skinId;
    if (bundles->IsBundlesForKeyDownloaded(bundle)) return true;
    Task<>& load = activeLoads[skinId];
    // A new entry counts as done, and so does a download that has ended. A failed one is therefore
    // tried again at the next request, while a running one is not started twice.
    if (load.IsDone()) load = DownloadView(skinId, bundle);
    return false;
}

// Both strings are taken by value, because the coroutine goes on after the caller's strings are
// gone.
Task<> LoadingScreen::DownloadView(std::string skinId, std::string bundle) {
    if (!co_await bundles->DownloadBundlesForKeyAsync(bundle))
        Log::Info("[LoadingScreenViewLoader] Couldn't download the bundle: {0}", skinId);
}

Ref<LoadingScreenView> LoadingScreen::GetView(const std::string& skinId) {
    // The reference stays valid through the recursive call below, since inserting into a std::map
    // moves no other entry.
    Ref<LoadingScreenView>& view = views[skinId];
    if (view) return view;
    try {
        view = Templates::Make("loading/" + skinId, *viewContainer).Find<LoadingScreenView>();
        view->SetActive(false);
    } catch (const std::exception& error) {
        // The default has nothing to fall back on; without this line the call below would recurse
        // without end.
        if (skinId == defaultSkinId) throw;
        Log::Error("[LoadingScreen] The skin {0} can't be shown: {1}", skinId, error.what());
        // The default view is stored under the failing skin's id too, so that skin is not built
        // again and the error is logged once.
        view = GetView(defaultSkinId);
    }
    return view;
}

}
