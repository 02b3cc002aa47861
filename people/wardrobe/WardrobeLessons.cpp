/*
 * Leads the player through the wardrobe in two lessons, one about clothes and one about a first
 * pet for nothing, and lets either be skipped. A lobby step first says whether it is wanted, then
 * plays its lesson as a coroutine that ends early when a step returns false. Whether it is wanted
 * depends on the saved state and on the pets still free, so a lesson left before its goal is
 * wanted again. The skips set the same flag or take the same free pet without opening a window.
 */
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "engine/time/Clock.h"
#include "messages/FashionFeverProfileData.h"
#include "messages/PlayerState.h"
#include "messages/WardrobeState.h"
#include "meta/lessons/TutorialSkip.h"
#include "people/pets/Pets.h"
#include "people/wardrobe/WardrobeLesson.h"
#include "people/wardrobe/WardrobeWindow.h"
#include "ui/activities/LobbyStep.h"

namespace velmora {

class ProfileRedactorWindow;

/// A top of hers to begin with: the newest of his own that she doesn't wear, or else any that can be tried on.
static std::string FirstTop() {
    const Wardrobe& wardrobe = Inject();
    const Clothes worn = wardrobe.Worn(CharacterType::Riruzo);
    std::string first;
    for (const WardrobePart* top : wardrobe.List(CharacterType::Riruzo, WardrobePartType::Body)) {
        // Standard pieces and what she has on already would change nothing before the mirror.
        if (wardrobe.IsStandard(top->id) || wardrobe.Covers(worn, top->id)) continue;
        // The first candidate stays until one of his own turns up, and a later one of his own
        // replaces an earlier one. With a, B, c, D on the list, capitals being his, first becomes
        // a, B, B and then D. It stays empty if nothing gets past the line above.
        if (first.empty() || wardrobe.Has(top->id)) first = top->id;
    }
    return first;
}

static constexpr const char* Says = "Tutorials/FashionFever_001/Tutorials/Wardrobe/";

// The window opens while the list is being made, before a step is played, so call this right where
// the lesson is to run.
std::vector<LessonStep> TeachWardrobe() {
    WindowManager& windows = Inject();
    const Wardrobe& wardrobe = Inject();
    const std::string top = FirstTop();
    windows.ShowWindow<WardrobeWindow>("wardrobe_tutorial", CharacterType::Riruzo, WardrobePartType::Body);
    std::vector<LessonStep> steps;
    // Without a candidate there is no hanger to point at, and the lesson begins with the next
    // step.
    if (!top.empty()) steps.push_back({.at = {"hangers/" + top}, .window = windowType<WardrobeWindow>});
    // For a top that isn't his the button would ask for crystals or be hidden, so he is told to
    // press it for his own alone.
    if (wardrobe.Has(top)) steps.push_back({.at = {"takeButton"}, .tap = LessonTap::PressesIt});
    steps.push_back({.says = std::string(Says) + "Hostess_1",
                     .who = TalkerPortrait::Elizabeth,
                     .stands = TalkerAnchor::BottomRight,
                     .tap = LessonTap::Anywhere,
                     .window = windowType<WardrobeWindow>});
    steps.push_back({.says = std::string(Says) + "Bellboy_1", .at = {"bellboyTab"}, .stands = TalkerAnchor::BottomRight});
    return steps;
}

namespace {

/// Who has come so far sees what his staff may wear. Not who has learnt it in the Fashion Weeks.
class ShowWardrobeTutorial : public LobbyStep {
    bool IsWanted() const override {
        if (!wardrobe.IsFeatureActive() || !wardrobe.IsUnlocked() || Saved().isSeparateTutorShown) return false;
        const auto& fashion = state.State().fashionFever;
        // Null if the Fashion Weeks hold no such entry. No entry and a false one both count as not
        // learnt.
        const bool* isLearnt = fashion ? fashion->tutors.Find("fashion_fever_wardrobe_tutor") : nullptr;
        return !(isLearnt && *isLearnt);
    }
    Task<> Show() override {
        Lesson lesson("separate_wardrobe_tutor");
        if (!co_await lesson.Step({.says = std::string(Says) + "Wan_2",
                                   .at = {"WardrobeWidgetButton"},
                                   .who = TalkerPortrait::Elizabeth,
                                   .stands = TalkerAnchor::BottomRight,
                                   .tap = LessonTap::Anywhere}))
            co_return;
        if (!co_await lesson.Play(TeachWardrobe())) co_return;
        // Set after the last step, so that whoever breaks off sees the lesson again. The event
        // follows the change that it announces.
        Saved().isSeparateTutorShown = true;
        StateChangedEvent::Fire();
        lesson.End();
    }
    // Makes the record if the save has none yet, so IsWanted can ask before anything was stored.
    state::wardrobe::WardrobeState& Saved() const { return state.State().wardrobe.OrNew(); }
    IStateProvider& state = Inject();
    Wardrobe& wardrobe = Inject();
};

/// Who has come so far and has no pet yet is led to them, takes one for nothing, and sees it in his hotel.
class PetsWardrobeTutorial : public LobbyStep {
    bool IsWanted() const override { return pets.IsFeatureActive() && !FreeOnes().empty(); }
    // Used twice: an empty list means that the lesson isn't wanted, and otherwise these are the
    // hangers that the third step points at.
    std::vector<LessonPlace> FreeOnes() const {
        std::vector<LessonPlace> buttons;
        for (const PetData* pet : pets.OnOffer())
            if (pets.IsFirstFree(pet->id)) buttons.push_back("hangers/" + pet->id);
        return buttons;
    }
    Task<> Show() override {
        Lesson lesson("pets_wardrobe_tutor");
        if (!co_await lesson.Play({{.says = "Pets/PetsTutorial/Hostess_1", .at = {"ProfileWidget"}, .who = TalkerPortrait::Elizabeth},
                                   {.says = "Pets/PetsTutorial/Hostess_2",
                                    .at = {"petsButton"},
                                    .who = TalkerPortrait::Elizabeth,
                                    .window = windowType<ProfileRedactorWindow>},
                                   {.at = FreeOnes(), .window = windowType<WardrobeWindow>, .isDark = false},
                                   {.at = {"takeButton"}, .isDark = false}}))
            co_return;
        lesson.LetPlayerAct(true);   // he may look at all of them, and think twice
        // The wait ends when he has a pet or has closed the window. In the second case the lesson
        // stops here, and it is wanted again as long as a free one is on offer.
        co_await Until([this] { return !pets.Current().empty() || !windows.IsWindowOpened<WardrobeWindow>(); });
        if (pets.Current().empty()) co_return;
        lesson.LetPlayerAct(false);
        co_await RealSeconds(1.5);   // it is happy
        windows.HideAllWindows();
        // At most five seconds of real time, so that windows which stay busy can't hold back the
        // last words.
        const double end = Clock::RealNow() + 5;
        co_await Until([this, end] { return !windows.IsBusy() || Clock::RealNow() > end; });
        co_await lesson.Step({.says = "Pets/PetsTutorial/Bellboy_3", .at = {{"Pet", {1, 1}}}, .tap = LessonTap::Anywhere});
        lesson.End();
    }
    Pets& pets = Inject();
};

const LobbySteps<ShowWardrobeTutorial, PetsWardrobeTutorial> wardrobeLessons;

}

static bool SkipWardrobe() {
    IStateProvider& state = Inject();
    Wardrobe& wardrobe = Inject();
    // IsWanted reads this flag; without it the lesson would still come after the skip.
    state.State().wardrobe.OrNew().isSeparateTutorShown = true;
    wardrobe.SetUnlocked(true);
    return true;
}
static const TutorialSkip skipWardrobe("Wardrobe", {.opens = "Wardrobe", .skip = &SkipWardrobe});

/// Who has none by then gets the first for nothing.
static bool SkipPets() {
    Pets& pets = Inject();
    if (!pets.Received().empty()) return true;
    // Three ways out without a purchase: he has a pet already, which is done; the feature is off,
    // which is not done; or none is free, which is done as well.
    if (!pets.IsFeatureActive()) return false;
    for (const PetData* pet : pets.OnOffer())
        if (pets.IsFirstFree(pet->id)) return pets.Buy(pet->id);
    return true;
}
static const TutorialSkip skipPets("Pets", {.opens = "Pets", .skip = &SkipPets, .isPatient = true});

}
