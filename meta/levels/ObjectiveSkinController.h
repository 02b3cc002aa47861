#pragma once
#include "core/kinds/ObjectiveType.h"
#include "engine/object/Component.h"

namespace velmora {

/// In which look a level's wishes are drawn.
ENUM(ObjectivesConfigType, None, Default, TopGrade, HotelDesign);

/// A feature that gives them its own look for a time.
class IObjectiveReskin {
public:
    virtual ~IObjectiveReskin() = default;
    virtual ObjectivesConfigType Skin() const = 0;
    virtual bool IsActive() const = 0;
    CallbackList<> DataUpdated;
};

/// Chooses the look: that of the top grade goes before that of the hotel's design.
class ObjectiveSkinController : public Object {
public:
    ObjectiveSkinController();

    ObjectivesConfigType CurrentSkin() const { return currentSkin; }
    /// The file in assets/objectives with its pictures.
    std::string CurrentConfigKey() const;
    /// The words for a goal, before the level and in its tooltip. Whoever collects letters or brushes gets them for smiles.
    std::string GoalTerm(ObjectiveType type) const;
    std::string TooltipTerm(ObjectiveType type) const;
    CallbackList<> DataUpdated;

private:
    ObjectivesConfigType FindSkin() const;
    void Refresh();

    All<IObjectiveReskin> reskins = Inject();
    ObjectivesConfigType currentSkin;
};

/// Shows the node that was made for the look, otherwise the default one.
class ObjectiveSkinSwitcher : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();

    struct Entry {
        ObjectivesConfigType Skin = ObjectivesConfigType::None;
        Ref<Node> Shown;
        void Describe(Fields& f);
    };
    Ref<Node> Find(ObjectivesConfigType skin) const;

    std::vector<Entry> skinsDict;
    ObjectiveSkinController& objectiveSkinController = Inject();
};

}
