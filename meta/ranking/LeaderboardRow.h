#pragma once
#include "engine/object/Component.h"
#include "meta/ranking/Ranking.h"

namespace velmora {

class CashData;
class Image;
struct LeagueLadder;
class LeagueEmblem;
class NameText;
class PlayerFace;
class Text;
class TournamentPresentBubbleSummoner;
class Variant;

/// One of those who stand on a leaderboard: a row, or a column on a board that lies on its side.
class LeaderboardRow : public Component {
public:
    void Describe(Fields& f) override;

    virtual void Show(const Ranking::Row& row, const std::string& goal);
    /// Badges of the first three, and a number for the others. It changes while somebody goes past.
    void ShowPlace(int place);
    /// What the place brings; the first bracket has the finest chest.
    void ShowPrize(const CashData* reward, int bracket, const std::string& hint);
    /// Where the place leads when the contest ends; a tap on the shield says it in words.
    void ShowLeague(const LeagueLadder& ladder);
    /// `height`: how high it is among all, from 0 to 1; a balloon may hang there.
    void ShowScore(int score, float height);
    /// Others stand before it, who are not listed.
    void ShowGap(bool isApart) { gap->SetActive(isApart); }
    /// Sparks, while it goes up.
    void ShowRise(bool isRising) { rise->SetActive(isRising); }

    /// A tap on it leads somewhere.
    void SetTappable(bool isTappable);

    const std::string& Id() const { return id; }
    TournamentPresentBubbleSummoner& Prize() const { return *prize; }
    /// The chest hops, before it opens.
    Task<> AnimateBox();
    CallbackList<Ref<LeaderboardRow>> OnTap;

protected:
    void OnCreate() override;

private:
    void Tap() { OnTap(this); }

    std::string id;
    int shownPlace = -1;
    std::string leagueTooltip = "TopGrade/Leaderboard/LeagueTooltip/";   // before "Upgrade", "Downfall" or "Same"
    float climb = 0;                                                     // how far `climber` goes up
    std::vector<Ref<Variant>> look;                                      // whose it is
    Ref<Variant> badge, chest;
    std::vector<Ref<Text>> placeTexts;
    Ref<PlayerFace> face;
    Ref<NameText> nameText, noteText;
    Ref<Text> scoreText;
    Ref<Image> goalIcon;
    Ref<LeagueEmblem> league;
    Ref<TournamentPresentBubbleSummoner> prize;
    Ref<Node> arrowUp, arrowDown, rise, climber, gap;
};

}
