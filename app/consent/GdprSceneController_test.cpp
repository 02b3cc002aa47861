#include "app/GameServices.h"
#include "core/EventManager.h"
#include "core/settings/IAgreement.h"
#include "core/utils/ApplicationDisabler.h"
#include "engine/LogRecorder.h"
#include "engine/Loop.h"
#include "engine/file/Folders.h"
#include "engine/file/TemporaryFolder.h"
#include "engine/object/Scenes.h"
#include "engine/task/Background.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "ui/windows/AgreementWindow.h"
#include <gtest/gtest.h>

namespace velmora {

namespace {

struct Publisher : Object, IAgreement {
    Task<Agreement> ShouldShowAgreementAsync() override {
        if (isDown) throw std::runtime_error("the publisher is silent");
        co_return agreement;
    }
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
        own.Single(publisher).As<IAgreement>();
        scenes.Load("Consent", true);
        Frames(3);
    }
    ~Start() {
        for (Node* scene : std::vector(scenes.Loaded())) scenes.Unload(scene->name);
        Frames(0.05);
        EventManager::isQuitting = false;
        Clock::SetScale(1);
    }
    void Frames(double seconds) {
        for (double end = Clock::RealNow() + seconds; Clock::RealNow() < end;) {
            Background::WaitForAll();
            Loop::Frame(1 / 60.0);
            Layout::Arrange(scenes.Stage(), {0, 0, 1920, 1080});
        }
    }
    std::string Question() const {
        Ref<AgreementWindow> window = scenes.Stage().Find<AgreementWindow>(false);
        return window ? window->node->FindNode("text")->box.text : "";
    }
    bool IsInMenu() const { return bool(scenes.Find("EntryPoint")); }

    LogRecorder log;
    TemporaryFolder folder;
    GameServices game;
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
        {{AgreementReason::PublisherUpdate, 1'700'000'000}, "We have changed our rules on "},
    };
    for (const auto& [agreement, question] : cases) {
        Publisher publisher;
        publisher.agreement = agreement;
        Start start(publisher);
        EXPECT_TRUE(start.Question().starts_with(question)) << start.Question();
        EXPECT_FALSE(start.IsInMenu());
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
    EXPECT_TRUE(ApplicationDisabler::IsQuitting());
    EXPECT_FALSE(start.IsInMenu());
}

}
