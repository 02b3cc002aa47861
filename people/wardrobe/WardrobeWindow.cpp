/*
 * Runs the window where one tries on what hangs on the rail and then takes it, and the buttons
 * that lead there. Tabs choose the page and the shelf; OpenShelf reads the items of that page, and
 * Refresh draws model, rail and button from items and chosen. A tap on a hanger changes the outfit
 * before the mirror, while Take pays, puts on and reads the items anew. The pages have to begin
 * anew before they are shown, since that is when they take over what is worn.
 */
#include "people/wardrobe/WardrobeWindow.h"
#include "core/events/StateEvents.h"
#include "core/sound/Sound.h"
#include "core/utils/EnumerableExtensions.h"
#include "engine/Format.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/draw/Canvas.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "people/pets/PetView.h"
#include "people/pets/Pets.h"
#include "state/configs/LocksController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "ui/IBankUIProvider.h"
#include "ui/lobby/LevelStarter.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/people/Person.h"
#include "ui/widgets/Tabs.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <cmath>

namespace velmora {

static const WindowClass<WardrobeWindow> wardrobeWindow;
static const WindowClass<PetTutorialDialogWindow> petDialog;

// On the rail

void WardrobeHanger::Describe(Fields& f) { f(FIELDS(hook, picture, worn, price, locked, priceText, saleText, button)); }

void WardrobeHanger::OnCreate() {
    Listen<&WardrobeHanger::Press>(button->OnClick);
    rail = node->FindAbove<ScrollList>();
    // Starts from where the rail is now, or the first frame would take the whole distance for a
    // jerk.
    if (rail) railWasAt = rail->Scrolled();
}

// There are three cases: his own shows neither price nor lock, what is for sale shows its price,
// and what can only be won is pale and locked.
void WardrobeHanger::Set(const WardrobeItem& item, bool isChosen, std::function<void()> newOnPress) {
    onPress = std::move(newOnPress);
    // The lessons find a hanger by this name, as "hangers/" and the id.
    button->node->name = item.id;
    button->SetSkin(isChosen ? "row-own" : item.skin);
    picture->box.sprite = item.picture;
    picture->alpha = item.isHis || item.price ? 1 : 0.55f;
    worn->SetActive(item.isOn);
    locked->SetActive(!item.isHis && !item.price);
    price->SetActive(!item.isHis && item.price);
    // The price tag is up only if there is a price, so this check also guards the pointer.
    if (price->IsActiveSelf()) priceText->SetText(Format("{0}", item.price->GetCrystals()));
    saleText->SetActive(price->IsActiveSelf() && item.discount > 0);
    saleText->SetText(Format("-{0}%", item.discount));
}

/// It lags behind the rail, and comes to rest like anything on a hook.
void WardrobeHanger::OnLateUpdate() {
    constexpr float lag = 0.9f, pull = 90, rub = 3.5f, most = 16;
    if (!rail) return;
    // A long frame counts as 0.05 seconds at most; with a bigger step the spring would overshoot
    // and swing wildly.
    const float seconds = std::min(float(Clock::UnscaledDelta()), 0.05f);
    speed += std::exchange(railWasAt, rail->Scrolled()) * lag - railWasAt * lag;
    // A spring with friction. At a turn of 10, at rest and with a frame of 1/60 second, speed
    // becomes -15 and the turn 9.75. Speed is reckoned before the turn, which keeps the swing from
    // growing by itself.
    speed -= (hook->turn * pull + speed * rub) * seconds;
    hook->turn = std::clamp(hook->turn + speed * seconds, -most, most);
}

// Before the mirror

void ThreadsInTheAir::Fly() { start = Clock::RealNow(); }

void ThreadsInTheAir::OnDraw(Canvas& canvas) {
    static constexpr Color colors[] = {{255, 201, 58}, {255, 92, 128}, {88, 196, 255}, {255, 255, 255}};
    static constexpr int count = 18;
    static constexpr float seconds = 0.9f;
    const float time = float(Clock::RealNow() - start) / seconds;
    // A negative start means that nothing has flown yet. Time runs from 0 to 1 within 0.9 seconds,
    // and after that nothing is drawn.
    if (start < 0 || time >= 1) return;
    const Vec2 middle = node->rect.Centre();
    for (int i = 0; i < count; ++i) {
        // The 18 threads stand 20 degrees apart and end 150, 195 or 240 from the middle, in turn.
        // They are fast at first and then slow down: at half time the factor is 0.75, so the
        // second one has gone 146.25 of its 195.
        const float angle = float(i) * 6.2832f / count, way = (150 + 45 * float(i % 3)) * (1 - (1 - time) * (1 - time));
        // The circle is stretched along y by 1.3, and the last term grows with the square of time,
        // as in a fall.
        const Vec2 at{middle.x + std::cos(angle) * way, middle.y + std::sin(angle) * way * 1.3f + 130 * time * time};
        const Color color = colors[std::size_t(i) % std::size(colors)];
        // Turns each thread about its own middle, from a different angle, and lets it fade slowly
        // at first: at half time it still has 0.75 of its strength.
        canvas.Push({}, {1, 1}, float(i * 50) + 260 * time, at, 1 - time * time);
        canvas.Shape({at.x - 15, at.y - 3, 30, 6}, 3, color, color);
        canvas.Pop();
    }
}

// The window

void WardrobeWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(person, pet, model, people, shelves, hangers, hanger, titleText, nameText, saidText, aboutText, buttonText, howToGetText,
             lockedText, bubble, about, inside, locked, garden, button, playButton, threads));
}

