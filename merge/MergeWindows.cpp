/*
 * Holds the windows and plates around the merge board: what a chip is and where it comes from,
 * more ingredients, the market, and the stairs of presents. Their lists are made by one helper
 * that copies a sample tile, and the tiles then read the board, the store or the model for
 * themselves. Purchases and presents go through those controllers first; flights, sounds and new
 * labels follow only when the controller has said yes. The stairs are the one window that runs a
 * longer course: it moves the bar, gives what waits and closes itself, and cannot be closed by
 * hand meanwhile.
 */
#include "merge/MergeWindows.h"
#include "core/sound/Sound.h"
#include "engine/AtEnd.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/time/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Templates.h"
#include "engine/ui/Text.h"
#include "merge/ChipHintWidget.h"
#include "merge/ChipPicture.h"
#include "merge/MergeBoard.h"
#include "merge/SavedAttic.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "state/wallet/WalletController.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/widgets/ScrollHelper.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

// Nothing below names these objects; that they are constructed is what counts, one for each window
// type.
static const WindowClass<DizerUzuzaChipInfoWindow> chipInfoWindow;
static const WindowClass<HeadquartersBanknotesInfoWindow> banknotesInfoWindow;
static const WindowClass<DizerUzuzaIngredientsIncomeWindow> ingredientsIncomeWindow;
static const WindowClass<DizerUzuzaStoreWindow> storeWindow;
static const WindowClass<DizerUzuzaProgressWindow> progressWindow;
// An explicit instantiation, so the template is compiled for these types here although no other
// line asks for it.
template struct Components<MergeInfoChipViewWidget, MergeStoreWindowLot, MergeProgressWindowLot, DizerUzuzaIngredientsBalanceWidget,
                           DizerUzuzaBanknotesBalanceWidget>;

/// Copies of a sample below a node, one for each.
template <class T> static std::vector<Ref<T>> Fill(Node& container, T& sample, std::size_t count) {
    // The list is copied first, because destroying a child may change the list being walked.
    // Whatever stood there goes, so a second call replaces the tiles instead of adding to them.
    // The sample itself must not be a child of the container, or it would be gone before it is
    // copied.
    for (Node* child : std::vector(container.Children())) child->Destroy();
    std::vector<Ref<T>> copies;
    for (std::size_t i = 0; i < count; ++i) {
        copies.push_back(&Templates::Copy(sample, container));
        copies.back()->SetActive(true);
    }
    return copies;
}

// One thing, and its chain

void MergeInfoChipViewWidget::Describe(Fields& f) { f(FIELDS(button, picture, selected, unknown, text)); }
void MergeInfoChipViewWidget::OnCreate() { Listen<&MergeInfoChipViewWidget::Click>(button->OnClick); }

// A selected chip is shown even if it is not known yet. With the first of three known and the
// second selected, the third alone shows the unknown sign, and it cannot be pressed, so nobody
// looks ahead along a chain.
void MergeInfoChipViewWidget::Init(const ChipConfig& chip, bool isSelected, bool isKnown, std::string label) {
    chipId = chip.chipId;
    picture->SetSprite(PictureOf(chip));
    picture->SetActive(isKnown || isSelected);
    unknown->SetActive(!isKnown && !isSelected);
    button->SetInteractable(isKnown || isSelected);
    selected->SetActive(isSelected);
    text->SetText(std::move(label));
}

void DizerUzuzaChipInfoWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(textChipName, textChipInfo, textChipSources, textChipDrops, otherSources, chainContainer, sourcesContainer, dropsContainer,
             sample));
}

// Refresh does nothing for the chip already shown. Without clearing the id, opening the window
// again for the same chip would keep the old tiles, even if more of the chain is known by now.
void DizerUzuzaChipInfoWindow::Setup(const std::string& chipId) {
    currentChipId.clear();
    Refresh(chipId);
}

