/*
 * Runs the album window: it picks a page, turns it, sticks pictures in, pays full pages and offers
 * the full tin. Two spreads take turns, with open telling which of them shows the current page of
 * the current theme. Showing the window and turning a page both lead to ShowNews, which awaits the
 * page's progress, its reward, the tin and then a lesson, one after another. Setup has to fill
 * pages first, since the later steps index it without asking.
 */
#include "events/cards/CardCollectionsWindow.h"
#include "core/events/StateEvents.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "events/fashion/FashionFeverModel.h"
#include "events/fashion/FashionFeverShopWindow.h"
#include "messages/CardCollectionsData.h"
#include "meta/lessons/Lesson.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "shop/bank/BankUIProvider.h"
#include "state/wallet/WalletController.h"
#include "ui/widgets/AnimatedProgressBar.h"
#include "ui/widgets/Confetti.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/widgets/Tabs.h"
#include "ui/windows/InterfaceBlocker.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<CardCollectionsWindow> albumWindow;

void CardCollectionsWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(spreads, themes, themeMarks, nextButton, previousButton, tinButton, shopButton, shopIcon, large, nextMark, previousMark, flyer,
             tinMark, largePhoto, moneyBox, confetti));
}

void CardCollectionsWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&CardCollectionsWindow::NextPage>(nextButton->OnClick);
    Listen<&CardCollectionsWindow::PreviousPage>(previousButton->OnClick);
    Listen<&CardCollectionsWindow::OnTinPressed>(tinButton->OnClick);
    Listen<&CardCollectionsWindow::OnShopPressed>(shopButton->OnClick);
    Listen<&CardCollectionsWindow::OnLookedAway>(large->OnClick);
    Listen<&CardCollectionsWindow::OnThemeOpened>(themes->OnOpen);
    for (const Ref<AlbumSpread>& spread : spreads) {
        Listen<&CardCollectionsWindow::OnStick>(spread->OnStick);
        Listen<&CardCollectionsWindow::OnLookedAt>(spread->OnLookedAt);
    }
}

void CardCollectionsWindow::Setup() {
    const std::vector<CardCollectionConfig>& all = album.Data().collections;
    // The first page with a reward wins over the theme of the last visit. Without one the old
    // theme stays, unless it has no pages now.
    const auto waits = std::ranges::find_if(all, [this](const CardCollectionConfig& each) { return album.HasReward(each); });
    if (waits != all.end()) theme = waits->theme;
    else if (album.Collections(theme).empty() && !all.empty()) theme = all.front().theme;
    pages = album.Collections(theme);
    if (pages.empty()) throw std::runtime_error("The album has no pages");
    // The page is found by its address: pages holds pointers, and waits points into the same
    // vector as long as all stays a reference and not a copy.
    if (waits != all.end()) page = int(std::ranges::find(pages, &*waits) - pages.begin());
    // A page number kept from an earlier visit can lie past the end: 5 in a theme of 3 pages
    // becomes 2.
    page = std::clamp(page, 0, int(pages.size()) - 1);
    // A tab's index is also the number of its CardCollectionTheme, so themeMarks and the ribbons
    // must keep the order of the enum.
    for (int tab = 0; tab < int(themeMarks.size()); ++tab) themes->ShowButton(tab, !album.Collections(CardCollectionTheme(tab)).empty());
    // Should Open raise OnOpen, OnThemeOpened returns at once while this is set.
    isTurning = true;   // its ribbon turns nothing yet
    themes->Open(int(theme));
    isTurning = isTinOffered = false;
    spreads[std::size_t(1 - open)]->SetActive(false);
    Open().SetActive(true);
    ShowPage(Open());
    ShowMarks();
    large->SetActive(false);
    flyer->SetActive(false);
    confetti->SetActive(false);
    // The bar starts from the amount taken here, and UpdateMoneyBox later moves it to the present
    // count.
    moneyBox->Init(float(std::min(album.TakeShownMoneyboxItems(), album.MoneyboxSize())), float(album.MoneyboxSize()));
}

void CardCollectionsWindow::OnEnable() {
    WindowController::OnEnable();
    Listen<&CardCollectionsWindow::OnItemChanged>(wallet.OnInventoryItemChanged);
    Listen<&CardCollectionsWindow::OnAlbumChanged>(album.OnActiveChanged);
}

void CardCollectionsWindow::HandleWindowShown() {
    WindowController::HandleWindowShown();
    Run(ShowNews());
}

/// It was taken away, or another save has another one.
void CardCollectionsWindow::OnAlbumChanged() { Hide(true); }

/// New pictures are looked at first, in a window of their own.
void CardCollectionsWindow::OnItemChanged(const ItemCountDiff& change) {
    // Losses pass, so sticking copies in, which lowers their count, leaves the window open.
    if (change.diff > 0 && album.IsCardItem(change.itemName)) Hide(true);
}

