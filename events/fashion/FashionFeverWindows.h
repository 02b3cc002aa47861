#pragma once
#include "engine/time/DateTime.h"
#include "events/fashion/FashionFeverModel.h"
#include "ui/windows/AgreeWindowBase.h"
#include "ui/windows/TournamentInfoWindow.h"

namespace velmora {

class BuffController;
class Person;
class PrettyTimer;

/// What a hotel of the Fashion Weeks looks like.
std::string FashionFeverHotelPicture(int hotel);
/// Chests are hat boxes, and in each of them somebody lives.
std::string HatBox(int chest);

/// Tells something of the Fashion Weeks, and how long it lasts.
class FashionFeverTimedWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    virtual TimeSpan TimeLeft() const { return event.EventEndTimeSpan(); }
    FashionFeverModel& event = Inject();

private:
    Ref<PrettyTimer> timer;
};

/// They begin. Its button leads there.
class FashionFeverAnnouncementWindow : public FashionFeverTimedWindow {
    void OnAgreeButtonClick() override;
};

/// All chests are open.
class FashionFeverWinWindow : public FashionFeverTimedWindow {};

/// Today all tasks pay more.
class FashionFeverFreeBuffWindow : public FashionFeverTimedWindow {
    TimeSpan TimeLeft() const override;
    BuffController& buffs = Inject();
};

class FashionFeverEndWindow : public AgreeWindowBase {};

class FashionFeverRulesWindow : public TournamentInfoWindow {
public:
    void Setup() { TournamentInfoWindow::Setup("FashionFever"); }
};

/// A scene of the story: two of them stand before a hotel and talk. A tap leads on.
class FashionFeverCutsceneWindow : public WindowController {
public:
    FashionFeverCutsceneWindow() { isClosingByBackground = true; }   // a tap anywhere leads on
    void Describe(Fields& f) override;
    /// Lines are the texts SCENE/0/WHO, SCENE/1/WHO and so on.
    void Setup(int hotel, std::string scene);
    void BackgroundClicked() override { ShowLine(line + 1); }

private:
    void ShowLine(int number);
    std::size_t PlaceFor(bool isMoth) const;

    std::string scene;
    int line = 0;
    std::size_t speaker = 0;   // his place
    Ref<Node> background, moth;
    std::vector<Ref<Person>> people;   // at the left and at the right
    std::vector<Ref<Node>> bubbles;    // beside them
    std::vector<Ref<Text>> speeches;
    std::vector<std::string> standing;   // who is where
    Texts& texts = Inject();
};
class FashionFeverStartCutsceneWindow : public FashionFeverCutsceneWindow {};
class FashionFeverWinCutsceneWindow : public FashionFeverCutsceneWindow {};

}