// Being a member, it hides the template of the same name, hence the velmora:: below. Each id must
// be one FindChip knows, as the result is used unchecked; Refresh sorts out the sources that are
// no chips beforehand.
void DizerUzuzaChipInfoWindow::Fill(Ref<Node> container, const std::vector<std::string>& chips, bool isChain) {
    const Values<std::string>& known = SavedAttic(state).knownChips;
    const auto tiles = velmora::Fill(*container, *sample, chips.size());
    for (std::size_t i = 0; i < chips.size(); ++i) {
        // Only a chain keeps secrets, and never its first chip. Sources and drops are always shown
        // openly.
        const bool isKnown = !isChain || i == 0 || known.Contains(chips[i]);
        tiles[i]->Init(*board.Data().FindChip(chips[i]), isChain && chips[i] == currentChipId, isKnown,
                       isChain && chips.size() > 1 ? std::to_string(i + 1) : "");
        // A tile leads to its own chip in the same window, so one can walk from chip to source and
        // on.
        Listen<&DizerUzuzaChipInfoWindow::Refresh>(tiles[i]->OnClicked);
    }
}

/// Cupboards and boxes that give the first of its chain, or itself; the market; a burst bubble.
std::vector<std::string> DizerUzuzaChipInfoWindow::SourcesOf(std::string_view chipId) const {
    // For Pancakes_2 this asks who drops Pancakes_1 and then who drops Pancakes_2. If the chip is
    // the first of its chain, both questions are the same, and the check for doubles keeps the
    // answer single.
    std::vector<std::string> sources;
    for (const std::string& wanted : {board.Data().GetFullOrderedChipChain(chipId).front(), std::string(chipId)})
        for (const ChipConfig& chip : board.Data().chipConfigs) {
            if (!chip.IsGenerator()) continue;
            const auto drops = board.Data().GetPossibleDrop(chip.useActionParameter);
            // Generators of one group count as one source under the group's name, which need not
            // be the id of a chip.
            const std::string source = chip.sourceGroup.empty() ? chip.chipId : chip.sourceGroup;
            if (std::ranges::any_of(drops, [&](const ChipDropConfig& drop) { return drop.chip == wanted; }) &&
                !std::ranges::count(sources, source))
                sources.push_back(source);
        }
    if (chipId == "ActualCoins") sources.push_back("BubbleSource");
    // Looks through all layouts of the market, not just the one on sale now.
    for (const auto& [id, layout] : board.Data().config.storeConfig.inLayoutConfigs)
        if (std::ranges::count(layout.lots, chipId, &MergeStoreLotConfig::chipId) && !std::ranges::count(sources, "StoreSource"))
            sources.push_back("StoreSource");
    return sources;
}

void DizerUzuzaChipInfoWindow::Refresh(const std::string& id) {
    const ChipConfig* chip = board.Data().FindChip(id);
    if (!chip || id == currentChipId) return;
    // From here on chip is used and not id: id may be the string of the tile just clicked, and
    // Fill destroys the tiles.
    currentChipId = chip->chipId;
    textChipName->SetTerm(chip->nameTerm);
    textChipInfo->SetTerm(chip->infoTerm, {{"CHIPS", DescribeDrops(board, chip->chipId, texts)}});
    Fill(chainContainer, board.Data().GetFullOrderedChipChain(chip->chipId), true);

    std::vector<std::string> sources = SourcesOf(chip->chipId), drops;
    std::string others;   // no things of the board
    // Sorts while erasing: a source that is a chip stays for a tile, any other leaves the list and
    // adds its text to others, with a comma from the second on. BubbleSource and StoreSource end
    // up there.
    std::erase_if(sources, [&](const std::string& source) {
        if (board.Data().FindChip(source)) return false;
        others += (others.empty() ? "" : ", ") + texts.Get("Merge/Info/" + source);
        return true;
    });
    otherSources->SetText(others);
    otherSources->SetActive(!others.empty());
    textChipSources->SetActive(!sources.empty() || !others.empty());
    // Called with an empty list too, as that is what removes the tiles of the chip shown before.
    // The same goes for the drops below.
    Fill(sourcesContainer, sources, false);
    if (chip->IsGenerator())
        for (const ChipDropConfig& drop : board.Data().GetPossibleDrop(chip->useActionParameter))
            if (!std::ranges::count(drops, drop.chip)) drops.push_back(drop.chip);
    textChipDrops->SetActive(!drops.empty());
    // The tiles below name the drops, so the place for them in the text stays empty.
    textChipDrops->SetTerm("Merge/MainWindow/Widget/Generator", {{"CHIPS", ""}});
    Fill(dropsContainer, drops, false);
}

// Out of ingredients

static constexpr double tapsEndWith = 0.6;   // seconds without one

void DizerUzuzaIngredientsIncomeWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(crystalButton, adButton, playButton, crystalIngredients, crystalPrice, adIngredients, noFilm));
}

void DizerUzuzaIngredientsIncomeWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&DizerUzuzaIngredientsIncomeWindow::Buy>(crystalButton->OnClick);
    Listen<&DizerUzuzaIngredientsIncomeWindow::Watch>(adButton->OnClick);
    Listen<&DizerUzuzaIngredientsIncomeWindow::Play>(playButton->OnClick);
    // Hears presses anywhere, not only on the buttons, since the taps meant for the cupboard may
    // land beside them.
    Listen<&DizerUzuzaIngredientsIncomeWindow::OnDown>(pointer.OnDown);
}

/// Until he has paused once, each tap still means the cupboard.
bool DizerUzuzaIngredientsIncomeWindow::IsUnread() const { return MergeWindow::IsUnread() || Clock::RealNow() - tappedOnAt < tapsEndWith; }
// Only a press while the window is unread renews the wait. Taps 0.45 apart keep it going without
// end; after a gap of 0.6 or more, once the base has no objection either, presses no longer count
// against him, however fast they come. The time is real time, so setting the game's clock does not
// shorten it.
void DizerUzuzaIngredientsIncomeWindow::OnDown(Vec2) {
    if (IsUnread()) tappedOnAt = Clock::RealNow();
}

void DizerUzuzaIngredientsIncomeWindow::Play() {
    if (IsInteractable()) model.OnPlayWanted();
}

/// A film may have come meanwhile.
void DizerUzuzaIngredientsIncomeWindow::OnUpdate() {
    // Asked again at each update, so the button and the notice swap by themselves while the window
    // is open.
    const bool hasFilm = ingredients.IsAdsIngredientsReady();
    adButton->SetInteractable(hasFilm);
    noFilm->SetActive(!hasFilm);
}

void DizerUzuzaIngredientsIncomeWindow::Setup() {
    crystalIngredients->SetText(Format("+{0}", ingredients.Config().ingredientsForPurchasingByCrystals));
    crystalPrice->SetText(Format("{0}", ingredients.Config().priceOfPurchasingIngredientsByCrystals));
    adIngredients->SetText(Format("+{0}", ingredients.Config().ingredientsForWatchingAd));
}

void DizerUzuzaIngredientsIncomeWindow::Buy() {
    // A refused purchase ends here, and no ingredients fly that were not bought.
    if (!ingredients.TryPurchaseIngredientsByCrystals()) return;
    flying.Launch(ItemIds::HeadquartersMergeEnergy, ingredients.Config().ingredientsForPurchasingByCrystals,
                  Layout::OnScreen(*crystalButton->node).Centre());
}

Task<> DizerUzuzaIngredientsIncomeWindow::Watch() {
    const bool isSeen = co_await ingredients.TryShowRewardedAdForPurchasingIngredients();
    // The wait lasts as long as the film, and the window may be closed by then. Without a visible
    // button there is no place for the flight to start from, so nothing more is shown.
    if (!isSeen || !IsVisible()) co_return;
    flying.Launch(ItemIds::HeadquartersMergeEnergy, ingredients.Config().ingredientsForWatchingAd,
                  Layout::OnScreen(*adButton->node).Centre());
    Setup();
}

// The market

void MergeStoreWindowLot::Describe(Fields& f) { f(FIELDS(buyButton, infoButton, picture, nameText, priceLabel, amountText)); }

void MergeStoreWindowLot::OnCreate() {
    Listen<&MergeStoreWindowLot::Buy>(buyButton->OnClick);
    Listen<&MergeStoreWindowLot::ShowInfo>(infoButton->OnClick);
}

// Keeps the index rather than the config, and Buy and ShowInfo look the lot up again with it. The
// index must be valid in the current layout, and the chip of the lot must exist on the board.
void MergeStoreWindowLot::Init(int shown) {
    lot = shown;
    const MergeStoreLotConfig& config = store.GetStoreLotConfigs()[lot];
    const ChipConfig& chip = *board.Data().FindChip(config.chipId);
    const int left = store.GetRemainingLotStockAmount(lot);
    picture->SetSprite(PictureOf(chip));
    nameText->SetTerm(chip.nameTerm);
    priceLabel->SetText(Format("{0}", config.coinPrice + config.crystalPrice));   // one of them
    // The sum above works because one price is 0: 0 coins and 12 crystals read 12, with the
    // crystal beside it. The coin is chosen whenever there is a coin price.
    priceLabel->node->box.sprite = config.coinPrice > 0 ? "pictures/icons/coin" : "pictures/icons/crystal";
    if (left > 0) amountText->SetTerm("Merge/Store/Amount", {{"AMOUNT", left}});
    else amountText->SetTerm("Merge/Store/Sold");
    // A sold lot stays in its place, pale and without a buy button, but its info can still be
    // opened.
    buyButton->SetActive(left > 0);
    picture->node->alpha = left > 0 ? 1 : 0.4f;
}

