/*
 * Collects rows in memory and writes the whole file on Flush, head first, since later rows may
 * still bring new columns.
 */
#include "tournaments/local/LocalLeaderBoardLogger.h"
#include "engine/file/File.h"
#include <algorithm>

namespace velmora {

void LocalLeaderBoardLogger::Write(const std::vector<std::pair<std::string_view, std::string>>& row) {
    // New columns go to the end, so the cells of earlier rows stay under their names.
    for (const auto& [name, value] : row)
        if (std::ranges::find(columns, name) == columns.end()) columns.emplace_back(name);
    for (const std::string& column : columns) {
        const auto cell = std::ranges::find(row, column, &std::pair<std::string_view, std::string>::first);
        rows += cell != row.end() ? cell->second + "\t" : "\t";
    }
    rows += "\n";
}

void LocalLeaderBoardLogger::Flush() {
    std::string head;
    for (const std::string& column : columns) head += column + "\t";
    WriteWhole(path, head + "\n" + rows);
}

}
