#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"
#include "events/cards/CardCollectionsModel.h"

namespace velmora {

class AnimatedProgressBar;
class AvatarWallet;
class Button;
class IconAvatarDataProvider;
class Image;
class SimpleRewardWidget;
class Text;
class Texts;
class TooltipSummoner;
class TournamentPresentBubbleSummoner;

std::string PictureOf(const std::string& card);
/// Tells how many pictures a reward brings, and of which pages.
void ExplainCards(TooltipSummoner& summoner, const CashData& reward);

/// A picture with the words below it, large enough to be read.
class CardPhoto : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const std::string& card, int count = 0);

private:
    Ref<Image> picture;
    Ref<Text> words, amount;
    Ref<Node> many;
};

/// A place on the album's paper. What is stuck in has paper corners, and hangs a little askew as people do it.
class CardCollectionSlotView : public Component {
public:
    void Describe(Fields& f) override;
    void Init(const CardPackConfig& pack, bool isStuckIn, int place);
    /// It has just come down crooked: it is put straight, and gets its corners.
    Task<> OpenAsyncTask();
    CallbackList<std::string> OnLookedAt;

protected:
    void OnCreate() override;

private:
    void OnPressed() { OnLookedAt(card); }

    std::string card;
    float askew = 0;
    Ref<Image> photo;
    Ref<Node> empty, stuckIn, corners;
    Ref<Button> lookButton;
};

/// The loose copies of one picture, how many it takes, and what they bring.
class CardCollectionCardView : public Component {
public:
    void Describe(Fields& f) override;
    /// Shows as many copies as the player saw last.
    void SetData(const CardPackConfig& pack);
    /// Goes on to as many as he has.
    Task<> ApplyStateAsync();
    /// They are on their way into the album.
    void SetStuckIn();
    Node& Photo() const;
    Node& Present() const;
    Node& StickButton() const;
    CallbackList<std::string> OnCollectionRewardClicked;

protected:
    void OnCreate() override;

private:
    void OnPressed() { OnCollectionRewardClicked(card); }
    void ShowCount(int count);

    std::string card;
    Ref<Image> photo;
    Ref<Text> countText;
    Ref<AnimatedProgressBar> bar;
    Ref<Node> inAlbum;
    Ref<TournamentPresentBubbleSummoner> reward;
    Ref<Button> stickButton;
    CardCollectionsModel& album = Inject();
};

/// Two pages that lie open: at the left what is stuck in, at the right what waits beside it.
class AlbumSpread : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const CardCollectionConfig& page, int number, int count);
    /// What has come since the player last looked.
    Task<> PlayProgress();
    void ShowFilled();

    CardCollectionSlotView* PlaceOf(const std::string& card) const;
    CardCollectionCardView* CopiesOf(const std::string& card) const;
    const std::vector<Ref<CardCollectionSlotView>>& Places() const { return places; }
    Node& GiftBox() const { return *giftBox; }

    /// Turned by half, a side stands upright and can't be seen.
    void SetLeft(float share) { Fold(*left, share, 1); }
    void SetRight(float share) { Fold(*right, share, -1); }
    Ref<Node> left, right;

    CallbackList<std::string> OnStick, OnLookedAt;

protected:
    void OnCreate() override;

private:
    static void Fold(Node& side, float share, float spine);
    void Stick(const std::string& card) { OnStick(card); }
    void LookAt(const std::string& card) { OnLookedAt(card); }

    const CardCollectionConfig* page = nullptr;
    Ref<Text> titleText, pageText, filledText;
    Ref<Node> giftBox, received, faceFrame;
    Ref<Image> face;   // of somebody who comes with the full page
    Ref<TournamentPresentBubbleSummoner> reward;
    std::vector<Ref<CardCollectionSlotView>> places;
    std::vector<Ref<CardCollectionCardView>> cards;
    AvatarWallet& avatars = Inject();
    CardCollectionsModel& album = Inject();
    IconAvatarDataProvider& avatarPictures = Inject();
};

}