void CardCollectionsWindow::ShowMarks() {
    for (int tab = 0; tab < int(themeMarks.size()); ++tab) {
        const Pages behind = album.Collections(CardCollectionTheme(tab));
        themeMarks[std::size_t(tab)]->SetActive(std::ranges::any_of(behind, [this](const auto* each) { return album.HasReward(*each); }));
    }
    const auto waits = [this](auto from, auto to) {
        return std::any_of(from, to, [this](const auto* each) { return album.HasReward(*each); });
    };
    nextButton->SetActive(page + 1 < int(pages.size()));
    previousButton->SetActive(page > 0);
    // On the second of five pages page is 1: this mark looks at indices 2 to 4, and previousMark
    // at index 0 only. The open page counts for neither, but it does count for the mark of its
    // theme.
    nextMark->SetActive(page + 1 < int(pages.size()) && waits(pages.begin() + page + 1, pages.end()));
    previousMark->SetActive(waits(pages.begin(), pages.begin() + page));
    tinMark->SetActive(album.MoneyboxRewardDefaultAvailable());
    shopButton->SetActive(HasShop());
    shopIcon->SetSprite(theme == CardCollectionTheme::FashionFever ? "pictures/fashion/thimble" : "pictures/icons/purse");
}

// Pages

void CardCollectionsWindow::OnThemeOpened(int tab) {
    if (isTurning || theme == CardCollectionTheme(tab)) return;
    theme = CardCollectionTheme(tab);
    // The pages are exchanged before the turn, because TurnPage checks its target against them and
    // ShowPage reads from them.
    pages = album.Collections(theme);
    Run(TurnPage(0, 1));
}

// Both corners may ask for a page that does not exist, such as -1 or the count of pages; such a
// call ends here, as does one made during another turn.
Task<> CardCollectionsWindow::TurnPage(int to, int direction) {
    if (isTurning || to < 0 || to >= int(pages.size())) co_return;
    {
        // The blocker and the flag last only for this block. ShowNews runs after it, when the
        // player can tap again in lessons and reward windows.
        InterfaceBlocker blocker;
        isTurning = true;
        AtEnd isTurned([this] { isTurning = false; });
        // The old spread has to be taken before open flips between 0 and 1, and page has to be set
        // before ShowPage, which reads it.
        AlbumSpread& old = Open();
        page = to;
        open = 1 - open;
        AlbumSpread& next = Open();
        next.SetActive(true);
        ShowPage(next);
        ShowMarks();
        Sound::Play(AudioEvent::ExpQuestSwap);
        // The old side lifts from the new one below it, and comes down as the other side's new one.
        const auto lift = [direction, &old](float share) { direction > 0 ? old.SetRight(share) : old.SetLeft(share); };
        const auto fall = [direction, &next](float share) { direction > 0 ? next.SetLeft(share) : next.SetRight(share); };
        // The incoming side is folded before the first frame; otherwise it would lie flat before
        // its own half of the movement.
        fall(0);
        // Turning forward, the old spread is in front while its right side goes from 1 to 0 in 0.2
        // seconds and uncovers the new right side. Then the new spread comes to the front and its
        // left side grows from 0 to 1 over the old left one. Backwards the sides change places.
        old.node->BringToFront();
        co_await Tween::Value(1, 0, 0.2f, lift).For(&old).Ease(Ease::InSine).Play().Ended();
        next.node->BringToFront();
        co_await Tween::Value(0, 1, 0.25f, fall).For(&next).Ease(Ease::OutSine).Play().Ended();
        old.SetActive(false);
    }
    co_await ShowNews();
}

/// What has come since the player last looked, and what that fills.
Task<> CardCollectionsWindow::ShowNews() {
    co_await Open().PlayProgress();
    co_await OpenFullPage();
    co_await UpdateMoneyBox();
    if (isTinOffered) co_return;   // its window is in front: lessons wait for another visit
    // At most one of the two branches runs in a call, and the themes are taught here only once the
    // main lesson has been completed.
    if (!album.Saved().featurePresented) co_await Teach();
    else if (!album.Saved().fashionFeverRewardPresented) co_await TeachThemes();
}

