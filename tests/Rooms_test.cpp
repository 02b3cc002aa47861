#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include <gtest/gtest.h>
#include <map>
#include <regex>

namespace velmora {

/// The folders of docs/architecture.md, from the ground up. Those of one line may use each other.
static const std::vector<std::string> floors[] = {
    {"engine"},
    {"core"},
    {"state"},
    {"content"},
    {"ui"},
    {"meta"},
    {"level", "hotels", "events", "shop", "people", "tournaments", "merge", "headquarters", "expedition", "platform"},
    {"debug"},
    {"app"},
};

static std::size_t FloorOf(const std::string& path) {
    for (std::size_t i = 0; i < std::size(floors); ++i)
        for (const std::string& room : floors[i])
            if (path.starts_with(room + "/")) return i;
    return 0;   // a library, or a message
}

static bool IsOfATest(const std::string& file) {
    return file.ends_with("_test.cpp") || file.ends_with("Fixture.h") || file.find("/Test") != file.npos;
}

/// What the expression finds in the game's own sources: each with its file.
static std::vector<std::pair<std::string, std::string>> FindInSources(const std::string& expression) {
    const std::regex wanted(expression);
    const std::string root = Folders::Assets() + "/../";
    std::vector<std::pair<std::string, std::string>> all;
    for (const auto& rooms : floors)
        for (const std::string& room : rooms)
            for (const std::string& name : FilesIn(root + room)) {
                const std::string file = room + "/" + name, text = ReadWhole(root + file).value_or("");
                if (IsOfATest(file)) continue;
                for (std::sregex_iterator found(text.begin(), text.end(), wanted), end; found != end; ++found)
                    all.emplace_back(file, (*found)[1]);
            }
    EXPECT_FALSE(all.empty());
    return all;
}

TEST(Rooms, UseOnlyThoseBelowThem) {
    for (const auto& [file, included] : FindInSources("#include \"([^\"]+)\""))
        EXPECT_LE(FloorOf(included), FloorOf(file)) << file << " includes " << included;
}

TEST(Rooms, KeepTheirDataInFilesOfTheirOwn) {
    std::map<std::string, std::string> owners;
    for (const auto& [file, data] : FindInSources("\\n[^/\\n]*[Ff]ile = \"(\\w+)\""))
        EXPECT_TRUE(owners.emplace(data, file).second) << file << " and " << owners[data] << " both write " << data;
}
}
