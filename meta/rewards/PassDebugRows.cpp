/*
 * Writes one row per mark with its target and the state of its three presents, and gives the row a
 * button for each present that can be claimed now.
 */
#include "meta/rewards/PassDebugRows.h"
#include "core/debug/DebugPage.h"
#include "meta/rewards/Pass.h"

namespace velmora {

static std::string_view Told(const Pass& pass, int mark, PassLine line) {
    static constexpr std::string_view names[] = {"locked", "needs the ticket", "needs an ad", "waits", "taken"};
    // The state serves as an index, so the names must keep the order of PassState.
    return pass.Mark(mark)[line].reward.IsEmpty() ? "-" : names[int(pass.State(mark, line))];
}

void ListPass(DebugRows& rows, Pass& pass, int marks) {
    for (int mark = 0; mark < std::max(marks, pass.ReachedMarks() + 1); ++mark) {
        DebugRow& row = rows.Text("{0}: at {1}, free {2}, paid {3}, bonus {4}", mark, pass.Mark(mark).target,
                                  Told(pass, mark, PassLine::Free), Told(pass, mark, PassLine::Paid), Told(pass, mark, PassLine::Bonus));
        // The buttons hold the pass by reference, so it must outlive the rows.
        for (PassLine line : {PassLine::Free, PassLine::Paid, PassLine::Bonus})
            if (pass.State(mark, line) == PassState::Ready)
                row.Button(std::string(ToText(line)), [&pass, mark, line] { pass.Claim(mark, line); });
    }
}

}