Task<> CardCollectionsWindow::OpenFullPage() {
    CardCollection full(*pages[std::size_t(page)]);
    // The reward is claimed before anything is shown, and a refused claim ends here too, so
    // confetti and award follow only a claim that went through.
    if (!full.HasAvailableRewards() || !full.Receive(0)) co_return;
    {
        InterfaceBlocker blocker;
        // Switching it off first lets the confetti start anew if an earlier full page has left it
        // on.
        confetti->SetActive(false);
        confetti->SetActive(true);
        Sound::Play(AudioEvent::Confetti);
        for (const Ref<CardCollectionSlotView>& place : Open().Places()) {
            if (!place->node->IsActiveSelf()) continue;
            // This tween is not awaited: each lasts 0.5 seconds and the next place starts 0.1
            // seconds later, so they overlap into a wave.
            Tween::Punch(place->node, 0.12f, 0.5f).Play();
            co_await RealSeconds(0.1);
        }
        co_await Tween::Punch(Ref(&Open().GiftBox()), 0.2f, 0.6f).Play().Ended();
    }
    Open().ShowFilled();
    ShowMarks();
    // The award comes after the block above, so its window is not held under the blocker.
    co_await awards.GivingOutAwardAsync(
        {.CashData = full.config.reward, .TitleLocalizeKey = "Album/Full", .AnalyticsSource = "collection_complete"});
}

// Pictures

/// The second of two quick taps finds no copies left.
void CardCollectionsWindow::OnStick(const std::string& card) {
    const CardPackConfig* pack = album.Data().GetCardPackConfig(card);
    // This must be asked before ReceiveCardsReward, which fills the place and so changes the
    // answer.
    const bool isFirst = !album.FirstRewardReceived(*pack);
    if (album.ReceiveCardsReward(*pack)) Run(StickIn(card, isFirst, pack->reward));
}

// The parameters are taken by value because the coroutine outlives the event that passed the
// card's name.
Task<> CardCollectionsWindow::StickIn(std::string card, bool isFirst, CashData reward) {
    {
        InterfaceBlocker blocker;
        CardCollectionCardView& copies = *Open().CopiesOf(card);
        CardCollectionSlotView& place = *Open().PlaceOf(card);
        flying.Collect(reward, &copies.Present());
        copies.SetStuckIn();
        // The first set flies to its place on the page; any later one is a double and flies to the
        // tin.
        co_await Fly(copies.Photo(), isFirst ? *place.node : *tinButton->node, PictureOf(card));
        if (isFirst) co_await place.OpenAsyncTask();
        co_await copies.ApplyStateAsync();
        Open().ShowFilled();
        ShowMarks();
    }
    if (isFirst) OnLookedAt(card);
    // The enlarged photo is closed by a tap, so it opens after the blocker is gone, and the page's
    // reward waits for it. For a double the photo is normally closed and this passes at once.
    co_await Until([this] { return !large->node->IsActiveSelf(); });
    co_await OpenFullPage();
    co_await UpdateMoneyBox();
}

Task<> CardCollectionsWindow::Fly(const Node& from, const Node& to, std::string picture) {
    const Vec2 middle = Layout::OnScreen(*flyer->Parent()).Centre();
    // The flyer's position counts from the centre of its parent. With that centre at (640, 360), a
    // node at (900, 500) gives (260, 140).
    const Vec2 start = Layout::OnScreen(from).Centre() - middle, end = Layout::OnScreen(to).Centre() - middle;
    flyer->box.sprite = std::move(picture);
    flyer->SetActive(true);
    flyer->position = start;
    flyer->scale = {0.5f, 0.5f};
    flyer->turn = 0;
    Sound::Play(AudioEvent::ChestlootFly);
    Tween::Turn(flyer, 16, 0.5f).Play();
    // The target is recognised by address. On the way into the tin the picture shrinks from 0.5 to
    // 0.2, on the way to a place it grows to 1.
    const bool isIntoTin = &to == &*tinButton->node;
    Tween::Scale(flyer, isIntoTin ? 0.2f : 1, 0.5f).Play();
    co_await Tween::Jump(flyer, end, 120, 1, 0.5f).Ease(Ease::InOutSine).Play().Ended();
    flyer->SetActive(false);
    if (isIntoTin) Tween::Punch(tinButton->node, 0.1f, 0.4f).Play();
}

void CardCollectionsWindow::OnLookedAt(const std::string& card) {
    largePhoto->Show(card);
    large->SetActive(true);
    largePhoto->node->scale = {0.4f, 0.4f};
    Tween::Scale(largePhoto->node, 1, 0.3f).Ease(Ease::OutBack).Play();
}

void CardCollectionsWindow::OnLookedAway() { large->SetActive(false); }

// More of them

bool CardCollectionsWindow::HasShop() const {
    // The fashion theme has a shop while its event runs, Grand Prix while the bank is available
    // and the new bank is not enabled; other themes have none.
    if (theme == CardCollectionTheme::FashionFever) return fashion.IsRunning();
    return theme == CardCollectionTheme::GrandPrix && !bank.NewBankIsEnabled() && bank.IsBankAvailable();
}