// If the clothes are switched off, the pets are what is left to show.
void WardrobeWindow::Setup() { Begin(wardrobe.IsFeatureActive() ? Bellboy : Pet, WardrobePartType::Suit); }
void WardrobeWindow::Setup(CharacterType who, WardrobePartType shelf) { Begin(who == CharacterType::Riruzo ? Hostess : Bellboy, shelf); }

void WardrobeWindow::Setup(std::string wanted) {
    Begin(Pet, WardrobePartType::Suit);
    // Comes after Begin, which would put the current pet back. An id that isn't found leaves that
    // one before the mirror.
    if (pets.Find(wanted)) petsPage.TryOn(wanted);
}

void WardrobeWindow::Begin(Page page, WardrobePartType shelf) {
    // Whoever opens the window has seen what is new, and the mark on the lobby button goes by this
    // count.
    wardrobe.ClearNewWardrobeParts();
    for (WardrobePage* each : std::initializer_list<WardrobePage*>{&bellboy, &hostess, &petsPage}) each->BeginAnew();
    people->Open(page);
    // Tabs count from 0, while the first shelf, Suit, is 1 because None comes before it. Body is 3
    // and so opens tab 2; OpenShelf adds the 1 again. None is no shelf to open.
    shelves->Open(int(shelf) - 1);
}

void WardrobeWindow::OnEnable() {
    Listen<&WardrobeWindow::OpenShelf>(people->OnOpen);
    Listen<&WardrobeWindow::OpenShelf>(shelves->OnOpen);
    Listen<&WardrobeWindow::Press>(button->OnClick);
    Listen<&WardrobeWindow::Play>(playButton->OnClick);
    Listen<&WardrobeWindow::TurnAround>(model->OnClick);
    // Changes from elsewhere decide which tabs stand there. The rail isn't read anew by them;
    // OpenShelf and Take do that.
    Listen<&WardrobeWindow::ShowFaces>(wardrobe.OnChanged);
    Listen<&WardrobeWindow::ShowFaces>(pets.OnChanged);
    Listen<State_Loaded, &WardrobeWindow::BeginAnew>();
    standing = -1;   // whoever it is stands there already
    ShowFaces();
    OpenShelf();
}

/// Another save has other clothes.
void WardrobeWindow::BeginAnew() {
    // Drops what was tried on under the old save and goes back to the first page and the suits.
    Setup();
    OpenShelf();
}

