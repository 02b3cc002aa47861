#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include <gtest/gtest.h>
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

TEST(Rooms, UseOnlyThoseBelowThem) {
    static const std::regex include("#include \"([^\"]+)\"");
    const std::string root = Folders::Assets() + "/../";
    int read = 0;
    for (const auto& rooms : floors)
        for (const std::string& room : rooms)
            for (const std::string& name : FilesIn(root + room)) {
                const std::string file = room + "/" + name, text = ReadWhole(root + file).value_or("");
                if (IsOfATest(file)) continue;
                ++read;
                for (std::sregex_iterator found(text.begin(), text.end(), include), end; found != end; ++found)
                    EXPECT_LE(FloorOf((*found)[1]), FloorOf(file)) << file << " includes " << (*found)[1];
            }
    EXPECT_GT(read, 0);
}

}
