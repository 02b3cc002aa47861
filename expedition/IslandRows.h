#pragma once
#include "messages/MapObjects.h"
#include "messages/SaveDataObject.h"

namespace velmora {

inline state::expedition::MapObjects& MapRows(SaveDataObject& saved) { return saved.mapObjectsData.OrNew(); }

/// A thing has a row from the first change on.
template <class Row> const Row* FindRow(const List<Row>& rows, std::uint64_t id) {
    const int index = rows.FindIndex([&](const Row& row) { return row.id == id; });
    return index < 0 ? nullptr : &rows[index];
}
/// One that holds nothing any more goes.
template <class Row> void DropIfEmpty(List<Row>& rows, std::uint64_t id) {
    Row empty;
    empty.id = id;
    rows.RemoveAll([&](const Row& row) { return row == empty; });
}
template <class Row> Row& RowOf(List<Row>& rows, std::uint64_t id) {
    const int index = rows.FindIndex([&](const Row& row) { return row.id == id; });
    if (index >= 0) return rows[index];
    Row& row = rows.Add();
    row.id = id;
    return row;
}

}
