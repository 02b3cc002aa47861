#pragma once
#include "core/Installer.h"

namespace velmora {

/// What a tap on a remark leads to, by the name that data use: `static const CommentClick board("OpenTournamentLeaderboard", &OpenBoard);`
class CommentClick : Named<void (*)()> {
public:
    using Named::Named;
    static bool IsKnown(std::string_view action) { return Find(action); }
    static void Invoke(std::string_view action) {
        if (const auto* command = Find(action)) (*command)();
    }
};

}
