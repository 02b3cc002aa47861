/*
 * Lays out a row of columns centred on its node and slides it left by one place at a time. Begin
 * empties the row, Add appends at the right, and MoveOn drops the first column while the others
 * close up.
 */
#include "shop/SlidingColumns.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ComponentTypes.h"

namespace velmora {

template struct Components<SlidingColumns>;
static constexpr float moveSeconds = 0.43f;

void SlidingColumns::Describe(Fields& f) { f(FIELDS(width, belt)); }

void SlidingColumns::Begin(int visibleColumns) {
    visible = visibleColumns;
    for (const Ref<Node>& column : std::exchange(columns, {})) column->Destroy();
}

Node& SlidingColumns::Add() {
    Node& column = node->AddChild("column");
    column.box.flow = Flow::Free;
    // With a width of 420 and two visible, the columns stand at -210, 210 and 630, the third one
    // transparent.
    column.position.x = PlaceOf(int(columns.size()));
    if (int(columns.size()) >= visible) column.alpha = 0;
    columns.push_back(&column);
    return column;
}

Task<> SlidingColumns::MoveOn() {
    if (columns.empty()) co_return;
    // Holds the column after it has left the list, as the tweens and Destroy still need it.
    const Ref<Node> leaving = columns.front();
    columns.erase(columns.begin());
    Sequence move;
    move.Append(Tween::Fade(leaving, 0, moveSeconds / 2)).Join(Tween::Move(leaving, {PlaceOf(-1), 0}, moveSeconds).Ease(Ease::InOutSine));
    if (belt) move.Join(Tween::Move(belt, {-width, 0}, moveSeconds).Ease(Ease::InOutSine));
    for (int i = 0; i < int(columns.size()); ++i) {
        move.Join(Tween::Move(columns[i], {PlaceOf(i), 0}, moveSeconds).Ease(Ease::InOutSine));
        // Indexes have already shifted by one, so this is the column that waited just outside.
        if (i == visible - 1) move.Join(Tween::Fade(columns[i], 1, moveSeconds));
    }
    co_await move.Play().Ended();
    BeginReading();
    if (belt) belt->position = {};
    if (leaving) leaving->Destroy();
}

}
