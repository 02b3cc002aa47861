#pragma once
#include "debug/bot/Decisions.h"
#include "engine/object/Component.h"
#include "engine/object/Scenes.h"
#include "level/Enlisted.h"

namespace velmora {

ENUM(ExecOrder, Highest, AfterOrders, AfterRooms);   // when the automated player looks at it: before the guests' orders, or later

/// How a hotel's designer helps the automated player: something to do when a decision says so. They stand in a template of their own,
/// which the hotel names, and are there while he plays.
class BotHint : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(execOrder)); }
    static const std::vector<BotHint*>& EnabledHints() { return Enlisted<BotHint>::All(); }

    ExecOrder execOrder{};
    /// True when it has tapped something.
    virtual bool Process() = 0;

protected:
    void OnEnable() override { Enlisted<BotHint>::Join(*this); }
    void OnDisable() override { Enlisted<BotHint>::Leave(*this); }
};

/// Taps the thing that stands at a waypoint.
class ClickChildColliderBotHint : public BotHint {
public:
    void Describe(Fields& f) override;
    bool Process() override;

private:
    std::string objectWayPointTag;
    OneOf<DecisionComponent> decision;
    Ref<Node> target;
    Lazy<Scenes> scenes = Inject();
};

}
