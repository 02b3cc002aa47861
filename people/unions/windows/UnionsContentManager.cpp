/*
 * Lists unions for a player to choose from, searches them by tag or name, and starts joining and
 * creation. Two lists carry the state: cachedItems holds the server's recommendations and items
 * what is on screen, so clearing a search needs no new request. OnEnable shows the cache first,
 * then the base asks for fresh recommendations, which replace the screen only while the search
 * field is empty. A search numbers itself with newestSearch and drops its answer if a later search
 * or a clear has raised that number meanwhile.
 */
#include "people/unions/windows/UnionsContentManager.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "people/names/Letters.h"
#include "people/unions/windows/CreateUnionWindow.h"
#include "people/unions/windows/UnionFullInfoWindow.h"
#include "people/unions/windows/UnionItemWidget.h"
#include "state/wallet/CashData.h"
#include "ui/widgets/ResourceFlyingController.h"
#include <algorithm>

namespace velmora {

template struct Components<UnionsContentManager>;

static constexpr int MaxShowingRecommendedUnions = 49;
// The limit grows by 4 after each search whose result is shown: 20, 24 and so on up to 60, then 20
// again.
static constexpr int SearchUnionsLimit = 20, MaxSearchUnionsLimit = 60, searchLimitStep = 4;
static constexpr int shortestTag = 4, longestTag = 10;

void UnionsContentManager::Describe(Fields& f) {
    f(FIELDS(list, unionItem, unionNotFoundPanel, waitingPanel, fistJoinRewardRoot, rewardImg, rewardAmountText, creationPriceText,
             searchField, searchButton, clearSearchButton, createUnionButton));
}

void UnionsContentManager::OnEnable() {
    Listen<&UnionsContentManager::OnSearch>(searchField->OnDone);
    Listen<&UnionsContentManager::OnSearch>(searchButton->OnClick);
    Listen<&UnionsContentManager::OnStartEditingSearchText>(searchField->OnChange);
    Listen<&UnionsContentManager::ClearSearch>(clearSearchButton->OnClick);
    Listen<&UnionsContentManager::OnCreateUnion>(createUnionButton->OnClick);
    Listen<&UnionsContentManager::OnJoinedFirstTime>(unions.OnJoinedFirstTime);
    // Emptied before the base starts the request, as AskForUnions shows its answer only while
    // Searched() is empty.
    searchField->SetText("");
    ShowItems(cachedItems);
    UnionsPageContentManagerBase::OnEnable();
}

void UnionsContentManager::UnionStateUpdateHandler() {
    fistJoinRewardRoot->SetActive(unions.IsCreationFree());
    rewardAmountText->SetParameter({"amount", unions.GetRewardByType(UnionRewardingType::JoiningRewarding).GetCrystals()});
    creationPriceText->SetActive(!unions.IsCreationFree());
    creationPriceText->SetText(Format("<sprite=pictures/icons/crystal>{0}", unions.GetCreationPrice().GetCrystals()));
    list->Refresh();
    if (cachedItems.empty() && asking.IsDone()) RequestUpdateAsync();   // the network is back
}

// One request at a time: a call while asking is not done gets an empty task. So
// UnionStateUpdateHandler and the base's OnEnable may both call this in a row.
Task<> UnionsContentManager::RequestUpdateAsync() { return asking.IsDone() ? asking = AskForUnions() : Task<>(); }

/// There one is needed most.
static std::vector<Union> EmptiestFirst(std::vector<Union> unions) {
    // Stable, so unions of equal size keep the server's order: counts 5, 2, 5 become 2 and then
    // the two fives as they came.
    std::ranges::stable_sort(unions, {}, &Union::currentCount);
    return unions;
}

Task<> UnionsContentManager::AskForUnions() {
    cachedItems = co_await unions.GetRecommendedUnionsAsync(MaxShowingRecommendedUnions);
    // With a text in the field the player is searching, so the fresh list waits in the cache until
    // ClearSearch shows it.
    if (Searched().empty()) ShowItems(cachedItems);
}

// Takes its list by value: cachedItems is copied and not emptied by the move, and JoinUnionAsync
// can pass items itself.
void UnionsContentManager::ShowItems(std::vector<Union> found) {
    items = std::move(found);
    // Comes after items is replaced, since the waiting panel depends on whether items is empty.
    EnableNotFoundPanel(false);
    list->Show<UnionItemWidget>(int(items.size()), *unionItem, [this](UnionItemWidget& copy, int index) {
        copy.Show(items[std::size_t(index)]);
        Listen<&UnionsContentManager::OnTap>(copy.OnTap);
        Listen<&UnionsContentManager::OnJoin>(copy.OnJoin);
    });
}

// An empty list alone counts as still waiting, so a caller who knows that nothing was found has to
// say so with true.
void UnionsContentManager::EnableNotFoundPanel(bool isShown) {
    unionNotFoundPanel->SetActive(isShown);
    list->SetActive(!isShown);
    waitingPanel->SetActive(!isShown && items.empty());
}

// Searching

std::string UnionsContentManager::Searched() const {
    std::string text = searchField->GetText();
    // Spaces alone come out empty: the first erase removes everything, then find_last_not_of gives
    // npos, and npos + 1 wraps round to 0. " #abcd " becomes "abcd".
    text.erase(0, text.find_first_not_of(' '));
    text.erase(text.find_last_not_of(' ') + 1);
    return text.starts_with('#') ? text.substr(1) : text;
}

void UnionsContentManager::ClearSearch() {
    // Makes a search still under way stale, or its late answer would replace the recommendations
    // shown here.
    ++newestSearch;
    searchField->SetText("");
    ShowItems(cachedItems);
}

/// The same words again lead on to the next unions of that name.
Task<> UnionsContentManager::FindUnionAsync(std::string text) {
    // Raised before any return, so that even an empty search makes an earlier one stale.
    const int search = ++newestSearch;
    if (text.empty()) co_return EnableNotFoundPanel(true);
    if (!press.IsOnline()) co_return;
    // The exchange yields the previous text. A different one starts again with no cursor and a
    // limit of 20; the same one goes on from the last cursor.
    if (std::exchange(searchedText, text) != text) currentCursor.clear(), currentLimit = SearchUnionsLimit;

    std::vector<Union> found;
    // Only 4 to 10 letters are tried as a tag; 3 or 11 go straight to the search by name.
    // ToLetters does the counting because size() of the string itself would count bytes.
    if (const std::size_t length = ToLetters(text).size(); length >= shortestTag && length <= longestTag)
        if (const Opt<Union> tagged = co_await unions.FindUnionByTagAsync(text)) found.push_back(*tagged);
    if (found.empty()) {
        FindUnionResponse answer = co_await unions.FindUnionsAsync(currentLimit, currentCursor, text);
        // Checked before the cursor is stored, since a stale answer would overwrite the place a
        // newer search has reached.
        if (search != newestSearch) co_return;
        found = std::move(answer.unionsList.unions);
        currentCursor = answer.cursor;
    }
    // Needed for a union found by its tag, which gets here without passing the check above.
    if (search != newestSearch) co_return;
    if (found.empty()) co_return EnableNotFoundPanel(true);
    ShowItems(EmptiestFirst(std::move(found)));
    currentLimit = currentLimit >= MaxSearchUnionsLimit ? SearchUnionsLimit : currentLimit + searchLimitStep;
}

// Founding and joining

void UnionsContentManager::OnCreateUnion() { windows.ShowWindow<CreateUnionWindow>("unions", false); }

void UnionsContentManager::OnTap(const Union& tapped) {
    if (press.IsOnline()) windows.ShowWindow<UnionFullInfoWindow>("unions", tapped.ID);
}

void UnionsContentManager::OnJoin(const Union& wanted) {
    if (!unions.IsPlayerUnionMember()) JoinUnionAsync(wanted);   // a second tap may come when he is in already
}

/// What he could not join is shown as it is now.
Task<> UnionsContentManager::JoinUnionAsync(Union wanted) {
    if (co_await entrance.Join(node, wanted) || !press.IsOnline()) co_return;
    const Opt<UnionInfo> info = co_await unions.GetUnionInfoAsync(wanted.ID, true);
    if (!info && (co_await unions.GetRecommendedUnionsAsync(1)).empty()) co_return;   // nobody answers: it may still be there
    // Both lists are corrected, or the union would come back in its old state when ClearSearch
    // shows the cache.
    for (std::vector<Union>* known : {&cachedItems, &items})
        if (info)
            std::ranges::replace_if(
                *known, [&](const Union& each) { return each.ID == wanted.ID; }, info->shown);
        else std::erase_if(*known, [&](const Union& each) { return each.ID == wanted.ID; });
    ShowItems(items);
}

Task<> UnionsContentManager::ReceiveReward() {
    // The hold has to live across the waits below; it ends with the coroutine, once nothing flies
    // any more.
    const auto flight = Window().Hold();
    flying.Collect(unions.GetRewardByType(UnionRewardingType::JoiningRewarding), rewardImg);
    while (flying.IsFlying()) co_await NextFrame();
}

}
