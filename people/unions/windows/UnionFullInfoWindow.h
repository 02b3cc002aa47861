/*
 * Declares the window for one union, which keeps the union's ID and its record and hands joining
 * and inviting to its UnionEntrance.
 */
#pragma once
#include "people/unions/windows/UnionEntrance.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ScrollList;
class UnionItemWidget;
class UnionMemberInfoWidget;

/// All that can be known of one union, and the way in.
class UnionFullInfoWindow : public WindowController {
public:
    void Setup(std::string unionId, Opt<UnionInfo> known = {});
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    Task<> InitUnionAndPlayersAsync();
    void ShowInfo();
    void ShowMember(UnionMemberInfoWidget& row, const UnionPlayerInfo& member);
    void OnJoin() { JoinInUnionAsync(); }
    void OnInvite(const UnionPlayerInfo& member);
    Task<> JoinInUnionAsync();

    std::string unionId;
    // Empty until Setup or the server supplies it. JoinInUnionAsync reads it without a check,
    // relying on fullInfoPanel being off until ShowInfo has a record.
    Opt<UnionInfo> info;
    Ref<Node> throbber;
    Ref<UnionItemWidget> fullInfoPanel;
    Ref<ScrollList> list;
    // The template from which the list makes its rows.
    Ref<UnionMemberInfoWidget> memberItem;
    UnionEntrance entrance;
    ToastNotificationsModel& toasts = Inject();
    UnionController& unions = Inject();
};

}
