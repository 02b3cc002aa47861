#pragma once
#include "engine/object/Component.h"
#include "engine/record/Enum.h"
#include <string>

namespace velmora {

struct WidgetTurns;
/// A screen in which features show small widgets of their own.
ENUM(WidgetPlace, LobbyCoreLeftWidgets, LobbyLunaParksLeftWidgets, PlayWindow, WinWindow, SecondChanceWindow, SecondChanceTooltip,
     LevelExitWindow, RetryLevelWindow, SuperHardLevelDeclineWindow);

/// The look of such a widget, made anew each time that its screen opens.
class ExternalWidgetView : public Component {
public:
    /// The screen is there: the widget may move, one after another.
    virtual Task<> PlayShowAnim() { co_return; }
    virtual void SkipCurrentAnim() {}
};

/// What a feature shows in screens that do not know it. Bound `.As<IExternalWidget>()`.
class IExternalWidget {
public:
    virtual ~IExternalWidget() = default;
    virtual std::string_view WidgetType() const = 0;   // its name in assets/widgets/ExternalWidgets.json
    virtual bool CheckCanBeShowed(WidgetPlace place) = 0;
    /// Whose root is an ExternalWidgetView.
    virtual std::string GetTemplate(WidgetPlace place) = 0;
    CallbackList<> OnNeedCheckDisplayWidget;   // the answer may be another now
};

struct ExternalWidgetPriorityConfig {
    std::string widgetType;
    int priority = 0;   // the higher, the earlier
    std::vector<std::string> incompatibleWidgets;
    std::vector<WidgetPlace> displayPlaces;   // none: all
    void Describe(Fields& f);
};

/// The place for them in a screen: `{"template": "widgets/ExternalWidgets", "data": {"place": "WinWindow", "flow": "Column", "width":
/// 330}}`. Cards that are too high for a column get smaller; one that still does not fit leaves its place to a lower one. The most
/// important widget comes first. One that gets in the way of a more important one stays away. Those for whom there is no room take turns in
/// the last place. The lobby has them among its own buttons.
class ExternalWidgetsController : public Component {
public:
    void Describe(Fields& f) override;
    void SkipAll();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { Clear(); }

private:
    const ExternalWidgetPriorityConfig* ConfigOf(std::string_view type) const;
    bool CanDisplayWidget(IExternalWidget& widget) const;
    bool AreCompatible(std::string_view one, std::string_view other) const;
    std::vector<IExternalWidget*> PrepareWidgetsQueue() const;
    std::vector<IExternalWidget*> FirstOf(std::vector<IExternalWidget*> queue) const;   // for whom there are places
    void Prepare(bool isAnimated);
    float SizeToFit() const;
    bool IsTooHigh() const;
    void Fit();
    void Clear();
    Task<> PlayShowAnims();
    void OnWidgetCanBeShowedChanged();

    WidgetPlace place{};
    std::vector<ExternalWidgetPriorityConfig> priorityConfigs;
    int widgetsLimit = 3;   // below 0: as many as there are
    Ref<Node> row;          // in which they stand
    float height = 0;       // that it may have; 0: any

    All<IExternalWidget> widgets = Inject();
    WidgetTurns& turns = Inject();
    int turn = 0;   // whose the last place is this time
    std::vector<IExternalWidget*> shown;
    std::vector<Ref<ExternalWidgetView>> views;
    Task<> animation;
    Ref<ExternalWidgetView> currentAnimatedWidget;
    bool skipAllAnims = false;
};

}