void CardCollectionsWindow::OnShopPressed() {
    if (!HasShop()) return shopButton->SetActive(false);   // the Fashion Weeks have ended meanwhile
    if (theme == CardCollectionTheme::FashionFever) windows.ShowWindow<FashionFeverShopWindow>("album", FashionFeverShopTab::Other);
    else bank.TryShowBankWindow("CardCollectionsWindow", true);
}

// The biscuit tin

void CardCollectionsWindow::OnTinPressed() {
    // A tap on a tin that is not full yet does nothing.
    if (album.MoneyboxRewardDefaultAvailable()) windows.ShowWindow<CardCollectionsMoneyBoxPopup>("album");
}

/// A full one offers itself once in a visit.
Task<> CardCollectionsWindow::UpdateMoneyBox() {
    // The result is dropped here, since the bar already stands at its earlier value and only has
    // to move on.
    album.TakeShownMoneyboxItems();
    const int most = album.MoneyboxSize();
    // The count may exceed one filling: 25 items in a tin of 10 show as 10 of 10.
    co_await moneyBox->InitAsync(float(std::min(album.MoneyboxItemsCount(), most)), float(most));
    ShowMarks();
    // The flag is exchanged only if the reward is available, so a tin that fills up later in the
    // visit can still offer itself. Setup clears the flag for the next one.
    if (album.MoneyboxRewardDefaultAvailable() && !std::exchange(isTinOffered, true)) OnTinPressed();
}

// Lessons

Task<> CardCollectionsWindow::Teach() {
    const CardCollectionConfig& shown = *pages[std::size_t(page)];
    // The lesson needs a picture with enough copies on the open page, because the player is to
    // stick it in himself.
    const auto full = std::ranges::find_if(shown.cardPacks, [this](const CardPackConfig& pack) { return album.RewardAvailable(pack); });
    if (full == shown.cardPacks.end()) {
        // Who has come with a fashion picture, and no place to fill, is at least shown where it is.
        if (album.Saved().fashionFeverRewardNotFullPresented && !album.Saved().fashionFeverRewardPresented) co_await TeachThemes();
        co_return;
    }
    const auto says = [](int step) { return Format("CollectionGrandPriz /CollectionGrandPriz/Tutorial2/{0}step/Hostess", step); };
    const auto look = [&](int step, Node& at, TalkerAnchor stands) {
        return LessonStep{
            .says = says(step), .at = {Ref(&at)}, .who = TalkerPortrait::Elizabeth, .stands = stands, .tap = LessonTap::Anywhere};
    };
    AlbumSpread& spread = Open();
    CardCollectionCardView& copies = *spread.CopiesOf(full->Name());
    Lesson lesson("CardCollectionWindowTutor");
    // A lesson broken off returns before the flag is saved, so it is tried again on a later visit.
    if (!co_await lesson.Play(
            {look(1, *spread.left, TalkerAnchor::BottomRight),
             look(2, *copies.node, TalkerAnchor::BottomLeft),
             {.says = says(3), .at = {Ref(&copies.StickButton())}, .who = TalkerPortrait::Elizabeth, .stands = TalkerAnchor::BottomLeft}}))
        co_return;
    lesson.LetPlayerAct(true);
    // The pause gives the tap time to start the flight and open the enlarged photo. Without it the
    // condition below could hold before anything had opened.
    co_await RealSeconds(1.5);
    // The remaining steps point into this window, so they wait until the photo and the rewards are
    // gone and it is shown again.
    co_await Until([this] { return !large->node->IsActiveSelf() && !awards.IsShowingRewards() && IsShown(); });
    lesson.LetPlayerAct(false);
    if (!co_await lesson.Play({look(4, *spread.PlaceOf(full->Name())->node, TalkerAnchor::BottomRight),
                               look(5, spread.GiftBox(), TalkerAnchor::BottomRight), look(6, *themes->node, TalkerAnchor::BottomLeft)}))
        co_return;
    album.Saved().featurePresented = true;
    StateChangedEvent::Fire();
    lesson.End();
}

Task<> CardCollectionsWindow::TeachThemes() {
    const int fashion = int(CardCollectionTheme::FashionFever);
    if (theme != CardCollectionTheme::FashionFever && !album.Collections(CardCollectionTheme::FashionFever).empty()) {
        Lesson lesson("CollectionThemeCardTutorId");
        // It points at the parent of the mark, because the mark itself is hidden while no reward
        // waits in that theme.
        if (!co_await lesson.Step({.says = "CollectionGrandPriz /CollectionfashionFever/Tutorial/2step/Hostess",
                                   .at = {Ref<Node>(themeMarks[std::size_t(fashion)]->Parent())},
                                   .who = TalkerPortrait::Elizabeth}))
            co_return;
        lesson.End();
    }
    // This is also reached without a lesson, when the fashion theme is already open or has no
    // pages.
    album.Saved().fashionFeverRewardPresented = true;
    StateChangedEvent::Fire();
}

}
