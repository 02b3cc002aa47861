#pragma once
#include "ui/external/ExternalWidgets.h"
#include <functional>

namespace velmora {

/// In which window it stands, with which template of assets/widgets, and how much it is now.
struct LevelWidgetRow {
    WidgetPlace place;
    std::string look;
    std::function<int()> number;
};

/// What a level means to a feature, in the windows around it: a row for what it will bring, what it has brought, what a lost one costs.
/// Where that is 0, nothing shows.
class LevelWidget : public Object, public IExternalWidget {
public:
    LevelWidget(std::string_view type, std::vector<LevelWidgetRow> rows) : type(type), rows(std::move(rows)) {}
    std::string_view WidgetType() const override { return type; }
    bool CheckCanBeShowed(WidgetPlace place) override;
    std::string GetTemplate(WidgetPlace place) override;

private:
    const std::string_view type;
    const std::vector<LevelWidgetRow> rows;
};

}
