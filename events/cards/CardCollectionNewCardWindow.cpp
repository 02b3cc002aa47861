/*
 * Shows the pictures that came since the player last looked. Setup fills the views and fixes their
 * number, OpenPhotoBox lets them jump out of the slot, and FlyIntoAlbum sends them to the album's
 * tile and hides the window. The steps hang together by isOpen: Setup clears it, OpenPhotoBox sets
 * it when the last picture has landed, FlyIntoAlbum takes it back, and the lesson in Teach waits
 * for it. The model's list of new pictures is emptied halfway, so whatever needs that list has to
 * read it before.
 */
#include "core/events/StateEvents.h"
#include "core/sound/Sound.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Layout.h"
#include "events/cards/CardCollectionsWindow.h"
#include "messages/CardCollectionsData.h"
#include "meta/lessons/Lesson.h"
#include "ui/scenes/Waypoint.h"
#include "ui/windows/InterfaceBlocker.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<CardCollectionNewCardWindow> newCardWindow;

void CardCollectionNewCardWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(photoBoxButton, confirmButton, zuvImg, head, photoBoxInfoText, flash, cards));
}

void CardCollectionNewCardWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&CardCollectionNewCardWindow::OnCameraPressed>(photoBoxButton->OnClick);
    Listen<&CardCollectionNewCardWindow::OnConfirmed>(confirmButton->OnClick);
}

/// Of very many it shows the first; the album has all of them.
void CardCollectionNewCardWindow::Setup() {
    // Tweens left from an earlier showing would go on changing the positions and alphas that are
    // set below.
    for (const Ref<Node>& moving : {Ref<Node>(photoBoxButton->node), zuvImg, head, flash}) Tweens::Kill(*moving);
    count = 0;
    // A picture the config doesn't know is passed over and uses up no view. With five views and
    // seven known pictures, count stops at 5.
    for (const auto& [card, copies] : album.NewCards())
        if (album.Data().GetCardPackConfig(card) && count < int(cards.size())) cards[std::size_t(count++)]->Show(card, copies);
    // The views just filled are hidden too: OpenPhotoBox brings out the first count of them.
    for (const Ref<CardPhoto>& card : cards) {
        Tweens::Kill(*card->node);
        card->SetActive(false);
    }
    confirmButton->SetActive(false);
    photoBoxButton->SetActive(true);
    photoBoxButton->SetInteractable(true);
    photoBoxButton->node->position = {};
    photoBoxButton->node->scale = {1, 1};
    for (const Ref<Node>& gone : {zuvImg, head}) gone->alpha = 1, gone->position = {};
    flash->alpha = 0;
    photoBoxInfoText->SetActive(true);
    isOpen = false;
}

// Does what the button of the present step does. isOpen is read when the command runs, not when it
// is made, and the window is tested first because it may be gone by then.
std::function<void()> CardCollectionNewCardWindow::CreateCommand() {
    if (!IsInteractable()) return {};
    return [self = Ref(this)] {
        if (self) self->isOpen ? self->OnConfirmed() : self->OnCameraPressed();
    };
}

void CardCollectionNewCardWindow::HandleWindowShown() {
    WindowController::HandleWindowShown();
    Run(Teach());
}

/// The flash, and then one picture after the other out of the slot.
Task<> CardCollectionNewCardWindow::OpenPhotoBox() {
    // The button stays off from the first press until the next Setup, so a second call ends here.
    if (!photoBoxButton->IsInteractable()) co_return;
    photoBoxButton->SetInteractable(false);
    photoBoxInfoText->SetActive(false);
    InterfaceBlocker blocker;
    Sound::Play(AudioEvent::Notice);
    flash->alpha = 1;
    Tween::Fade(flash, 0, 0.5f).Play();
    Tween::Move(zuvImg, {-700, 0}, 0.5f).Ease(Ease::InBack).Play();
    co_await Tween::Move(head, {0, -300}, 0.5f).Ease(Ease::InBack).Play().Ended();
    // The views hold their pictures and count is kept, so the list isn't needed any more.
    album.ClearNewCards();
    const Vec2 slot = Layout::OnScreen(*photoBoxButton->node).Centre();
    // They must be active for the layout to give them places, and transparent so that they don't
    // show there before they have jumped.
    for (int i = 0; i < count; ++i) cards[std::size_t(i)]->SetActive(true), cards[std::size_t(i)]->node->alpha = 0;
    co_await NextFrame();   // now they have their places
    for (int i = 0; i < count; ++i) {
        const Ref<Node>& card = cards[std::size_t(i)]->node;
        card->alpha = 1;
        card->position = slot - Layout::OnScreen(*card).Centre();
        card->scale = {0.2f, 0.2f};
        // Neighbours lean to opposite sides: the first turns from -12 to -2, the second from 12 to
        // 2.
        card->turn = i % 2 ? 12.f : -12.f;
        Sound::Play(AudioEvent::ChestlootFly);
        Tween::Scale(card, 1, 0.5f).Ease(Ease::OutBack).Play();
        Tween::Turn(card, i % 2 ? 2.f : -2.f, 0.5f).Play();
        Tween landing = Tween::Jump(card, {0, 0}, 90, 1, 0.5f);
        landing.Play();
        // The next one leaves while the last is still in the air, and only the final landing is
        // awaited. Three pictures start at about 0, 0.18 and 0.36 seconds, and all lie still at
        // 0.86. With none, the confirm button comes at once.
        if (i + 1 < count) co_await RealSeconds(0.18);
        else co_await landing.Ended();
    }
    photoBoxButton->SetActive(false);
    confirmButton->SetActive(true);
    isOpen = true;
}

