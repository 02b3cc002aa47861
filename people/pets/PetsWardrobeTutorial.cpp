/*
 * Runs a lobby lesson while the feature is active and some pet on offer is free for a first-time
 * owner. It leads from the profile widget through the pets button to the free pets in their
 * window, then closes the windows and points at the chosen one.
 */
#include "meta/lessons/Lesson.h"
#include "people/pets/Pets.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

class PetsWindow;
class ProfileRedactorWindow;

namespace {

/// Who has come so far and has no pet yet is led to them, takes one for nothing, and sees it in his hotel.
class PetsWardrobeTutorial : public LobbyStep {
    bool IsWanted() const override { return pets.IsFeatureActive() && !FreeOnes().empty(); }
    std::vector<LessonPlace> FreeOnes() const {
        std::vector<LessonPlace> buttons;
        // The places are the pets' ids, because PetKennel names its button's node after the pet.
        // The pointers lead into the data set, not into the temporary list.
        for (const PetData* pet : pets.OnOffer())
            if (pets.IsFirstFree(pet->id)) buttons.push_back(pet->id.c_str());
        return buttons;
    }
    Task<> Show() override {
        Lesson lesson("pets_wardrobe_tutor");
        const bool hasChosen =
            co_await lesson.Play({{.says = "Pets/PetsTutorial/Hostess_1", .at = {"ProfileWidget"}, .who = TalkerPortrait::Elizabeth},
                                  {.says = "Pets/PetsTutorial/Hostess_2",
                                   .at = {"petsButton"},
                                   .who = TalkerPortrait::Elizabeth,
                                   .window = windowType<ProfileRedactorWindow>},
                                  {.at = FreeOnes(), .window = windowType<PetsWindow>, .isDark = false}});
        // Without a companion there is nothing to point at in the lobby.
        if (!hasChosen || pets.Current().empty()) co_return;
        co_await RealSeconds(1.5);   // it is happy
        windows.HideAllWindows();
        // The wait for the windows ends after five real seconds at the latest.
        const double end = Clock::RealNow() + 5;
        co_await Until([this, end] { return !windows.IsBusy() || Clock::RealNow() > end; });
        co_await lesson.Step({.says = "Pets/PetsTutorial/Bellboy_3", .at = {{"Pet", {1, 1}}}, .tap = LessonTap::Anywhere});
        lesson.End();
    }
    Pets& pets = Inject();
};

const LobbySteps<PetsWardrobeTutorial> lesson;

}

}
