/*
 * Declares the page's state: the two lists of unions, the place reached in a search, and the one
 * request for recommendations that may be under way.
 */
#pragma once
#include "people/unions/windows/UnionEntrance.h"
#include "people/unions/windows/UnionsPageContentManagerBase.h"

namespace velmora {

class InputField;
class ResourceFlyingController;
class ScrollList;
class Text;
class UnionItemWidget;

/// Unions to choose from, for whoever has none.
class UnionsContentManager : public UnionsPageContentManagerBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void UnionStateUpdateHandler() override;
    Task<> RequestUpdateAsync() override;
    Task<> AskForUnions();
    void ShowItems(std::vector<Union> found);
    void EnableNotFoundPanel(bool isShown);

    // The text is read at the moment of the press, so typing during the wait doesn't change what
    // is searched.
    void OnSearch() { Run(FindUnionAsync(Searched())); }
    // The list comes back with the unions it held before, as a search without result leaves items
    // alone.
    void OnStartEditingSearchText() { EnableNotFoundPanel(false); }
    void ClearSearch();
    std::string Searched() const;
    Task<> FindUnionAsync(std::string text);

    void OnCreateUnion();
    void OnTap(const Union& tapped);
    void OnJoin(const Union& wanted);
    // Works on a copy, since the shown list may be replaced while it waits for the server.
    Task<> JoinUnionAsync(Union wanted);
    void OnJoinedFirstTime() { Run(ReceiveReward()); }
    Task<> ReceiveReward();

    std::vector<Union> cachedItems, items;   // those that the server recommends, and those that are shown
    std::string searchedText, currentCursor;
    // Zero is never sent: the first text differs from the empty searchedText, which sets the limit
    // to 20.
    int currentLimit = 0;
    int newestSearch = 0;   // answers to others come too late
    Task<> asking;
    Ref<ScrollList> list;
    Ref<UnionItemWidget> unionItem;
    Ref<Node> unionNotFoundPanel, waitingPanel, fistJoinRewardRoot, rewardImg;
    Ref<Text> rewardAmountText, creationPriceText;
    Ref<InputField> searchField;
    Ref<Button> searchButton, clearSearchButton, createUnionButton;
    UnionEntrance entrance;
    ResourceFlyingController& flying = Inject();
};

}
