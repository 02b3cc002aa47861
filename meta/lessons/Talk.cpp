/*
 * Lets speakers say their numbered lines by turns on the tutor screen, waiting for each line to be
 * played. One running count gives both the speaker and the number of his line; who has none is
 * passed over.
 */
#include "meta/lessons/Talk.h"
#include "core/SceneSingleton.h"
#include "engine/AtEnd.h"
#include "engine/asset/Texts.h"
#include "meta/lessons/TutorScreen.h"

namespace velmora {

// Needs at least one speaker, as the turn is taken modulo their number.
Task<> Talk(std::vector<Speaker> speakers) {
    Texts& texts = Inject();
    SceneSingleton<TutorScreen> screen;
    AtEnd silent([&screen] {   // also when the window closes in which they stand
        if (screen && screen->IsShown()) screen->HideTutor();
    });
    bool wasSilent = false;
    for (std::size_t turn = 0; screen; ++turn) {
        const Speaker& speaker = speakers[turn % speakers.size()];
        const std::string term = speaker.lines + std::to_string(turn / speakers.size());
        const bool isSilent = !texts.Has(term), isLast = &speaker == &speakers.back();
        // With two speakers this is a whole round of silence. After three lines against two, turns
        // 5 and 6 are silent, and turn 7 ends the talk.
        if (isSilent && wasSilent && isLast) co_return;
        wasSilent = isSilent;
        if (isSilent) continue;
        // Anchors go three to a row, so a remainder of 2 is the right column. There he has to look
        // left.
        const bool isAtRight = int(speaker.stands) % 3 == 2;
        co_await screen->PlayAsync({.TalkerDates = {{.Term = term,
                                                     .Portrait = speaker.who,
                                                     .Anchor = speaker.stands,
                                                     .Position = speaker.shift,
                                                     .Direction = isAtRight ? TalkerDirection::Left : TalkerDirection::Right,
                                                     .ShowTapToContinue = true}},
                                    .NoFingers = true});
    }
}

Task<> Talk(std::string lines, float below) {
    return Talk({{lines + "Bellboy/", TalkerPortrait::Riruzo, TalkerAnchor::Right, {0, below}},
                 {lines + "Hostess/", TalkerPortrait::Elizabeth, TalkerAnchor::Left, {0, below}}});
}

}
