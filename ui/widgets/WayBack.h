#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;
class Text;

/// A button at the edge of something that scrolls. It shows while the place it leads to is out of sight on that side, and scrolls there.
class WayBack : public Component {
public:
    void Describe(Fields& f) override;
    /// None: the button stays away.
    void LeadTo(const Ref<Node>& newPlace, std::string sprite = "", std::string words = "");
    bool IsOutOfSight(const Node& thing) const;   // on its side
    bool IsShown() const { return place && IsOutOfSight(*place); }

protected:
    void OnCreate() override;
    void OnEnable() override { OnLateUpdate(); }

private:
    void OnLateUpdate() override;
    void GoThere();

    Ref<Node> list;          // what scrolls
    bool isBefore = false;   // at its left or upper edge
    Ref<Button> button;
    Ref<Node> picture;
    Ref<Text> label;
    Ref<Node> place;
};

}