void WardrobeWindow::ShowFaces() {
    people->ShowButton(Pet, petsPage.IsShown());
    for (Page page : {Hostess, Bellboy}) people->ShowButton(page, wardrobe.IsFeatureActive());
}

WardrobePage& WardrobeWindow::Opened() {
    const int page = people->Opened();
    if (page == Pet) return petsPage;
    return page == Hostess ? hostess : bellboy;
}

/// What is tried on already of what hangs here is what the button is about.
void WardrobeWindow::OpenShelf() {
    const bool isOpen = Opened().IsUnlocked();
    // Both get the shelf before Items is called, so that it stays the same when one goes from
    // bellboy to hostess.
    bellboy.shelf = hostess.shelf = WardrobePartType(shelves->Opened() + 1);
    titleText->SetTerm(people->Opened() == Pet ? "Pets/Window/Title" : "Wardrobe/Wardrobe/Title");
    shelves->SetActive(isOpen && people->Opened() != Pet);
    inside->SetActive(isOpen);
    locked->SetActive(!isOpen);
    // Behind a lock the rail is empty, and so nothing can be chosen or taken.
    items = isOpen ? Opened().Items() : std::vector<WardrobeItem>();
    chosen.clear();
    int place = 0;
    // The last match wins: if the items at 2 and 5 are both tried on, chosen and place belong to
    // 5. Without a match chosen stays empty, the hint is shown and the rail goes to its beginning.
    for (int index = 0; index < int(items.size()); ++index)
        if (Opened().IsTriedOn(items[std::size_t(index)].id)) chosen = items[std::size_t(place = index)].id;
    if (!isOpen) {
        HotelLocationInfosFacade& hotels = Inject();
        // The level counts from 0 and is shown from 1. If no hotel is found for it, its name stays
        // blank.
        const LevelId level = locks.GetLockLevel(Opened().LockId());
        const LocationInfoRef hotel = hotels["Core"]->GetLocationInfo(level, true);
        lockedText->SetTerm("Wardrobe/Wardrobe/Locked",
                            {{"HOTELLEVEL", level.level + 1}, {"HOTELNAME", hotel ? texts.Get("Hotels/" + hotel->Name + "/Name") : ""}});
    }
    Refresh();
    // Comes after Refresh, which hangs up what is scrolled to.
    hangers->ScrollTo(place);
}

// The id comes by value, because Refresh gives the hangers new handlers in place of the one that
// held it.
void WardrobeWindow::TryOn(std::string id) {
    chosen = id;
    Opened().TryOn(id);
    Refresh();
    Rustle(id);
    if (people->Opened() != Pet) threads->Fly();
    pet->PlayTapAnim();
    Tween::Punch(model->node, 0.05f, 0.4f).Play();
}

/// Armour rattles and flippers slap; the rest has a zip.
void WardrobeWindow::Rustle(const std::string& id) {
    // A piece has a sound of its own if there is a file named after its id.
    if (const std::string own = "sounds/clothes/" + id; assets.Has(own)) Sound::PlayClip(own);
    else Sound::PlayClip("sounds/zip");
}