Task<> CardCollectionNewCardWindow::FlyIntoAlbum() {
    // The flag is taken before anything is awaited, so a second press can't start a second flight.
    if (!std::exchange(isOpen, false)) co_return;
    InterfaceBlocker blocker;
    confirmButton->SetActive(false);
    const std::vector<Ref<Node>> tile = Waypoint::GetAll("CollectionWindowWidget");
    // Only the first tile counts. If there is none, or it is inactive, the pictures fly to a fixed
    // point.
    const Vec2 target = tile.empty() || !tile.front()->IsActive() ? Vec2{960, 1180} : Layout::OnScreen(*tile.front()).Centre();
    Sequence flight;
    for (int i = 0; i < count; ++i) {
        const Ref<Node>& card = cards[std::size_t(i)]->node;
        const float start = 0.08f * float(i);
        // The way still to go is added to the present position: a card at position (0, 0) with its
        // centre at (500, 700) and a target of (960, 1180) goes to (460, 480).
        flight.Insert(start, Tween::Jump(card, card->position + target - Layout::OnScreen(*card).Centre(), 120, 1, 0.5f));
        flight.Insert(start, Tween::Scale(card, 0.1f, 0.5f));
    }
    Sound::Play(AudioEvent::ChestlootFly);
    flight.Play();
    co_await flight.Ended();
    Hide();
}

/// Each of the two lessons comes with the first picture of its kind.
Task<> CardCollectionNewCardWindow::Teach() {
    const bool isFirst = !album.Saved().cardRewardNotFullPresented;
    // Worked out before the first wait, as OpenPhotoBox empties the list. A picture without a pack
    // or page counts as not of this theme.
    const bool hasFashion = std::ranges::any_of(album.NewCards(), [this](const auto& card) {
        const CardPackConfig* pack = album.Data().GetCardPackConfig(card.key);
        const CardCollectionConfig* page = pack ? album.Data().FindCollection(pack->cardId.collectionId.collectionName) : nullptr;
        return page && page->theme == CardCollectionTheme::FashionFever;
    });
    const bool isNewTheme = hasFashion && !album.Saved().fashionFeverRewardNotFullPresented;
    if (!isFirst && !isNewTheme) co_return;
    if (isFirst) zuvImg->alpha = 0;   // somebody else stands there
    Lesson lesson(isFirst ? "CollectionNewCardTutorId" : "CollectionNewThemeCardTutorId");
    // A first step that isn't finished leaves nothing saved, so this lesson comes again with a
    // later picture.
    if (isFirst && !co_await lesson.Step({.says = "CollectionGrandPriz /CollectionGrandPriz/Tutorial1/1step/Hostess",
                                          .at = {Ref(photoBoxButton->node)},
                                          .who = TalkerPortrait::Elizabeth,
                                          .stands = TalkerAnchor::BottomLeft}))
        co_return;
    // The second lesson has no step before the box is opened, so the player has to be let through
    // to the button here.
    if (!isFirst) lesson.LetPlayerAct(true);
    co_await Until([this] { return isOpen; });
    lesson.LetPlayerAct(false);
    // Saved before the last words, so breaking those off doesn't bring the lesson back. If the
    // very first pictures include one of FashionFever, both flags are set and the second lesson is
    // left out.
    album.Saved().cardRewardNotFullPresented = true;
    if (hasFashion) album.Saved().fashionFeverRewardNotFullPresented = true;
    StateChangedEvent::Fire();
    if (co_await lesson.Step({.says = isFirst ? "CollectionGrandPriz /CollectionGrandPriz/Tutorial1/2step/Hostess"
                                              : "CollectionGrandPriz /CollectionfashionFever/Tutorial/1step/Hostess",
                              .at = {Ref(confirmButton->node)},
                              .who = TalkerPortrait::Elizabeth,
                              .stands = TalkerAnchor::TopLeft,
                              .isLast = true}))
        lesson.End();
}

}
