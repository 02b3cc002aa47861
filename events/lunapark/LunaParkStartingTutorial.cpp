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
    return park.WindowShowed() && !park.IsTimeOver() && !(isSeen && *isSeen);
}

static LessonStep Bellboy(int line, std::vector<LessonPlace> at = {}, LessonTap tap = LessonTap::Anywhere) {
    return {.says = Format("Tutorials/VedaDedoTutorial/Bellboy_{0}/Text", line),
            .at = std::move(at),
            .stands = TalkerAnchor::BottomLeft,
            .tap = tap};
}

Task<> LunaParkStartingTutorial::Show(Ref<LunaParkLobbyWindow> lobby) {
    const int gate = park.CurrentPin() - park.PinInMilestone(park.CurrentPin());
    Lesson lesson(TutorialId);
    if (!co_await lesson.Play({Bellboy(1), Bellboy(2, {lobby->Map().GetPinUI(park.LastPin(gate)).node}), Bellboy(3),
                               Bellboy(4, {lobby->Map().GetPinUI(gate).node})}))
        co_return;
    park.Saved().tutors[TutorialId] = true;
    StateChangedEvent::Fire();
    LessonStep play = Bellboy(7, {menu->PlayButtonWidget()->node->FindNode("playButton")}, LessonTap::OnIt);
    play.isLast = true;
    co_await lesson.Step(play);
}

}
