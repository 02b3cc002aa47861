#pragma once
#include "tournaments/board/TournamentBoardWindow.h"
#include "tournaments/stake/StakeWindows.h"

namespace velmora {

class GrandPrixHotel;
class GrandPrixPersistentDataProvider;
class JournalUpgradeBar;
class UpgradeShop;
struct UpgradeItemData;

/// Into the house of the race and on to its next level. Who has no ticket is offered some there.
Task<> DriveGrandPrix();

/// Tells a day before that there will be a race, and flies to the tile that leads there.
class GrandPrixAnnouncementWindow : public AgreeWindowBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnAgreeButtonClick() override { FlyToTile(); }

private:
    Task<> FlyToTile();
    Task<> HideTimerAtStart();

    Ref<PrettyTimer> timer;
    Ref<Node> moveRoot;
    GrandPrixHotel& hotel = Inject();
};

/// Who drives for us. Then the player may go there.
class GrandPrixCutSceneWindow : public StakeCutsceneWindow {};

class GrandPrixRulesWindow : public WindowController {};

/// The board of the race. When it is over, it hands out the prize of the player's place.
class GrandPrixTournamentWindow : public TournamentBoardWindow {
public:
    void Setup(std::string tournamentId);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnAgreeButtonClick() override;
    void Refresh() override;
    Task<> PlayBeside() override { return {}; }
    LastShown<int>& LastPlace() override;
    void SaveLastPlace() override;

private:
    Ref<Text> result;   // what Granny says to the place
    GrandPrixPersistentDataProvider& seen = Inject();
    GrandPrixHotel& hotel = Inject();
};

/// What a station of the house is like with a star, and what the next one makes of it.
class GrandPrixCorvelUpgradeWindowCard : public Component {
public:
    void Describe(Fields& f) override;
    void SetItem(const UpgradeItemData& station, int tier, int nextTier);

private:
    Ref<Image> art;
    Ref<Text> name;
    Ref<JournalUpgradeBar> spec;
};

/// What the stars bring the house: a page for each.
class GrandPrixCorvelUpgradeWindow : public WindowController {
public:
    void Setup(int star);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void ShowStar(int star);
    void OnPrevious() { ShowStar(shown - 1); }
    void OnNext() { ShowStar(shown + 1); }

    int shown = 0;
    Ref<Text> title;
    std::vector<Ref<Node>> stars;
    std::vector<Ref<GrandPrixCorvelUpgradeWindowCard>> cards;
    Ref<Button> previousButton, nextButton;
    UpgradeShop& shop = Inject();
};

}
