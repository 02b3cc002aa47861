/*
 * Brings a started game to the island with its scripts played and its dialogs heard, so that a
 * test can begin at once with windows and things. The constructor sets language and level, clears
 * the calendar away, sets flags, loads the scene and ends in HearAll. Open goes through HearAll
 * again, so a window is shown over an empty, silent screen.
 */
#pragma once
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "expedition/scene/IslandScene.h"
#include "expedition/scripts/ExpeditionScripts.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"
#include "tests/StartedGame.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

/// Somebody who has heard the first story of the island, with all that stands around it. With SHOTS=FOLDER pictures stay there, in
/// SHOWN=German.
struct IslandGuest : StartedGame {
    IslandGuest() {
        if (const char* language = std::getenv("SHOWN")) game.Get<Texts>().SetLanguage(language);
        game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
        CloseCalendar();
        Frames(3);
        for (const UIActivationSettingsItem& item : Here().data.uiActivationSettingsItems) Main().SetFlag(item.FlagId);
        ExpeditionScripts::SetAllPlayed(Main());
        ExpeditionScripts::SetAllPlayed(Main());
        LoadScene("RoomOne");
        Frames(1);
        HearAll();
    }
    Expedition& Main() { return game.Get<Expeditions>().main; }
    Island& Here() { return *Main().TheIsland(); }
    // The first thing of that name. The name must be on the map, for at(0) throws when nothing is
    // found.
    const Thing& The(const std::string& name) { return *Here().map.Named(name).at(0); }
    int Count(std::string_view item) { return wallet.GetItemCount(item); }
    void Pay(const CashData& reward) { wallet.Payroll(reward, {"test"}); }
    /// Everything up to there is built, and all is cleared.
    void Finish(const std::string& last) {
        // Each pass clears the bushes of zones that are open at that moment. Clearing one zone may
        // open another that the pass has already gone by, so a later pass takes it.
        Here().SetLook(The(last), The(last).Steps());
        for (int zone = 0; zone < 4; ++zone)   // one opens the next
            for (const Thing& thing : Here().map.Things())
                if (thing.kind->is == ThingType::bush && Here().Status(thing.zone) == MapObjectStatusEnum::Open)
                    Here().SetLook(thing, thing.Steps());
    }
    // NextDialog is asked anew after each EndDialog, so a dialog that becomes due through an
    // earlier one is heard too.
    void HearAll() {
        windows.HideAllWindows();
        Frames(0.5);
        while (const IslandDialog* dialog = Here().story.NextDialog()) Here().story.EndDialog(dialog->Id);
        Frames(0.5);
    }
    // HearAll hides the other windows first. The result is dereferenced, so a T must still be the
    // current window after the wait.
    template <class T, class... A> T& Open(A... a) {
        HearAll();
        windows.ShowWindow<T>("test", a...);
        Frames(1.2);
        return *windows.CurrentWindow<T>();
    }
    void Tap(std::string_view name) { EXPECT_TRUE(TapByName(scenes.Stage(), name)) << name; }
    // Does nothing without SHOTS. Both rounds write to the same name, so the second picture is the
    // one that stays.
    void Shoot(const std::string& name) {
        const char* folder = std::getenv("SHOTS");
        for (int time = 0; folder && time < 2; ++time)   // what has just grown is sharp the second time
            screen.SaveScreenshot(scenes.Stage(), std::string(folder) + "/" + name + ".png");
    }

    // Bound before the constructor's body runs, which already needs windows in HearAll.
    WalletController& wallet = game.Get<WalletController>();
    WindowManager& windows = game.Get<WindowManager>();
    Screen screen{false, 1280, 720};
};

}