void MergeStoreWindowLot::Buy() {
    if (!store.TryPurchaseLot(lot)) return;
    Tween::Punch(picture->node, 0.2f, 0.4f, 2).Play();
    Sound::Play(AudioEvent::SwmClaimPrize);
    flying.Launch(store.GetStoreLotConfigs()[lot].chipId, 1, Layout::OnScreen(*picture->node).Centre());
    // Reads the stock again for this tile alone. If that was the last piece, the amount turns to
    // sold and the button goes, while the other tiles stay as they are.
    Init(lot);
}

void MergeStoreWindowLot::ShowInfo() {
    manager.ShowWindow<DizerUzuzaChipInfoWindow>("merge_store", store.GetStoreLotConfigs()[lot].chipId);
}

void DizerUzuzaStoreWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(lots, lot, timer, updateButton, updatePrice));
}

void DizerUzuzaStoreWindow::OnCreate() {
    WindowController::OnCreate();
    Listen<&DizerUzuzaStoreWindow::Reroll>(updateButton->OnClick);
    // New lots are shown when the store announces them, whatever brought them about, so the window
    // also keeps up when the layout changes while it is open.
    Listen<&DizerUzuzaStoreWindow::ShowLots>(store.LayoutUpdated);
}

void DizerUzuzaStoreWindow::Setup() {
    // The timer gets a question and not a number, so after a change of layout it counts the new
    // time without being set again.
    timer->CountDown([this] { return store.GetRemainingTimeOfLayout(); });
    updatePrice->SetText(Format("{0}", store.GetUpdatePrice()));
    ShowLots();
}

void DizerUzuzaStoreWindow::ShowLots() {
    BeginReading();   // other things stand there now, under the same finger
    const auto tiles = Fill(*lots, *lot, store.GetStoreLotConfigs().size());
    Sequence one_by_one;
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        tiles[i]->Init(int(i));
        // Made small at once, so no tile stands at full size before its turn. The third tile
        // starts at 0.16 and each takes 0.2, so they overlap like a wave.
        tiles[i]->node->scale = {0.6f, 0.6f};
        one_by_one.Insert(0.08f * float(i), Tween::Scale(tiles[i]->node, 1, 0.2f).Ease(Ease::OutBack));
    }
    one_by_one.Play();
}

// The stairs

void MergeProgressWindowLot::Describe(Fields& f) { f(FIELDS(scoreLabel, present, goods, lock, check)); }

void MergeProgressWindowLot::Init(const TrackMark& mark, DizerUzuzaProgressWindowLotState shown) {
    scoreLabel->SetText(Format("{0}", mark.target));
    goods->SetReward(mark.reward);
    ChangeState(shown);
}

void MergeProgressWindowLot::ChangeState(DizerUzuzaProgressWindowLotState next) {
    using enum DizerUzuzaProgressWindowLotState;
    // Compares with the old state, so it has to come before the assignment. The present jumps when
    // it leaves Locked, whether for Available or straight for Gained, but not on the way from
    // Available to Gained.
    if (next != Locked && state == Locked) Tween::Punch(present, 0.2f, 0.5f, 3).Play();
    state = next;
    lock->SetActive(state == Locked);
    check->SetActive(state == Gained);
    present->alpha = state == Gained ? 0.5f : 1;
}

void DizerUzuzaProgressWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(road, steps, bar, fillTip, banknotesText, newStairs, lot));
}