/// Bellboy and hostess both go to work in what they have tried on, as far as it is the player's.
Task<> WardrobeWindow::Take() {
    const WardrobeItem* item = Chosen();
    // Nothing to do if nothing is chosen, if it is worn already, or if it is neither his nor for
    // sale.
    if (!item || item->isOn || (!item->isHis && !item->price)) co_return;
    // Copied, because item points into items, and that list may be filled anew while the question
    // is open.
    const std::string id = item->id, question = item->question;
    const int page = people->Opened();
    if (!question.empty()) {
        const ConfirmationWindowParameters asked{
            .Sprite = item->picture, .Info = question, .FirstButton = "Captions/Cancel", .SecondButton = "Captions/Ok"};
        // Shared with the dialog, which leaves the answer there. Anything but the second button,
        // which is the Ok, means no.
        const auto given = std::make_shared<ConfirmationWindow::Answer>();
        co_await windows.ShowWindowCoroutine<PetTutorialDialogWindow>("wardrobe", asked, given);
        if (*given != ConfirmationWindow::Answer::Second) co_return;
        // While he was thinking he may have gone to another page or chosen another; the yes was
        // not meant for that.
        if (people->Opened() != page || id != chosen) co_return;
    }
    // False means that it couldn't be paid for, so he is led to the bank and keeps what he has
    // tried on.
    if (!Opened().Take(id)) {
        IBankUIProvider::ShowBank(page == Pet ? "pets" : "wardrobe");
        co_return;
    }
    if (page != Pet) bellboy.KeepOn(), hostess.KeepOn();
    // Owning and wearing have changed, so the list is read again. The choice and the place of the
    // rail stay, which OpenShelf would set anew.
    items = Opened().Items();
    Refresh();
    pet->PlayTapAnim();
    Tween::Punch(model->node, 0.08f, 0.6f).Play();
}

void WardrobeWindow::Play() {
    Hide();
    // Where the scene has no starter, the window just closes.
    if (const SceneSingleton<LevelStarter> starter; starter) starter->StartFromMenu();
}

void WardrobeWindow::TurnAround() {
    pet->PlayTapAnim();
    isTurned = !isTurned;
    // Turned by mirroring: the width goes to -1 and back. Replace puts the new turn in the place
    // of one still running, so quick taps don't pull against each other.
    turning.Replace(Tween::Scale(person->node, {isTurned ? -1.f : 1.f, 1}, 0.25f));
}

// Null if nothing is chosen or it doesn't hang here. The pointer holds until items is filled
// again.
const WardrobeItem* WardrobeWindow::Chosen() const { return FindBy(items, chosen, &WardrobeItem::id); }

void WardrobeWindow::Refresh() {
    ShowModel();
    hangers->Show<WardrobeHanger>(int(items.size()), *hanger, [this](WardrobeHanger& copy, int index) {
        const WardrobeItem& item = items[std::size_t(index)];
        // Each handler keeps its own copy of the id, as the list may have been replaced by the
        // time of the tap.
        copy.Set(item, item.id == chosen, [this, id = item.id] { TryOn(id); });
    });
    ShowChosen();
}

void WardrobeWindow::ShowModel() {
    // Tells three cases apart: the same page is dressed at once, a window just opened shows its
    // model without a walk, and another page lets one leave and the next come in.
    const int before = std::exchange(standing, people->Opened());
    if (before == standing) return DressModel();
    if (before < 0) {
        // A change cut short by closing may have left the model pale or half-way, so it is put
        // back in its place.
        changing.Kill();
        model->node->alpha = 1;
        model->node->position = {};
        return DressModel();
    }
    Sequence steps;
    steps.Append(Tween::Move(model->node, {-90, 0}, 0.14f).Ease(Ease::InSine)).Join(Tween::Fade(model->node, 0, 0.14f));
    // Dressed at the moment when it can't be seen. DressModel asks for the open page only then, so
    // it shows whoever is wanted by that time.
    steps.Call([this] { DressModel(); });
    steps.Append(Tween::Move(model->node, {0, 0}, 0.22f).Ease(Ease::OutBack)).Join(Tween::Fade(model->node, 1, 0.14f));
    changing.Replace(steps.For(this));
}

void WardrobeWindow::DressModel() {
    const int page = people->Opened();
    person->SetActive(page != Pet);
    garden->SetActive(page == Pet);
    // With nobody chosen the garden stays empty.
    pet->SetActive(page == Pet && !petsPage.Pet().empty());
    if (page == Pet) return pet->Show(petsPage.Pet());
    person->SetLook({page == Hostess ? "hostess" : "bellboy"});
    // Without a look the figure stays in its plain body.
    if (std::optional<PersonLook> look = (page == Hostess ? hostess : bellboy).Look()) person->TryOn(std::move(*look));
}

