#pragma once
#include "core/sound/AudioEvent.h"
#include "engine/tween/Tween.h"
#include "engine/ui/PointerTarget.h"
#include "meta/ranking/Ranking.h"
#include "state/wallet/CashData.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

class Animator;
class ContestRoad;
class Image;
class PlayerFace;
class Text;
class TooltipSummoner;
class TournamentPresentBubbleSummoner;

/// One of those on the course: a car with its driver, or a yacht with its union's shield.
class ContestVehicle : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const Ranking::Row& racer, Color paint);
    /// Its animator has the flag "IsMoving".
    void SetMoving(bool isMoving);

private:
    Ref<Image> body;
    Ref<PlayerFace> face;
    Ref<TooltipSummoner> nameTooltip;
    Ref<Node> own;   // what only the player's has
    Ref<Animator> engine;
};

/// A present beside the course, for whoever has gathered so many points.
class ContestPresent : public Component {
public:
    void Describe(Fields& f) override;
    void Show(int score, const CashData& reward);
    Task<> Open();

private:
    std::string hint;   // said below the goods
    Ref<Text> scoreText;
    Ref<TournamentPresentBubbleSummoner> reward;
};

/// The way from the start to the finish: a road past the hotels, or the open sea. How far somebody is on it follows from his points.
/// It is a row that is less wide than the land in it, and keeps the player's own vehicle in sight.
class ContestCourse : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;
    bool IsInteractable() const override { return drive.IsActive(); }
    void Click() override { drive.Complete(); }   // whoever drives has arrived

    struct Present {
        int score;
        CashData reward;
    };
    /// `most`: with so many points one stands before the finish.
    void Show(const std::vector<Ranking::Row>& racers, const std::vector<Present>& presents, int most, const std::vector<int>& paints);
    /// The same racers with new points.
    Task<> DriveTo(std::vector<Ranking::Row> racers);
    /// All of them over the line, the best first.
    Task<> Finish();

    /// Said below the prizes of its places.
    const std::string& PrizeHint() const { return prizeHint; }

    static constexpr int paintCount = 10;

private:
    struct Berth {
        float distance = 0, lane = 0;
    };
    struct Racer {
        std::string id;
        bool isMe;
        Ref<ContestVehicle> view;
        Berth at, from, to;   // the drive
        float seconds = 0;
    };
    void OnLateUpdate() override;

    float DistanceOf(int score) const;
    std::vector<Berth> FindBerths(const std::vector<Ranking::Row>& racers) const;
    void Put(Racer& racer, Berth berth);
    TweenEnd Drive();
    void DriveOn(float now);
    void OpenPassed(float distance);
    void Raise(const Racer& racer, float now);

    // From data
    float seconds = 4;                               // of a drive
    float lanes = 4, laneWidth = 51, length = 150;   // of a vehicle, with the room before it
    AudioEvent sound = AudioEvent::LPCarMove;        // while they drive
    std::string prizeHint;                           // a term
    Ref<ContestRoad> road;
    Ref<ContestVehicle> vehicle;
    Ref<ContestPresent> present;

    PooledObjectsCollection<ContestVehicle> vehicles;
    PooledObjectsCollection<ContestPresent> presents;
    std::vector<std::pair<int, Ref<ContestPresent>>> waiting;   // by their scores
    std::vector<Racer> racers;
    int most = 1;
    bool isFollowing = true;   // the look, after the own vehicle
    Tween drive;
};

}
