/*
 * Debug page that shows how far each remark has counted towards its target, and has buttons to say
 * it at once or to call for the upgrade advice.
 */
#include "core/debug/DebugPage.h"
#include "level/comments/CharacterCommentsController.h"

namespace velmora {

namespace {

/// What the staff have noticed, and what they would say to it.
class CommentsPanel : public DebugPage {
    void List(DebugRows& rows) override {
        // The button copies the id, because the list of remarks is gone once List returns.
        for (const CharacterCommentsController::Remark& remark : comments.DebugRemarks())
            rows.Text("{0}: {1} of {2}{3}", remark.id, remark.count, remark.target, remark.isWaiting ? ", waits for a quiet moment" : "")
                .Button("Say " + remark.id, [this, id = remark.id] { comments.DebugSay(id), CloseScreen(); });
        rows.Button("Advise an upgrade", [this] { comments.ShowCriticalRecommendationComment(), CloseScreen(); });
    }
    CharacterCommentsController& comments = Inject();
};
const DebugPageEntry remarksOfTheStaffPage("Remarks of the staff", TypeOf<CommentsPanel>());
}

}
