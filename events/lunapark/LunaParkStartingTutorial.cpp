/*
 * Plays the bellboy's lesson in the park's lobby and notes in the save that it was seen. IsDue
 * reads that note, which the model clears when a new park starts. Show first explains the stretch
 * the car is on, then saves, and only for a car still at the start goes on to the play button.
 */
#include "events/lunapark/LunaParkStartingTutorial.h"
#include "core/events/StateEvents.h"
#include "events/lunapark/LunaParkLobbyWindow.h"
#include "events/lunapark/LunaParkMapController.h"
#include "events/lunapark/LunaParkModel.h"
#include "messages/LunaParkData.h"
#include "meta/lessons/Lesson.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/lobby/PlayButtonWidget.h"

namespace velmora {

static const std::string TutorialId = "luna_park_starting_tutor";

bool LunaParkStartingTutorial::IsDue() const {
    const bool* isSeen = park.Saved().tutors.Find(TutorialId);
    // No entry and an entry of false both mean that he has not seen it.
    return park.IsOpen() && !park.IsTimeOver() && !(isSeen && *isSeen);
}

/// He stands where he covers nothing that he speaks of.
static LessonStep Bellboy(int line, TalkerAnchor stands, std::vector<LessonPlace> at = {}) {
    return {.says = Format("Tutorials/VedaDedoTutorial/Bellboy_{0}/Text", line),
            .at = std::move(at),
            .stands = stands,
            .tap = LessonTap::Anywhere};
}

Task<> LunaParkStartingTutorial::Show(Ref<LunaParkLobbyWindow> lobby) {
    // Pin 6, two past its gate, gives 6 - 2 = 4.
    const int gate = park.CurrentPin() - park.PinInMilestone(park.CurrentPin());
    Lesson lesson(TutorialId);
    // A lesson that is broken off returns before anything is noted, so it stays due.
    if (!co_await lesson.Play({Bellboy(1, TalkerAnchor::BottomRight),
                               Bellboy(2, TalkerAnchor::BottomLeft, {{lobby->Map().GetPinUI(park.LastPin(gate)).node, {1.5f, 2}}}),
                               Bellboy(3, TalkerAnchor::BottomRight),
                               Bellboy(4, TalkerAnchor::BottomRight, {{lobby->Map().GetPinUI(gate).node, {1.5f, 2}}})}))
        co_return;
    park.Saved().tutors[TutorialId] = true;
    StateChangedEvent::Fire();
    if (park.Place() > 0) co_return lesson.End();   // first the car drives, and Play rests
    LessonStep play = Bellboy(7, TalkerAnchor::Right, {menu->PlayButtonWidget()->node->FindNode("playButton")});
    play.tap = LessonTap::OnIt;
    play.isLast = true;
    co_await lesson.Step(play);
}

}
