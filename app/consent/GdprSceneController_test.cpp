/*
 * Plays whole starts of the game, from the scene "Consent" to the menu, and checks what stands on
 * the stage after each tap. A Start builds the services, loads the scene and runs frames; a test
 * then reads the question, taps buttons by node name and looks for the scene "EntryPoint". Two
 * starts share a device through the persistent folder, which such a test sets before the first and
 * keeps until the last has ended. Publisher takes the place of the game's own agreement where a
 * test has to choose the answer itself.
 */
#include "app/GameServices.h"
#include "core/EventManager.h"
#include "core/settings/IAgreement.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/task/Background.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "platform/consent/TcfConsentController.h"
#include "platform/update/ForceUpdateWindowController.h"
#include "shop/TestShop.h"
#include "shop/ads/AdsController.h"
#include "state/configs/RemoteSettingsProvider.h"
#include "ui/windows/AgreementWindow.h"
#include "ui/windows/WindowManager.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Publisher : Object, IAgreement {
    Task<Agreement> ShouldShowAgreementAsync() override {
        if (isDown) throw std::runtime_error("the publisher is silent");
        co_return agreement;
    }
    // A count and not a flag, so that a test would notice an acceptance reported twice.
    void ReportAccepted(bool) override { ++accepted; }
    void RejectPolicy() override { accepted = 0; }
    bool IsAccepted() const override { return accepted; }
    Agreement agreement;
    bool isDown = false;
    int accepted = 0;
};

/// A start of the game, up to the agreement or the menu.
struct Start {
    explicit Start(Publisher& publisher) {
        Folders::SetPersistent(folder / "");
        // Registered before Begin, because the scene's controller injects its IAgreement at the
        // moment it is created.
        own.Single(publisher).As<IAgreement>();
        Begin();
    }
    /// On a device that has been in use before, in a country.
    explicit Start(const char* locale, std::string update = "") {
        // The locale stands for the country. It is set before the scene loads, and the destructor
        // unsets it so that the next Start does not inherit it.
        setenv("LANG", locale, true);
        // The provider lives in `updates`, which is declared before `own` and so outlives the
        // container that refers to it.
        if (!update.empty()) own.Single(updates.emplace(std::move(update))).As<IRemoteSettingsProvider>();
        Begin();
    }
    void Begin() {
        scenes.Load("Consent", true);
        Frames(3);
    }
    ~Start() {
        // Members are still alive here, so the scenes unload while their services exist. The loop
        // walks a copy of the list, which unloading cannot disturb.
        for (Node* scene : std::vector(scenes.Loaded())) scenes.Unload(scene->name);
        Frames(0.05);
        // The quitting flag, the time scale and LANG belong to the process and not to this Start;
        // they are put back for the next one.
        EventManager::isQuitting = false;
        Clock::SetScale(1);
        unsetenv("LANG");
    }
    bool Tap(std::string_view button) {
        // The result is taken before the frames run, so it tells whether the button was there at
        // the time of the tap.
        const bool isPressed = TapByName(scenes.Stage(), button);
        Frames(3);
        return isPressed;
    }
    void Frames(double seconds) {
        // The limit is real time, while each pass hands the loop a step of 1/60 s. At 1 ms a pass,
        // Frames(3) makes about 3000 passes, which is 50 seconds of steps. Background work is
        // awaited before each frame, and the layout comes after it so that the next tap finds the
        // nodes in their places.
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) {
            Background::WaitForAll();
            Loop::Frame(1 / 60.0);
            Layout::Arrange(scenes.Stage(), {0, 0, 1920, 1080});
        }
    }
    std::string Question() const {
        Ref<AgreementWindow> window = scenes.Stage().Find<AgreementWindow>(false);
        // Without a window the text is empty, so a comparison fails instead of reading through
        // null.
        return window ? window->node->FindNode("text")->box.text : "";
    }
    bool IsInMenu() const { return bool(scenes.Find("EntryPoint")); }

    struct Updates : RemoteSettingsProvider {
        explicit Updates(std::string text) : text(std::move(text)) {}
        // Other keys get an empty text, so the test decides about the update and nothing else.
        Task<std::string> GetStringAsync(std::string key) override { co_return key == "ForceUpdateDataAndroid" ? text : ""; }
        std::string text;
    };
    LogRecorder log;
    TemporaryFolder folder;
    GameServices game;
    std::optional<Updates> updates;
    Container own;
    Scenes& scenes = game.Get<Scenes>();
};

}