void DizerUzuzaProgressWindow::Setup() {
    using enum DizerUzuzaProgressWindowLotState;
    lots = Fill(*steps, *lot, model.Marks().size());
    for (int i = 0; i < int(lots.size()); ++i) {
        const TrackMark& mark = model.Marks()[i];
        // A present reached since the last visit still starts as Locked. With 10 shown last, 30
        // scored now and a target of 20, it opens only when the moving bar passes 20.
        lots[i]->Init(mark, model.IsReceived(i)                                           ? Gained
                            : model.LastShownScore() >= mark.target && model.IsReached(i) ? Available
                                                                                          : Locked);
    }
    banknotesText->SetTerm("Merge/Progress/Banknotes", {{"COUNT", wallet.GetItemCount(ItemIds::HeadquartersMergeBanknote)}});
    // Only right after a change of stairs: a later line of rewards with nothing scored on it yet.
    newStairs->SetActive(model.RewardLineIndex() > 0 && model.Score() == 0);
    ShowScore(float(model.LastShownScore()));
}

// With presents waiting, the window is locked before it is even seen, so it cannot be closed ahead
// of them. If the model holds this window locked, nothing will be given here, and closing stays
// possible.
void DizerUzuzaProgressWindow::OnStartShowWindow() {
    SetCloseLocked(!model.isProgressWindowLocked && !model.GetAllPendingRewards().empty());
    Run(AnimateScoreChange());
}

/// It is full up to the middle of a present when that is reached, whatever the targets; the last one fills it.
float DizerUzuzaProgressWindow::BarRatio(float score) const {
    // With targets 10, 30, 60 and 100 the bar stands at 0.125, 0.375, 0.625 and 1. A score of 20
    // is halfway from 10 to 30 and gives 0.25. Above the last target, or without any marks, it is
    // full.
    const std::vector<TrackMark>& marks = model.Marks();
    float before = 0, from = 0;
    for (std::size_t i = 0; i < marks.size(); ++i) {
        const float target = float(marks[i].target), to = i + 1 == marks.size() ? 1 : (float(i) + 0.5f) / float(marks.size());
        // For a score of 0 or more the divisor is above zero: coming this far means the score has
        // reached before and is still below target.
        if (score < target) return from + (to - from) * (score - before) / (target - before);
        before = target;
        from = to;
    }
    return 1;
}

/// The first present that is still ahead, else the last.
Node& DizerUzuzaProgressWindow::NextStep(float score) const {
    // A score exactly on a target counts as past it, so with targets 10 and 30 a score of 10 leads
    // to the second present. Without presents the container itself serves as the place to scroll
    // to.
    for (int i = 0; i < int(lots.size()); ++i)
        if (float(model.Marks()[i].target) > score) return *lots[i]->node;
    return lots.empty() ? *steps : *lots.back()->node;
}

void DizerUzuzaProgressWindow::ShowScore(float score) {
    const float ratio = BarRatio(score);
    bar->box.fill = ratio;
    fillTip->SetActive(score < float(model.TargetProgressScore()));
    // Measured from the middle of the bar: at a ratio of 0.25 and a width of 400 the tip stands at
    // -100.
    fillTip->position = {(ratio - 0.5f) * bar->rect.w, 0};
    // Runs at each step of the moving bar, so it touches only presents that are still Locked. Each
    // one opens once, and a gained one is never set back.
    for (int i = 0; i < int(lots.size()); ++i)
        if (lots[i]->State() == DizerUzuzaProgressWindowLotState::Locked && score >= float(model.Marks()[i].target))
            lots[i]->ChangeState(DizerUzuzaProgressWindowLotState::Available);
}

/// First the way, then what waits on it: credited at once, and shown one after another.
Task<> DizerUzuzaProgressWindow::AnimateScoreChange() {
    const float from = float(model.LastShownScore()), to = float(model.Score());
    for (int frame = 0; frame < 2; ++frame) co_await NextFrame();   // the steps have their places
    ScrollHelper::CentredOnChild(*road, NextStep(from));
    ShowScore(from);
    // The jump to the old place happens unseen; the slow scroll waits until the window is fully
    // there.
    co_await Until([this] { return IsShown(); });
    ScrollHelper::CentredOnChildByTime(*road, NextStep(to), 0.6f).Play();
    if (from != to) {
        const auto moving = Sound::Loop(AudioEvent::SwmProgressBarMove, this);
        co_await Tween::Value(from, to, 1, [this](float score) { ShowScore(score); }).For(this).Ease(Ease::InOutSine).Play().Ended();
        // Stored only after the bar has arrived, so the next visit starts from here and does not
        // play the same stretch again.
        model.SetLastShownScore(int(to));
    }
    // Sets the end value exactly, and is also what counts when the score has not moved and no
    // tween ran.
    ShowScore(to);
    if (model.isProgressWindowLocked) co_return;
    SetCloseLocked(true);
    // Unlocks on whichever way this task ends, also by the early return below. It holds a
    // reference it can test, as the window may be gone by then.
    const AtEnd given([self = Ref(this)] {
        if (self) self->SetCloseLocked(false);
    });
    // With nothing given the window stays open for reading, and only a visit that brought presents
    // closes it by itself.
    if (!co_await GiveWhatWaits()) co_return;
    co_await RealSeconds(0.8f);
    // Done by hand before hiding, because the guard above acts only when the task ends, which is
    // after Hide.
    SetCloseLocked(false);
    Hide();
}

