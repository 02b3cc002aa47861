#pragma once
#include "meta/ranking/League.h"
#include "ui/widgets/PooledObjectsCollection.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Variant;

/// One league on the list: a floor of the tower, lit where the player lives.
class LeagueFloor : public Component {
public:
    void Describe(Fields& f) override;
    void Show(League league, bool isOwn, std::string details);

private:
    Ref<Variant> look;
    Ref<LeagueEmblem> emblem;
    Ref<Text> nameText, detailsText;
};

/// All leagues of a contest. Its kinds derive from it, say what stands in `hintText`, and have a template that begins with
/// `{"template": "widgets/ranking/Leagues", "components": {"TheirClass": {}}}`.
class LeaguesWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    /// From the lowest to the highest, which stands at the top.
    void ShowLeagues(const std::vector<League>& leagues, League own);
    /// What a league offers, in a few signs: "<sprite=📋> 5 <sprite=🎁> 3". To be overridden.
    virtual std::string DetailsOf(League) const { return ""; }

    Ref<Text> hintText;

private:
    Ref<LeagueFloor> floor;   // the sample
    PooledObjectsCollection<LeagueFloor> floors;
};

/// From one league to the next, by lift. Its kinds derive from it, with a template that begins with "widgets/ranking/Lift".
class ChangeLeagueWindow : public WindowController {
public:
    void Setup(League previous, League next);
    void Describe(Fields& f) override;

protected:
    void HandleWindowShown() override { Run(Ride()); }

private:
    Task<> Ride();
    Task<> MoveDoors(float apart);
    void Arrive(League at, bool isNew);

    League from{}, to{};
    float doorWidth = 240, degrees = 30;   // how far the doors open, and the hand turns for a league
    Ref<Text> title, description, nameText;
    Ref<LeagueEmblem> emblem;
    Ref<Node> leftDoor, rightDoor, hand, leagueFX;
};

}