TEST(Consent, IsAskedForWhenThePublisherWantsIt) {
    struct {
        Agreement agreement;
        const char* question;
    } cases[] = {
        {{AgreementReason::Initial, 1'700'000'000}, "Before the first guests"},
        {{AgreementReason::VersionUpdate, 0}, "We have changed our rules."},
        {{AgreementReason::PublisherUpdate, 1'700'000'000}, "We changed our rules on "},
    };
    for (const auto& [agreement, question] : cases) {
        Publisher publisher;
        publisher.agreement = agreement;
        Start start(publisher);
        // Only the beginning is compared; what follows "on " in the third text is left open.
        EXPECT_TRUE(start.Question().starts_with(question)) << start.Question();
        EXPECT_FALSE(start.IsInMenu());
        // Three seconds of showing the window must not count as consent; only the tap below may.
        EXPECT_EQ(publisher.accepted, 0);
        EXPECT_TRUE(TapByName(start.scenes.Stage(), "okButton"));
        start.Frames(3);
        EXPECT_TRUE(start.IsInMenu());
        EXPECT_EQ(publisher.accepted, 1);
    }
}

TEST(Consent, IsNotAskedForTwice) {
    Publisher publisher;
    Start start(publisher);
    EXPECT_TRUE(start.IsInMenu());
    EXPECT_EQ(publisher.accepted, 0);
}

TEST(Consent, EndsTheGameWhenNobodyKnowsWhetherItIsNeeded) {
    Publisher publisher;
    publisher.isDown = true;
    Start start(publisher);
    // No answer is not taken for a yes: the game quits and the menu stays closed.
    EXPECT_TRUE(ApplicationDisabler::IsQuitting());
    EXPECT_FALSE(start.IsInMenu());
}

TEST(Consent, AsksAboutAdvertisementsOnceAndOnlyWhereTheLawHasTheRule) {
    struct {
        const char* locale;
        std::vector<const char*> taps;
        bool isAsked, showsAds;
    } cases[] = {{"en_US.UTF-8", {}, false, true},
                 {"C.UTF-8", {}, false, true},
                 {"de_DE.UTF-8", {}, true, true},
                 {"fr_FR.UTF-8", {"detailsButton"}, true, false},
                 {"en_GB.UTF-8", {"detailsButton", "goalCookiesView"}, true, true},
                 {"it_IT.UTF-8", {"detailsButton", "goalPersonalizedAdsView", "goalCookiesView"}, true, false}};
    // Confirming at once allows advertisements (Germany). Opening the details and switching
    // nothing on refuses them (France), the cookies alone allow them (Britain), and the cookies
    // tapped after the personalized ads end in a refusal (Italy).
    for (const auto& [locale, taps, isAsked, showsAds] : cases) {
        SCOPED_TRACE(locale);
        TemporaryFolder device;
        Folders::SetPersistent(device / "");
        Disk killed;
        {
            Start first(locale);
            EXPECT_FALSE(first.IsInMenu());
            for (const char* button : taps) EXPECT_TRUE(first.Tap(button)) << button;
            if (!isAsked) EXPECT_FALSE(first.Tap("detailsButton"));
            EXPECT_TRUE(TapByName(first.scenes.Stage(), "okButton"));
            // One frame is all the game gets before its disk is copied, so the answer has to be
            // saved by then, as for a player who kills the game at once.
            Loop::Frame(1 / 60.0);
            killed = ReadDisk();
        }
        // Undoes whatever `first` wrote while it was ending.
        WriteDisk(killed);
        Start second(locale);
        EXPECT_TRUE(second.IsInMenu());
        TcfConsentController& consent = second.game.Get<TcfConsentController>();
        EXPECT_EQ(consent.IsConsentRequired(), isAsked);
        EXPECT_EQ(consent.MayShowAds(), showsAds);
        EXPECT_EQ(second.game.Get<AdsController>().AreOff(), !showsAds);
        if (!isAsked) continue;
        // The opposite answer has to take effect at once, without another start.
        consent.Answer(!showsAds, false);
        EXPECT_EQ(consent.MayShowAds(), !showsAds);
    }
}

TEST(Consent, AsksAloneWhereTheRuleIsNewForThePlayer) {
    TemporaryFolder device;
    Folders::SetPersistent(device / "");
    { EXPECT_TRUE(Start("en_US.UTF-8").Tap("okButton")); }
    // The first Start was a temporary and has ended by here, so the two never overlap. Only the
    // country has changed.
    Start moved("de_DE.UTF-8");
    EXPECT_FALSE(moved.IsInMenu());
    // The rules were accepted in the first start, so their node is switched off and the
    // advertisements are the only question.
    EXPECT_FALSE(moved.scenes.Stage().FindNode("rules")->IsActive());
    EXPECT_TRUE(moved.Tap("okButton"));
    EXPECT_TRUE(moved.IsInMenu());
}

TEST(AgeGate, LetsNobodyInBelowTheAgeUntilTheStoreSaysMore) {
    TemporaryFolder device;
    Folders::SetPersistent(device / "");
    const std::string file = device / "age_range.json";
    WriteWhole(file, R"({"UserLegalStatus": "Supervised", "AgeLower": 12})");
    Start start("de_DE.UTF-8");
    EXPECT_TRUE(start.Tap("retryButton"));
    EXPECT_FALSE(start.scenes.Stage().FindNode("okButton"));
    // Rewritten while the game runs, so the retry has to read the file anew: 12 was held back, 13
    // goes on to the agreement.
    WriteWhole(file, R"({"UserLegalStatus": "Supervised", "AgeLower": 13})");
    EXPECT_TRUE(start.Tap("retryButton"));
    EXPECT_FALSE(start.Tap("detailsButton"));   // nobody asks a child about advertisements
    EXPECT_TRUE(start.Tap("okButton"));
    EXPECT_TRUE(start.IsInMenu());
}

TEST(ForceUpdate, LeavesOnlyTheWayToTheStore) {
    TemporaryFolder device;
    Folders::SetPersistent(device / "");
    { EXPECT_TRUE(Start("C").Tap("okButton")); }
    for (int start = 0; start < 2; ++start) {   // also for who has ended the game meanwhile
        Start old("C", "ActualAppVersion=99.0 MinAppVersion=98.0 ReleaseDateDd_mm_yyyy=18_12_2026");
        WindowManager& windows = old.game.Get<WindowManager>();
        EXPECT_FALSE(old.Tap("playButton"));
        EXPECT_TRUE(old.Tap("updateButton"));
        // Neither the back key nor a click beside the window may close it.
        old.game.Get<Pointer>().BackKey();
        windows.TryToHideByBackgroundClick();
        old.Frames(2);
        ASSERT_TRUE(windows.CurrentWindow<ForceUpdateWindowController>());
        const std::string said = windows.CurrentWindow<ForceUpdateWindowController>()->node->FindNode("label")->box.text;
        EXPECT_NE(said.find("velmora.example/store"), said.npos) << "no browser opens here";
        EXPECT_FALSE(ApplicationDisabler::IsQuitting());
    }
    // With a minimum of 0.9 the same device gets through to the menu again.
    Start current("C", "ActualAppVersion=1.0.0 MinAppVersion=0.9 ReleaseDateDd_mm_yyyy=18_12_2020");
    EXPECT_TRUE(current.Tap("playButton"));
}

}
