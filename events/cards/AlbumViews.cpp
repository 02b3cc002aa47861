/*
 * Draws the card album: places where cards are stuck in, loose copies with their progress, and the
 * spread that holds both. AlbumSpread::Show has to come first, because it sets the page that the
 * other methods read, and it gives the pack at one index to the place and the copies at that same
 * index. Copies first appear with the count the player last saw; PlayProgress then lets them grow
 * to the current one. Two free functions serve pictures and tooltips.
 */
#include "events/cards/AlbumViews.h"
#include "core/sound/Sound.h"
#include "engine/Format.h"
#include "engine/asset/Texts.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "people/profile/AvatarWallet.h"
#include "people/profile/IconAvatarDataProvider.h"
#include "ui/items/TooltipUtils.h"
#include "ui/widgets/AnimatedProgressBar.h"

namespace velmora {

template struct Components<CardPhoto, CardCollectionSlotView, CardCollectionCardView, AlbumSpread>;

std::string PictureOf(const std::string& card) { return "pictures/cards/" + card; }

// Lists the collections that the cards in a reward can come from. Items that are no abstract cards
// have no pool and add nothing.
void ExplainCards(TooltipSummoner& summoner, const CashData& reward) {
    const CardCollectionsModel& album = Inject();
    Texts& texts = Inject();
    auto said = std::make_shared<TooltipContentData_DataSet>();
    for (const auto& [item, amount] : reward.Items()) {
        const AbstractCardConfig* card = album.Data().GetAbstractCardConfig(item);
        for (const CardCollectionId& id : card ? card->collectionsPool : std::vector<CardCollectionId>()) {
            const CardCollectionConfig* page = album.Data().FindCollection(id.collectionName);
            // Pools may overlap, so a collection is added once by its name: pools A, B and B, C
            // give A, B, C. Names without a known collection are passed over.
            if (!page || std::ranges::count(said->data, page->Name(), &ItemVisualData::ItemName)) continue;
            // The first card stands for the whole collection, which therefore must have at least
            // one.
            const std::string picture = PictureOf(page->cardPacks.front().Name());
            said->data.push_back({.SpriteBig = picture, .SpriteSmall = picture, .ItemCount = 1, .ItemName = page->Name()});
        }
    }
    said->text = texts.Get("CollectionGrandPriz /CollectionGrandPriz/InfoPopUpPack/Text", {{"COUNT", album.GetTotalCardsCount(reward)}});
    summoner.Init(std::move(said));
}

// A picture

void CardPhoto::Describe(Fields& f) { f(FIELDS(picture, words, amount, many)); }

void CardPhoto::Show(const std::string& card, int count) {
    picture->SetSprite(PictureOf(card));
    words->SetTerm("Album/Cards/" + card);
    amount->SetText(Format("x{0}", count));
    many->SetActive(count > 1);
}

// A place

static constexpr float askewBy[] = {-2.5f, 1.5f, 3, 2, -3, -1};
static constexpr float comesDownBy = 16;   // degrees

void CardCollectionSlotView::Describe(Fields& f) { f(FIELDS(photo, empty, stuckIn, corners, lookButton)); }
void CardCollectionSlotView::OnCreate() { Listen<&CardCollectionSlotView::OnPressed>(lookButton->OnClick); }

void CardCollectionSlotView::Init(const CardPackConfig& pack, bool isStuckIn, int place) {
    card = pack.Name();
    // The tilt follows from the place, so a card hangs the same way at each showing. After six
    // places the tilts repeat: place 7 takes index 7 % 6 = 1, which is 1.5 degrees.
    askew = askewBy[std::size_t(place) % std::size(askewBy)];
    photo->SetSprite(PictureOf(card));
    stuckIn->SetActive(isStuckIn);
    empty->SetActive(!isStuckIn);
    stuckIn->turn = askew;
    corners->alpha = 1;
}

// Plays the sticking in and ends in the look that Init gives a stuck card. Init must have run
// before, since it sets the tilt. At place 0 the photo starts at -2.5 + 16 = 13.5 degrees and
// turns back to -2.5.
Task<> CardCollectionSlotView::OpenAsyncTask() {
    stuckIn->SetActive(true);
    empty->SetActive(false);
    stuckIn->turn = askew + comesDownBy;
    corners->alpha = 0;
    co_await RealSeconds(0.2);
    co_await Tween::Turn(stuckIn, askew, 0.35f).Ease(Ease::OutBack).Play().Ended();
    Sound::Play(AudioEvent::ExpCompendiumPointsAdded);
    // The punch is not awaited and runs beside the fade. The fade is shorter, so the task can end
    // while the photo still moves.
    Tween::Punch(stuckIn, 0.05f, 0.3f).Play();
    co_await Tween::Fade(corners, 1, 0.15f).Play().Ended();
}

// Loose copies

void CardCollectionCardView::Describe(Fields& f) { f(FIELDS(photo, countText, bar, inAlbum, reward, stickButton)); }
void CardCollectionCardView::OnCreate() { Listen<&CardCollectionCardView::OnPressed>(stickButton->OnClick); }

void CardCollectionCardView::SetData(const CardPackConfig& pack) {
    card = pack.Name();
    photo->SetSprite(PictureOf(card));
    reward->Set(pack.reward);
    inAlbum->SetActive(album.FirstRewardReceived(pack));
    // This is the count last shown, not the current one; the difference is left for
    // ApplyStateAsync to play.
    ShowCount(album.ShownCount(pack));
}

void CardCollectionCardView::SetStuckIn() {
    ShowCount(0);
    inAlbum->SetActive(true);
}

Node& CardCollectionCardView::Photo() const { return *photo->node; }
Node& CardCollectionCardView::Present() const { return *reward->node; }
Node& CardCollectionCardView::StickButton() const { return *stickButton->node; }

void CardCollectionCardView::ShowCount(int count) {
    // The pack is looked up by name and dereferenced, so SetData must have set a card that the
    // album knows.
    const CardPackConfig& pack = *album.Data().GetCardPackConfig(card);
    const bool isFull = count >= pack.cardsCount;
    photo->node->alpha = count > 0 ? 1 : 0.35f;
    countText->SetTerm("Album/Copies", {{"COUNT", count}, {"NEEDED", pack.cardsCount}});
    // The bar stops at full while the text tells the true number: 7 copies where 5 are needed read
    // as 7, with the bar at 5 of 5. A full bar gives way to the stick button.
    bar->Init(float(std::min(count, pack.cardsCount)), float(pack.cardsCount));
    stickButton->SetActive(isFull);
    bar->SetActive(!isFull);
}

Task<> CardCollectionCardView::ApplyStateAsync() {
    const CardPackConfig& pack = *album.Data().GetCardPackConfig(card);
    const int before = album.TakeShownCount(pack), now = album.CurrentCardsCount(pack);
    // Growth is played as long as the bar had room. From 2 to 6 with 5 needed it runs up to 5;
    // from 5 to 7 it was full already, and just the text changes.
    if (now > before && before < pack.cardsCount) {
        photo->node->alpha = 1;
        Tween::Punch(photo->node, 0.1f, 0.4f).Play();
        Sound::Play(AudioEvent::FloretProgressbar);
        co_await bar->InitAsync(float(std::min(now, pack.cardsCount)), float(pack.cardsCount));
    }
    ShowCount(album.CurrentCardsCount(pack));   // they may have been stuck in meanwhile
}

// Two pages

void AlbumSpread::Describe(Fields& f) {
    f(FIELDS(left, right, titleText, pageText, filledText, giftBox, received, faceFrame, face, reward, places, cards));
}

void AlbumSpread::OnCreate() {
    // The same places and cards serve page after page, so they are listened to once here and not
    // in Show.
    for (const Ref<CardCollectionSlotView>& place : places) Listen<&AlbumSpread::LookAt>(place->OnLookedAt);
    for (const Ref<CardCollectionCardView>& card : cards) Listen<&AlbumSpread::Stick>(card->OnCollectionRewardClicked);
}

void AlbumSpread::Show(const CardCollectionConfig& shown, int number, int count) {
    // The address is kept, not a copy, so the collection must live as long as the spread shows it.
    page = &shown;
    titleText->SetTerm("Album/Collections/" + page->Name());
    pageText->SetText(Format("{0}/{1}", number, count));
    reward->Set(page->reward);
    const CashData faces = avatars.GetCashDataOnlyWithAvatars(page->reward);
    faceFrame->SetActive(!faces.IsEmpty());
    // Of several avatars in the reward the first one gives the picture; without any, the frame is
    // hidden.
    if (!faces.IsEmpty()) face->SetSprite(avatarPictures.GetData(faces.Items().begin()->key)->iconSpriteRef);
    // Places and cards are walked with one index, so there must be at least as many cards as
    // places. Those beyond the page's packs are switched off.
    for (std::size_t i = 0; i < places.size(); ++i) {
        const bool isUsed = i < page->cardPacks.size();
        places[i]->SetActive(isUsed);
        cards[i]->SetActive(isUsed);
        if (!isUsed) continue;
        places[i]->Init(page->cardPacks[i], album.FirstRewardReceived(page->cardPacks[i]), int(i));
        cards[i]->SetData(page->cardPacks[i]);
    }
    ShowFilled();
    SetLeft(1);
    SetRight(1);
}

void AlbumSpread::ShowFilled() {
    const CardCollection filled(*page);
    filledText->SetText(Format("{0}/{1}", filled.Score(), page->cardPacks.size()));
    received->SetActive(filled.IsReceived());
}

Task<> AlbumSpread::PlayProgress() {
    std::vector<Task<>> growing;
    // The tasks are all made before the first is awaited, so the bars grow side by side, and the
    // whole ends with the slowest.
    for (std::size_t i = 0; i < cards.size() && i < page->cardPacks.size(); ++i) growing.push_back(cards[i]->ApplyStateAsync());
    for (const Task<>& one : growing) co_await one;
}

CardCollectionSlotView* AlbumSpread::PlaceOf(const std::string& card) const {
    const auto found = std::ranges::find(page->cardPacks, card, &CardPackConfig::Name);
    // Packs and places share their order, so the index found in one serves the other. A card from
    // another page gives null, which callers have to expect.
    return found == page->cardPacks.end() ? nullptr : &*places.at(std::size_t(found - page->cardPacks.begin()));
}
CardCollectionCardView* AlbumSpread::CopiesOf(const std::string& card) const {
    const auto found = std::ranges::find(page->cardPacks, card, &CardPackConfig::Name);
    return found == page->cardPacks.end() ? nullptr : &*cards.at(std::size_t(found - page->cardPacks.begin()));
}

void AlbumSpread::Fold(Node& side, float share, float spine) {
    side.SetActive(share > 0);
    side.scale.x = share;
    side.position.x = spine * side.rect.w * (1 - share) / 2;
}

}