void WardrobeWindow::ShowChosen() {
    const WardrobeItem* item = Chosen();
    nameText->SetTerm(item ? item->name : "Wardrobe/Wardrobe/Hint");
    // The button is there for what is his or has a price; otherwise the line on how to get it
    // takes its place.
    const bool canBeHad = item && (item->isHis || item->price);
    // Terms are made up from the id for each piece, whether or not a text exists, so bubble and
    // description are shown only if there is one.
    bubble->SetActive(item && texts.Has(item->said));
    about->SetActive(item && texts.Has(item->about));
    howToGetText->SetActive(item && !canBeHad);
    button->SetActive(canBeHad);
    if (!item) return;
    if (bubble->IsActiveSelf()) saidText->SetTerm(item->said);
    // Set as finished text and not as a term, because the tag for alignment stands before it.
    if (about->IsActiveSelf()) aboutText->SetText("<align=left>" + texts.Get(item->about));
    if (!canBeHad) return howToGetText->SetTerm(item->howToGet);
    // Grey is worn already, green is his to put on, gold is to be paid for.
    button->SetSkin(item->isOn ? "grey" : item->isHis ? "green" : "gold");
    buttonText->node->box.sprite = item->isHis ? "" : "pictures/icons/crystal";
    if (item->isHis) buttonText->SetTerm(item->isOn ? item->isPut : item->put);
    else buttonText->SetText(Format("{0}", item->price->GetCrystals()));
}

// The lobby

namespace {

/// A sleeve is caught in its door. Marked when something has come that nobody has tried on.
class WardrobeWidget : public LobbyButton {
public:
    void Describe(Fields& f) override {
        LobbyButton::Describe(f);
        f(FIELDS(newParts));
    }

private:
    Task<> Answer() override { return windows.ShowWindowCoroutine<WardrobeWindow>("lobby"); }
    bool HasPresent() override {
        newParts->SetActive(wardrobe.NewWardrobePartCount() > 0);
        // Counts the calls that find something new and shakes at the 5th, the 10th and so on.
        if (newParts->IsActiveSelf() && ++seconds % 5 == 0) Tween::Shake(node, {7, 2}, 0.5f).Play();   // somebody is in there
        return false;                                                                                  // nothing to take
    }
    Ref<Node> newParts;
    int seconds = 0;
    Wardrobe& wardrobe = Inject();
    WindowManager& windows = Inject();
};

class WardrobeWidgetPreloader : public WidgetPreloaderBase {
    bool IsFeatureActive() const override { return wardrobe.IsFeatureActive() && wardrobe.IsUnlocked(); }
    Node& CreateInstance() override { return *Templates::MakeView<WardrobeWidget>(*node).node; }
    void OnEnable() override {
        // Unlocking may happen while the lobby is open, so the button is checked again at each
        // change and not just at the start.
        Listen<&WardrobeWidgetPreloader::CheckWidgetLoad>(wardrobe.OnChanged);
        CheckWidgetLoad();
    }
    Wardrobe& wardrobe = Inject();
};

/// From the player's profile to his pets, with the one that goes along; once he has come so far.
class PetsButton : public Button {
    void OnCreate() override {
        Listen<&PetsButton::Open>(OnClick);
        Listen<&PetsButton::Refresh>(pets.OnChanged);
        Refresh();
    }
    // The empty string leads to the pets' page without a wish for a particular one.
    void Open() { windows.ShowWindow<WardrobeWindow>("profile", std::string()); }
    void Refresh() {
        // A paw stands in while nobody goes along.
        SetSprite(pets.Current().empty() ? "pictures/things/paw" : Pets::GetIcon(pets.Current()));
        SetActive(pets.IsFeatureActive());
    }
    Pets& pets = Inject();
    WindowManager& windows = Inject();
};

// Makes these three known by type at the start. The lobby widget isn't among them, since its
// preloader makes it from a template.
const bool wardrobeWidgetsAreKnown = (ComponentTypes::Add<WardrobeWidgetPreloader, PetsButton, ThreadsInTheAir>(), true);
}

}
