#pragma once
#include "events/cards/AlbumViews.h"
#include "state/wallet/WalletFlowMessage.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class BankUIProvider;
class FashionFeverModel;
class GivingOutAwardsController;
class ResourceFlyingController;
class Tabs;
class Confetti;

/// The album, open on a table. Ribbons lead to its themes, corners to the next page; the biscuit tin beside it takes doubles.
class CardCollectionsWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    /// Opens where there is something to take, or where the player was.
    void Setup();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void HandleWindowShown() override;

private:
    using Pages = std::vector<const CardCollectionConfig*>;
    AlbumSpread& Open() const { return *spreads[std::size_t(open)]; }
    void ShowPage(AlbumSpread& spread) { spread.Show(*pages.at(std::size_t(page)), page + 1, int(pages.size())); }
    void ShowMarks();
    void NextPage() { Run(TurnPage(page + 1, 1)); }
    void PreviousPage() { Run(TurnPage(page - 1, -1)); }
    void OnThemeOpened(int tab);
    /// To a page of the theme that is open; +1 turns it as the next one.
    Task<> TurnPage(int to, int direction);
    Task<> ShowNews();
    Task<> OpenFullPage();

    void OnStick(const std::string& card);
    Task<> StickIn(std::string card, bool isFirst, CashData reward);
    Task<> Fly(const Node& from, const Node& to, std::string picture);
    void OnLookedAt(const std::string& card);
    void OnLookedAway();

    /// Where there are pictures for the theme now.
    bool HasShop() const;
    void OnShopPressed();

    void OnTinPressed();
    Task<> UpdateMoneyBox();
    void OnItemChanged(const ItemCountDiff& change);
    void OnAlbumChanged();

    Task<> Teach();
    Task<> TeachThemes();

    CardCollectionTheme theme{};
    Pages pages;
    int page = 0, open = 0;   // the page, and which of the two spreads shows it
    bool isTinOffered = false, isTurning = false;

    std::vector<Ref<AlbumSpread>> spreads;
    Ref<Tabs> themes;
    std::vector<Ref<Node>> themeMarks;
    Ref<Button> nextButton, previousButton, tinButton, shopButton, large;
    Ref<Image> shopIcon;
    Ref<Node> nextMark, previousMark, flyer, tinMark;
    Ref<CardPhoto> largePhoto;
    Ref<AnimatedProgressBar> moneyBox;
    Ref<Confetti> confetti;
    CardCollectionsModel& album = Inject();
    BankUIProvider& bank = Inject();
    FashionFeverModel& fashion = Inject();
    GivingOutAwardsController& awards = Inject();
    ResourceFlyingController& flying = Inject();
    WalletController& wallet = Inject();
    WindowManager& windows = Inject();
};

/// The biscuit tin is full: new pictures for nothing, or more of them for crystals.
class CardCollectionsMoneyBoxPopup : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup();
    /// Whoever leaves takes what is free.
    std::function<void()> CreateCommand() override;

protected:
    void OnCreate() override;

private:
    void OnFree();
    void OnPaid();

    Ref<Button> freeButton, currencyButton;
    Ref<Text> freeCards, paidCards, currencyButtonText;
    Ref<TooltipSummoner> freeInfo, paidInfo;
    CardCollectionsModel& album = Inject();
};

/// Somebody has taken pictures. The camera prints them at a tap, and they fly into the album.
class CardCollectionNewCardWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup();
    std::function<void()> CreateCommand() override;   // the same as a tap

protected:
    void OnCreate() override;
    void HandleWindowShown() override;

private:
    void OnCameraPressed() { Run(OpenPhotoBox()); }
    void OnConfirmed() { Run(FlyIntoAlbum()); }
    Task<> OpenPhotoBox();
    Task<> FlyIntoAlbum();
    Task<> Teach();

    Ref<Button> photoBoxButton, confirmButton;
    Ref<Node> zuvImg, head, photoBoxInfoText, flash;
    std::vector<Ref<CardPhoto>> cards;
    int count = 0;
    bool isOpen = false;
    CardCollectionsModel& album = Inject();
};

}
