/*
 * Declares a row with a yes and a no, a window that lists such rows, and its two forms for join
 * requests and invitations. The base owns the list and the wiring of rows, while the derived
 * windows supply the data and decide what each event does. Everything between row and window
 * travels as an index into the derived window's vector.
 */
#pragma once
#include "people/unions/windows/UnionEntrance.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Image;
class NameText;
class PlayerFace;
class ScrollList;
class Text;

/// Somebody waits for a yes or a no: a player at the door, or a union that invites.
class UnionAnswerWidget : public Component {
public:
    void Describe(Fields& f) override;
    // Call this for each filling of a row, as it also sets the index that the events carry.
    void Show(int itsIndex, const PlayerBaseInfo& sender, std::int64_t score, bool isAcceptable);
    void ShowUnion(const std::string& picture, const std::string& name);

    CallbackList<int> OnTap, OnAccept, OnReject;   // with its index

protected:
    void OnCreate() override;

private:
    void Tap() { OnTap(index); }
    void Accept() { OnAccept(index); }
    void Reject() { OnReject(index); }

    int index = 0;
    Ref<PlayerFace> face;
    Ref<Image> avatar;
    Ref<NameText> userName, unionName;
    Ref<Text> scoreText;
    Ref<Button> acceptButton, rejectButton;
};

/// A list of those who wait.
class UnionAnswersWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    // Called when the window opens and again on each state update. An override refreshes its
    // vector first and then calls ShowRows.
    virtual void UpdateList() = 0;
    void ShowRows(int count, std::function<void(UnionAnswerWidget& row, int index)> fill);
    // Does nothing unless overridden, so a tap on a join request has no effect.
    virtual void OnRowTap(int) {}
    virtual void OnRowAccept(int index) = 0;
    virtual void OnRowReject(int index) = 0;

    ServerPress press;
    UnionEntrance entrance;
    ToastNotificationsModel& toasts = Inject();
    UnionController& unions = Inject();
    WindowManager& windows = Inject();
    Ref<ScrollList> list;

private:
    Ref<UnionAnswerWidget> answerItem;
    Ref<Node> emptyPanel;
};

/// Players who want to come into the player's union.
class UnionJoinInRequestsWindow : public UnionAnswersWindow {
    void UpdateList() override;
    // The index becomes a user id at once, so a later redraw can't turn the answer to somebody
    // else. An index past the end throws from at().
    void OnRowAccept(int index) override { AnswerJoinRequestAsync(requests.at(std::size_t(index)).sender.userID, true); }
    void OnRowReject(int index) override { AnswerJoinRequestAsync(requests.at(std::size_t(index)).sender.userID, false); }
    Task<> AnswerJoinRequestAsync(std::string userId, bool isAccepted);
    Task<bool> Tell(std::string userId, bool isAccepted);

    std::vector<UnionJoinRequestIn> requests;
};

/// Unions that invite the player.
class UnionMyInvitesWindow : public UnionAnswersWindow {
    void UpdateList() override;
    void OnRowTap(int index) override;
    // A yes goes through a question first, where the player can still refuse; the no below is sent
    // without one.
    void OnRowAccept(int index) override { ShowConfirmationWindowAsync(invites.at(std::size_t(index)).inviting); }
    void OnRowReject(int index) override { AnswerInviteAsync(invites.at(std::size_t(index)).inviting, false); }
    Task<> ShowConfirmationWindowAsync(Union inviting);
    Task<> AnswerInviteAsync(Union inviting, bool isAccepted);

    std::vector<UnionInvite> invites;
};

}
