/*
 * Plays a talk whose length is set by the texts themselves, asking for numbered terms until a
 * round finds none and showing each line on the tutor screen.
 */
#include "meta/lessons/Dialogue.h"
#include "core/SceneSingleton.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "meta/lessons/ScreenLock.h"
#include "meta/lessons/TutorScreen.h"

namespace velmora {

static const struct {
    const char* name;
    TalkerData stands;
} speakers[] = {
    {"Bellboy", {.Portrait = TalkerPortrait::Riruzo, .Anchor = TalkerAnchor::BottomRight, .Direction = TalkerDirection::Left}},
    {"Hostess", {.Portrait = TalkerPortrait::Elizabeth, .Anchor = TalkerAnchor::BottomLeft}},
};

Task<> Talk(std::string prefix) {
    Texts& texts = Inject();
    SceneSingleton<TutorScreen> screen;
    ScreenLock others;
    AtEnd silent([&screen] {
        if (screen && screen->IsShown()) screen->HideTutor();
    });
    bool isSaid = true;
    for (int line = 0; std::exchange(isSaid, false); ++line)
        for (const auto& speaker : speakers) {
            TalkerData said = speaker.stands;
            said.Term = Format("{0}{1}/{2}", prefix, speaker.name, line);
            if (!screen || !texts.Has(said.Term)) continue;
            said.ShowTapToContinue = isSaid = true;
            co_await screen->PlayAsync({.TalkerDates = {said}, .Fade = true, .NoFingers = true});
        }
}

}
