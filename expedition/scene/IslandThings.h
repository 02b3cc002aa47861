#pragma once
#include "engine/draw/Geometry.h"
#include "engine/object/Component.h"
#include "engine/record/OrderedMap.h"
#include "expedition/IslandMap.h"

namespace velmora {

class ExpeditionExternalAdController;
class Island;

/// The things of the island as nodes, called by their key and place: "bush_2006". People who walk among them are children, too.
class IslandThings : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const Island& island);
    /// The looks that things have now.
    void Refresh(const Island& island);
    Ref<Node> NodeOf(const Thing& thing) const;
    /// Around what is selected, or where somebody is led to. Null: around nothing.
    void Outline(const Thing* thing, Color color = {});
    /// Somebody who was a thing walks about by now.
    void SetLeft(const Thing& thing, bool hasLeft);
    /// The picture of one of its looks: some kinds have several, which differ from place to place.
    static std::string PictureOf(const Thing& thing, const std::string& look);

private:
    void SetLook(Node& node, const Thing& thing, const std::string& look);
    bool HasFilm() const;   // that opens a gift
    std::string InItsZone(const Thing& thing, const std::string& look) const;

    ExpeditionExternalAdController& ads = Inject();
    OrderedMap<std::string, std::string> climates;   // of zones: "snow" takes pictures like "rock_snow", where there are any
    std::vector<std::string> unseen;                 // kinds that the ground draws
    bool isFlooded = false;                          // one sees through what lies on closed zones

    std::map<std::uint64_t, Ref<Node>> nodes, fronts;   // the front is what of a thing is nearer to us
    std::set<std::uint64_t> left, dry;                  // who has got up; what stands above water
    Ref<Node> outline;
};

}
