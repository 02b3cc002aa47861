/*
 * Keeps a fixed table of rows and answers from it whether a place in a window gets a widget now,
 * and with which template.
 */
#include "ui/external/LevelWidget.h"
#include <algorithm>

namespace velmora {

bool LevelWidget::CheckCanBeShowed(WidgetPlace place) {
    return std::ranges::any_of(rows, [place](const LevelWidgetRow& row) { return row.place == place && row.number() > 0; });
}

std::string LevelWidget::GetTemplate(WidgetPlace place) {
    // The row must exist, as a true CheckCanBeShowed proves; with several for one place, the first
    // gives the look.
    return "widgets/" + std::ranges::find(rows, place, &LevelWidgetRow::place)->look;
}

}