Task<bool> DizerUzuzaProgressWindow::GiveWhatWaits() {
    bool hasGiven = false;
    for (int i = 0; i < int(lots.size()); ++i) {
        if (!model.IsAvailableToReceive(i)) continue;
        // Taken before Receive, since the model may answer differently once the present counts as
        // received. The pause at the end of each round makes the presents come one after another.
        const CashData reward = model.RewardOf(i);
        if (!model.Receive(i)) continue;
        hasGiven = true;
        lots[i]->ChangeState(DizerUzuzaProgressWindowLotState::Gained);
        Sound::Play(AudioEvent::SwmUnlockPrize);
        flying.Collect(reward, lots[i]->present);
        co_await RealSeconds(0.35f);
    }
    while (model.IsCyclicMilestoneRewardAvailable()) {
        const CashData reward = model.GetCurrentCyclicMilestone()->reward;
        // The break is needed: after a refusal the same milestone might still be available, and
        // the loop would not end.
        if (!model.ReceiveCurrentCyclicMilestoneReward()) break;
        hasGiven = true;
        Sound::Play(AudioEvent::SwmClaimPrize);
        // Waits for each award to be over before asking for the next, so two milestones reached at
        // once are shown in turn.
        co_await awards.GivingOutAwardAsync({.CashData = reward, .TitleLocalizeKey = "Merge/Chest/Title", .NeedSkipChest = true});
    }
    co_return hasGiven;
}

// The flag and the button go together. The button is disabled here, while the two methods below
// read the flag for the other ways of closing.
void DizerUzuzaProgressWindow::SetCloseLocked(bool isLocked) {
    isCloseLocked = isLocked;
    HideButton->SetInteractable(!isLocked);
}
void DizerUzuzaProgressWindow::BackgroundClicked() {
    if (!isCloseLocked) WindowController::BackgroundClicked();
}
// An empty function while locked, so there is no command to carry out.
std::function<void()> DizerUzuzaProgressWindow::CreateCommand() {
    return isCloseLocked ? std::function<void()>() : WindowController::CreateCommand();
}

// Plates

void DizerUzuzaBanknotesBalanceWidget::OnEnable() {
    BalanceItemWidget::OnEnable();
    Listen<&DizerUzuzaBanknotesBalanceWidget::Explain>(button->OnClick);
}
void DizerUzuzaBanknotesBalanceWidget::Explain() { windows.ShowWindow<HeadquartersBanknotesInfoWindow>("merge"); }

void DizerUzuzaIngredientsBalanceWidget::Describe(Fields& f) {
    BalanceItemWidget::Describe(f);
    f(FIELDS(noIngredientsNotification));
}

void DizerUzuzaIngredientsBalanceWidget::OnEnable() {
    BalanceItemWidget::OnEnable();
    Listen<&DizerUzuzaIngredientsBalanceWidget::OpenIncome>(button->OnClick);
    Listen<&DizerUzuzaIngredientsBalanceWidget::ShowWhetherEmpty>(wallet.OnInventoryItemChanged);
    // The wallet reports later changes only, so the state at the moment of enabling has to be read
    // here once.
    ShowWhetherEmpty();
}

void DizerUzuzaIngredientsBalanceWidget::OpenIncome() { windows.ShowWindow<DizerUzuzaIngredientsIncomeWindow>("merge"); }
void DizerUzuzaIngredientsBalanceWidget::ShowWhetherEmpty() {
    noIngredientsNotification->SetActive(wallet.GetItemCount(ItemIds::HeadquartersMergeEnergy) < 1);
}
}
