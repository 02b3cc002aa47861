#pragma once
#include "engine/draw/Way.h"
#include "events/treasurerace/TreasureRaceController.h"
#include "meta/track/RedirectToPlayWindow.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

class AvatarViewController;
class Confetti;
class GivingOutAwardsController;
class Image;
class PrettyTimer;
class Text;
class TournamentPresentBubbleSummoner;

/// A ship with its captain's face on the sail.
class TreasureRaceAvatar : public Component {
public:
    void Describe(Fields& f) override;
    void SetPlayer(int racerId = Race::PlayerId);

private:
    Ref<AvatarViewController> avatar;
    Ref<Image> sail;
    Ref<Node> own;   // what only the player's ship has
    TreasureRaceController& race = Inject();
};

/// A point of the way, and what drifts there for who comes first.
class TreasureRaceMapPoint : public Component {
public:
    void Describe(Fields& f) override;
    void SetReward(const RacePresent* shown);   // null: nothing, or it is gone
    void ShowReward();                          // what it is
    Task<> PlayGetReward();

private:
    Ref<Node> present;
    Ref<TournamentPresentBubbleSummoner> rewardsTooltip;
};

/// The chart: one way from the harbour to the island, with as many points at equal distances as the sprint has.
class TreasureRaceMapView : public Component {
public:
    void Describe(Fields& f) override;
    /// As the player saw it last.
    void Show(const Race& race);
    /// The way draws itself, point after point, to the first prize.
    Task<> PlayFirstShow();
    /// Each ship that is behind sails on by one point; the others make room.
    TweenEnd SailOn(const Race& race);
    Task<> PlayGetReward(int at, bool isPrize);

private:
    struct Berth {
        float distance = 0;   // on the way
        Vec2 aside;
        Vec2 On(const Way& way) const { return way.At(distance) + aside; }
    };
    struct Ship {
        int racerId;
        Ref<TreasureRaceAvatar> view;
        Berth at;
    };
    void OnDraw(Canvas& canvas) override;
    std::vector<Berth> FindBerths(const Race& race, bool isNext) const;
    void Put(Ship& ship, Berth berth);
    float DistanceOf(int level) const;
    Vec2 PierOf(int place) const { return {piers[std::size_t(place) * 2 - 2], piers[std::size_t(place) * 2 - 1]}; }

    std::vector<float> way;   // x, y, x, y, ..., from the middle
    Ref<TreasureRaceMapPoint> point;
    std::vector<float> piers;                        // the same for the three places of the island
    std::vector<Ref<TreasureRaceMapPoint>> places;   // gold, silver, bronze
    Ref<TreasureRaceAvatar> ship;
    PooledObjectsCollection<TreasureRaceMapPoint> points;
    PooledObjectsCollection<TreasureRaceAvatar> avatars;
    std::vector<Ship> ships;
    Way route;
    int finish = 1;
    float drawn = 1;    // the share of the way that shows
    float sailed = 0;   // by the player
};

/// The race on an old sea chart. It goes on from where the player saw it last, and hands out what he has found on the way.
class TreasureRaceMapWindow : public RedirectToPlayWindow {
public:
    void Describe(Fields& f) override;
    void Setup();

protected:
    void OnEnable() override;

private:
    Task<> CatchUp();
    Task<CashData> SailOn();
    void SetWindowState(velmora::SprintState state);
    void OnContinue() { Hide(); }
    void OnEnded() { Hide(true); }

    Ref<Text> titleText, infoText;
    Ref<PrettyTimer> timer;
    Ref<TreasureRaceMapView> map;
    Ref<Button> continueButton;
    Ref<Confetti> confetti;
    TreasureRaceController& race = Inject();
    TreasureRacePersistentDataProvider& seen = Inject();
    GivingOutAwardsController& awards = Inject();
};

}
