#pragma once
#include "level/secondchance/SecondChanceTooltips.h"
#include "ui/external/ExternalWidgets.h"

namespace velmora {

class AnimatedProgressBar;
class StreakEvent;
class Text;
struct EventMilestone;
struct LevelStake;

/// A number of a LevelStake: what a won level brings, what it has brought, and what a lost one costs.
ENUM(StakeNumber, Worth, Gain, Loss);

/// In which window it stands, and with which template of assets/widgets.
struct StakeRow {
    WidgetPlace place;
    StakeNumber number;
    std::string_view look;
};

/// A StreakEvent in the windows around a level: a row for each. Where its number is 0, nothing shows.
class StakeWidget : public Object, public IExternalWidget {
public:
    StakeWidget(StreakEvent& event, ExternalWidgetType type, std::vector<StakeRow> rows)
        : event(event), type(type), rows(std::move(rows)) {}
    ExternalWidgetType WidgetType() const override { return type; }
    bool CheckCanBeShowed(WidgetPlace place) override;
    std::string GetTemplate(WidgetPlace place) override;

private:
    const StakeRow* Find(WidgetPlace place) const;

    StreakEvent& event;
    const ExternalWidgetType type;
    const std::vector<StakeRow> rows;
};

/// Its look: the number with its sign, and how far the next present is, from before the level to after it.
class StakeView : public ExternalWidgetView {
public:
    explicit StakeView(StreakEvent& event) : event(event) {}
    void Describe(Fields& f) override;
    Task<> PlayShowAnim() override;

protected:
    void OnEnable() override;
    LevelStake Stake() const;
    void ShowProgress(int score);

    StreakEvent& event;

private:
    StakeNumber number{};
    std::string sign = "+";
    bool isNext = false;   // of the level that comes, not of the last one
    Ref<Text> counter, progressText;
    Ref<AnimatedProgressBar> progressBar;
};

/// Who gives up a second chance is told what falls.
class StakeTooltipProvider : public Object, public ISecondChanceCloseTooltipProvider {
public:
    StakeTooltipProvider(StreakEvent& event, std::string key, std::string look)
        : event(event), key(std::move(key)), look(std::move(look)) {}
    std::string_view SettingsKey() const override { return key; }
    bool IsCanShow() override;
    std::string Template() const override { return look; }

private:
    StreakEvent& event;
    const std::string key, look;
};

}
