#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace velmora {

/// A table for testers, divided by tabs. Its columns are whatever rows have named so far; each run begins it anew.
class LocalLeaderBoardLogger {
public:
    explicit LocalLeaderBoardLogger(std::string path) : path(std::move(path)) {}
    ~LocalLeaderBoardLogger() { Flush(); }

    void Write(const std::vector<std::pair<std::string_view, std::string>>& row);
    void Flush();

private:
    const std::string path;
    std::vector<std::string> columns;
    std::string rows;
};

}
