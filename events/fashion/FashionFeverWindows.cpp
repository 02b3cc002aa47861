#include "events/fashion/FashionFeverWindows.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Text.h"
#include "events/fashion/FashionFeverHotel.h"
#include "state/wallet/BuffController.h"
#include "ui/people/Person.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowClass.h"
#include <array>

namespace velmora {

static const WindowClass<FashionFeverAnnouncementWindow> announcement;
static const WindowClass<FashionFeverWinWindow> won;
static const WindowClass<FashionFeverFreeBuffWindow> freeBuff;
static const WindowClass<FashionFeverEndWindow> end;
static const WindowClass<FashionFeverRulesWindow> rules;
static const WindowClass<FashionFeverStartCutsceneWindow> startCutscene;
static const WindowClass<FashionFeverWinCutsceneWindow> winCutscene;

// A number out of range gets the nearest picture: -1 shows the first, 7 the third.
std::string FashionFeverHotelPicture(int hotel) {
    static constexpr std::array pictures{"pictures/hotels/ThimbleHouse", "pictures/hotels/VillaVoile", "pictures/hotels/GrandVelvet"};
    return pictures[std::size_t(std::clamp(hotel, 0, 2))];
}

std::string HatBox(int chest) {
    static constexpr std::array pictures{"pictures/fashion/hatbox-pink", "pictures/fashion/hatbox-lilac", "pictures/fashion/hatbox-plum"};
    return pictures[std::size_t(std::clamp(chest, 0, 2))];
}

void FashionFeverTimedWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(timer));
}

void FashionFeverTimedWindow::OnEnable() {
    AgreeWindowBase::OnEnable();
    // The end of the event closes the window even where TimeLeft counts something else, such as a
    // buff.
    Listen<&FashionFeverTimedWindow::ForceHide>(event.OnTimeOver);
    timer->CountDown([this] { return TimeLeft(); });
}

void FashionFeverAnnouncementWindow::OnAgreeButtonClick() {
    FashionFeverTimedWindow::OnAgreeButtonClick();
    FashionFeverHotel& hotel = Inject();
    hotel.Enter();
}

TimeSpan FashionFeverFreeBuffWindow::TimeLeft() const { return buffs.BuffTimer(BuffName::FashionFeverWechselMultFree); }

// Scenes of the story

namespace {

struct Actor {
    const char *name, *look;   // a file of assets/people
};
// ShowLine takes the first of these with a text for the number, so their order matters if two have
// one. An empty look marks the moth, which is a node of its own.
constexpr Actor actors[] = {
    {"Plissee", "madame-plissee"}, {"Beige", "mister-beige"}, {"Bellboy", "bellboy"}, {"Hostess", "hostess"}, {"Oth", ""}};
}

void FashionFeverCutsceneWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(background, moth, people, bubbles, speeches));
}

void FashionFeverCutsceneWindow::Setup(int hotel, std::string itsScene) {
    scene = std::move(itsScene);
    background->box.sprite = FashionFeverHotelPicture(hotel);
    // An empty name is a free place. PlaceFor reads places 0 and 1, so there must be at least two
    // people.
    standing.assign(people.size(), "");
    moth->SetActive(false);
    for (const Ref<Person>& person : people) person->SetActive(false);
    ShowLine(0);
}

/// Who speaks for the first time takes a free place, or that of whoever has been silent for longer. The moth keeps its own.
std::size_t FashionFeverCutsceneWindow::PlaceFor(bool isMoth) const {
    if (isMoth) return 1;
    if (standing[0].empty() || standing[1] == "Oth") return 0;
    // With Plissee at 0 and Beige at 1 speaking last, the Hostess gets 1 - 1 = 0.
    return standing[1].empty() ? 1 : 1 - speaker;
}

void FashionFeverCutsceneWindow::ShowLine(int number) {
    line = number;
    for (const Actor& actor : actors) {
        const std::string term = Format("{0}/{1}/{2}", scene, number, actor.name);
        if (!texts.Has(term)) continue;
        const bool isMoth = !*actor.look;
        const auto known = std::ranges::find(standing, actor.name);
        const std::size_t place = known != standing.end() ? std::size_t(known - standing.begin()) : PlaceFor(isMoth);
        speaker = place;
        if (known == standing.end()) {
            standing[place] = actor.name;
            // The moth may take the place of somebody who stands there, and then that person has
            // to go.
            people[place]->SetActive(!isMoth);
            if (isMoth) moth->SetActive(true);
            else people[place]->SetLook({actor.look});
        }
        for (std::size_t i = 0; i < bubbles.size(); ++i) bubbles[i]->SetActive(i == place);
        speeches[place]->SetTerm(term);
        Tween::Punch(bubbles[place], 0.06f, 0.3f).Play();
        return;
    }
    // Nobody has a text for this number, so a gap ends the scene: with texts 0, 1 and 3, the
    // second tap closes it.
    Hide();
}

}
