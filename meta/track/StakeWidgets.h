#pragma once
#include "meta/levels/ISecondChanceCloseTooltipProvider.h"
#include "ui/external/LevelWidget.h"

namespace velmora {

class AnimatedProgressBar;
class StreakEvent;
class Text;
struct LevelStake;

/// A number of a LevelStake: what a won level brings, what it has brought, and what a lost one costs.
ENUM(StakeNumber, Worth, Gain, Loss);

struct StakeRow {
    WidgetPlace place;
    StakeNumber number;
    std::string look;   // a template of assets/widgets
};

/// A StreakEvent in the windows around a level.
struct StakeWidget : LevelWidget {
    StakeWidget(StreakEvent& event, std::string_view type, const std::vector<StakeRow>& rows);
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
