/*
 * Builds the union's chat from three sources, keeps the reader's place in it while it changes, and
 * carries out what he does there. Each update runs through UnionStateUpdateHandler: Collect turns
 * messages, requests and gifts into one list sorted by time, and Show puts it into the rows. Row
 * heights are measured on a hidden sample and cached in heights. A tap on a row comes back through
 * OnAct, which finds the item by its id and asks the server. The first scroll position is chosen
 * in OnEnable but applied later, in OnLateUpdate.
 */
#include "people/unions/windows/ChatContentManager.h"
#include "core/sound/Sound.h"
#include "core/time/Ticker.h"
#include "core/time/TimeController.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RichTextHelper.h"
#include "engine/ui/ScrollList.h"
#include "events/season/BattlePassModel.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "people/unions/UnionChatController.h"
#include "people/unions/offer/UnionOfferController.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ResourceFlyingController.h"

namespace velmora {

template struct Components<ChatContentManager>;

static constexpr std::int64_t breathSeconds = 300;   // so long one goes on with what he said
static constexpr float endMargin = 90;               // who is so near to the end reads the newest

void ChatContentManager::Describe(Fields& f) {
    f(FIELDS(list, item, measure, noMessagesPanel, messageInputField, sendButton, requestLifeButton, unavailableRequestLifeButton,
             cooldownTimer));
}

void ChatContentManager::OnCreate() {
    Listen<&ChatContentManager::SendMessageHandler>(sendButton->OnClick);
    Listen<&ChatContentManager::SendMessageHandler>(messageInputField->OnDone);
    Listen<&ChatContentManager::OnTyped>(messageInputField->OnChange);
    Listen<&ChatContentManager::RequestLifeHandler>(requestLifeButton->OnClick);
    Listen<&ChatContentManager::UnavailableRequestLifeHandler>(unavailableRequestLifeButton->OnClick);
}

void ChatContentManager::OnEnable() {
    Ticker& ticker = Inject();
    Listen<&ChatContentManager::UpdateRequestStatus>(ticker.OnOneSecondTickUnscaled);
    Listen<&ChatContentManager::UnionStateUpdateHandler>(chat.OnUnionChatMessageReceived);
    heights.clear();   // the language may be another one
    // Chosen before the page is filled, because UnionStateUpdateHandler ends by marking the chat's
    // news as seen, and FindWhoNeedsHelp looks for requests that are still news.
    firstLook = FindWhoNeedsHelp(Collect());
    isPlaced = false;
    UnionsPageContentManagerBase::OnEnable();
}

void ChatContentManager::UnionStateUpdateHandler() {
    Show(Collect());
    UpdateInput();
    UpdateRequestStatus();
    unions.MarkNewsSeen(UnionNewsPlace::Chat);
}

// The list

ChatItemData ChatContentManager::ItemFrom(const std::string& userId, std::string id, std::int64_t createdUnixSec) {
    ChatItemData made{.id = std::move(id), .userId = userId, .createdUnixSec = createdUnixSec, .isPlayer = userId == unions.UserId()};
    // For somebody who is no longer a member, name and avatar stay empty here; ItemOf for gifts
    // relies on that to fill them in.
    if (const UnionPlayerInfo* sender = unions.TryGetUnionPlayerInfo(userId)) {
        made.userName = sender->displayName;
        made.avatar = sender->avatar;
    }
    return made;
}

ChatItemData ChatContentManager::ItemOf(const ChannelMessage& message) {
    ChatItemData said = ItemFrom(message.SenderId, message.MessageId, message.CreateTime);
    said.text = message.Content;
    return said;
}

ChatItemData ChatContentManager::ItemOf(const AssistRequest& request) {
    ChatItemData asked = ItemFrom(request.userID, request.requestID, request.createdUnixSec);
    asked.kind = ChatItemData::Kind::Request;
    asked.helpedCount = int(request.assistantIDs.size());
    asked.requestedCount = request.requestedCount;
    asked.hasActed = IsPlayerAmong(request.assistantIDs);
    // Nobody helps himself, helps twice or helps when all is given: with 5 of 5 lives the button
    // is gone for those who haven't helped too.
    asked.canAct = !asked.isPlayer && !asked.hasActed && asked.helpedCount < asked.requestedCount;
    return asked;
}

ChatItemData ChatContentManager::ItemOf(const OfferGift& gift) {
    ChatItemData given = ItemFrom(gift.presenter.userID, gift.giftID, gift.createdUnixSec);
    given.kind = ChatItemData::Kind::Gift;
    // The gift carries its presenter's name and face, so it can still be shown after he has left.
    // A current member's own data goes first.
    if (given.userName.empty()) given.userName = gift.presenter.displayName;
    if (given.avatar.empty()) given.avatar = gift.presenter.avatar;
    // The text of a gift is its offer id. Fill, HeightOf and ReceiveGiftAsync look up the reward
    // with it.
    given.text = gift.offerID;
    given.helpedCount = int(gift.receivedPlayers.size());
    given.hasActed = IsPlayerAmong(gift.receivedPlayers);
    given.canAct = !given.isPlayer && !given.hasActed;
    return given;
}

bool ChatContentManager::IsPlayerAmong(const std::vector<std::string>& users) {
    return std::ranges::find(users, unions.UserId()) != users.end();
}

/// What follows soon on somebody's words needs neither his face nor his name.
static void JoinWords(std::vector<ChatItemData>& items) {
    const auto isMessage = [](const ChatItemData& item) { return item.kind == ChatItemData::Kind::Message; };
    // Each item is compared only with the one just before it, so the list must be sorted already.
    // Messages of one sender at 0, 200 and 400 seconds form one run, as each gap is below 300,
    // although the whole is longer. A request or gift in between breaks the run.
    for (std::size_t i = 1; i < items.size(); ++i) {
        const ChatItemData& before = items[i - 1];
        items[i].isContinued = isMessage(items[i]) && isMessage(before) && before.userId == items[i].userId &&
                               items[i].createdUnixSec - before.createdUnixSec < breathSeconds;
    }
}

/// What former members have written or asked for is no longer there; their presents are.
std::vector<ChatItemData> ChatContentManager::Collect() {
    std::vector<ChatItemData> found;
    if (!unions.IsPlayerUnionMember()) return found;
    for (const ChannelMessage& message : chat.Messages())
        if (unions.TryGetUnionPlayerInfo(message.SenderId)) found.push_back(ItemOf(message));
    for (const AssistRequest& request : unions.State().unionAssists.requests)
        if (unions.TryGetUnionPlayerInfo(request.userID)) found.push_back(ItemOf(request));
    for (const OfferGift& gift : unions.State().offerGifts)
        if (!offers.GetGiftReward(gift.offerID).IsEmpty()) found.push_back(ItemOf(gift));   // an empty one would be used up for nothing
    // Oldest first, which JoinWords, FindWhoNeedsHelp and Show all count on. At the same second
    // the order of collecting stays: messages, requests, gifts.
    std::ranges::stable_sort(found, {}, &ChatItemData::createdUnixSec);
    JoinWords(found);
    return found;
}

/// The newest of whom the player hasn't heard yet; else the end.
std::string ChatContentManager::FindWhoNeedsHelp(const std::vector<ChatItemData>& fresh) {
    std::string found = fresh.empty() ? "" : fresh.back().id;
    // There is no break, so a later match replaces an earlier one and the newest request wins.
    for (const ChatItemData& each : fresh)
        if (each.kind == ChatItemData::Kind::Request && each.canAct && unions.IsNews(UnionNewsPlace::Chat, each.id)) found = each.id;
    return found;
}

static int Find(const std::vector<ChatItemData>& items, std::string_view id) {
    const auto found = std::ranges::find(items, id, &ChatItemData::id);
    return found == items.end() ? -1 : int(found - items.begin());
}

/// Who reads further up stays where he is, whatever comes or goes.
void ChatContentManager::Show(std::vector<ChatItemData> fresh) {
    noMessagesPanel->SetActive(fresh.empty());
    // Compared with the old items, so this must come before they are replaced. Only the newest
    // item counts, and the player's own is silent. Before isPlaced is set there is no sound, as
    // all would seem new on opening.
    if (isPlaced && !fresh.empty() && !fresh.back().isPlayer && Find(items, fresh.back().id) < 0) Sound::Play(AudioEvent::Notice);
    // Place and end are read while the list still has its old rows; afterwards the numbers would
    // belong to other items.
    const bool wasAtEnd = IsAtEnd();
    const int read = items.empty() || list->Count() == 0 ? -1 : list->CentredItem();
    const std::string readId = read < 0 ? "" : items[std::size_t(read)].id;
    // The distance from the start of the centred row, mostly negative since that row begins below
    // the top. Scrolled to 300 with the row at 420 gives -120; if new rows move it to 500, the
    // list goes to 380 and the row looks unmoved.
    const float below = read < 0 ? 0 : list->Scrolled() - list->StartOf(read);
    items = std::move(fresh);
    list->Show<ChatItemView>(int(items.size()), *item, [this](ChatItemView& row, int index) { Fill(row, index); });
    MeasureRows();
    if (wasAtEnd) list->ScrollToEnd();
    else if (const int now = Find(items, readId); now >= 0) list->Scrolled() = list->StartOf(now) + below;
}

void ChatContentManager::MeasureRows() {
    list->SetHeights([this](int index) { return HeightOf(items[std::size_t(index)]); });
}

bool ChatContentManager::IsAtEnd() const {
    // StartOf of the count is the end of the last row. With 1000 of content and a length of 400,
    // 520 counts as the end (520 + 400 + 90 = 1010), 500 does not (990).
    return list->Count() == 0 || list->Scrolled() + list->Length() + endMargin >= list->StartOf(list->Count());
}

/// The first look waits until there is room for it. Only then the rows know how wide they are.
void ChatContentManager::OnLateUpdate() {
    // The first call after opening only sets isPlaced and returns. Later ones go on until the list
    // has a length; then firstLook is emptied, so the jump happens once and doesn't pull back a
    // reader who scrolls.
    if (!std::exchange(isPlaced, true) || firstLook.empty() || list->Length() <= 0) return;
    // Heights taken before the layout was done belong to another width and must be measured again.
    heights.clear();
    MeasureRows();
    const int first = Find(items, std::exchange(firstLook, ""));
    if (first + 1 == list->Count()) list->ScrollToEnd();
    else list->ScrollTo(first);
}

void ChatContentManager::Fill(ChatItemView& row, int index) {
    const ChatItemData& shown = items[std::size_t(index)];
    const bool isGift = shown.kind == ChatItemData::Kind::Gift;
    row.Show(shown, isGift ? offers.GetGiftReward(shown.text) : CashData());
    Listen<&ChatContentManager::OnAct>(row.OnAct);
    // Likes move only when the count differs from the one the player last saw. The new count is
    // stored at once, so filling the row again doesn't repeat the animation.
    if (!isGift || unions.GetShowedLikesCount(shown.id) == shown.helpedCount) return;
    unions.SetShowedLikesCount(shown.id, shown.helpedCount);
    row.AnimateLikes();
}

float ChatContentManager::HeightOf(const ChatItemData& shown) {
    // The key holds the id and isContinued, since a row without its header has another height.
    // Counts and buttons are not in it, so they must not change the height of a row while the
    // cache lives.
    const auto [known, isNew] = heights.try_emplace(Format("{0} {1}", shown.id, shown.isContinued));
    if (!isNew) return known->second;
    measure->Show(shown, shown.kind == ChatItemData::Kind::Gift ? offers.GetGiftReward(shown.text) : CashData());
    return known->second = Layout::SizeOf(*measure->node, measure->node->Parent()->rect.w).y;
}

// The line below it

void ChatContentManager::UpdateInput() {
    messageInputField->node->isInteractable = unions.IsPlayerUnionMember();
    sendButton->SetInteractable(unions.IsPlayerUnionMember() && chat.MaySend(messageInputField->GetText()));
}

Task<> ChatContentManager::SendMessageAsync() {
    const std::string text = messageInputField->GetText();
    if (!unions.IsPlayerUnionMember() || !chat.MaySend(text) || !press.IsOnline()) co_return;
    const Ref<ChatContentManager> self = this;   // the window may be gone when the answer comes
    // Taken before the wait, because after it no member may be touched until self is checked, yet
    // a failure should be told even when the window is gone.
    ToastNotificationsModel& told = toasts;
    messageInputField->SetText("");
    messageInputField->Focus();   // he goes on writing
    UpdateInput();
    const bool isSent = co_await chat.SendMessage(text);
    if (!isSent) told.InvokeUnknownError();
    if (!self) co_return;
    if (isSent) list->ScrollToEnd();
    else if (messageInputField->GetText().empty()) messageInputField->SetText(text);
    UpdateInput();
}

void ChatContentManager::UpdateRequestStatus() {
    // Seconds until the next request: available at 1000 and now 940 leaves 60 on the timer. Zero
    // or less means he may ask. Who has no union sees the unavailable button even then, but
    // without a timer.
    const std::int64_t left = unions.State().unionAssists.requestAvailUnixSec - time.UnixTimeNowSeconds();
    const bool isAvailable = unions.IsPlayerUnionMember() && left <= 0;
    requestLifeButton->SetActive(isAvailable);
    unavailableRequestLifeButton->SetActive(!isAvailable);
    cooldownTimer->SetActive(left > 0);
    if (left > 0) cooldownTimer->Set(TimeSpan::FromSeconds(double(left)));
}

void ChatContentManager::UnavailableRequestLifeHandler() {
    toasts.Invoke(unions.IsPlayerUnionMember() ? "Clans/Chat/Hint/NoLiveRequest" : "Clans/NoClan/Hint", {}, 2);
}

Task<> ChatContentManager::RequestLifeAsync() {
    const bool hasTicket = season.IsBattlePassUIActive() && season.HasTicket();
    if (co_await press.Ask(node, [this, hasTicket] { return unions.AskAssistAsync(hasTicket); })) list->ScrollToEnd();
    // After a refusal too, so that the buttons don't wait for the next tick of the second.
    UpdateRequestStatus();
}

// A row's button

void ChatContentManager::OnAct(const Ref<ChatItemView>& row) {
    // Looked up by id, as the list may have changed since the row was filled; an item that is gone
    // is ignored.
    const int index = Find(items, row->Id());
    if (index < 0) return;
    const ChatItemData& shown = items[std::size_t(index)];
    if (shown.kind == ChatItemData::Kind::Request) Run(GiveAssistAsync(shown.id, row->ActButton()));
    else Run(ReceiveGiftAsync(shown.id, shown.text, shown.userName));
}

// The strings are taken by value, since the items they come from are replaced by any update during
// the wait.
Task<> ChatContentManager::GiveAssistAsync(std::string requestId, Ref<Node> button) {
    const auto moving = Window().Hold();
    if (!co_await press.Ask(node, [this, requestId] { return unions.GiveAssistAsync(requestId); })) co_return;
    // The row may have vanished before the answer; then there is nowhere to fly from. The hold on
    // the window lasts until the flight is over.
    if (button) flying.Collect(unions.GetRewardByType(UnionRewardingType::HealthDonate), button);
    co_await Until([this] { return !flying.IsFlying(); });
}

/// The server's yes has paid it; the window only shows it.
Task<> ChatContentManager::ReceiveGiftAsync(std::string giftId, std::string offerId, std::string presenter) {
    // Read once before asking, so that the server is asked for the same reward that is shown
    // afterwards.
    const CashData gift = offers.GetGiftReward(offerId);
    if (!co_await press.Ask(node, [this, giftId, gift] { return unions.UnionOfferGiftReceiveAsync(giftId, gift); })) co_return;
    co_await awards.GivingOutAwardAsync({.CashData = gift,
                                         .TitleLocalizeKey = "Clans/GiftAlly_Title",
                                         .SubTitleKey = "Clans/GiftAlly_Subtitle",
                                         .SubTitleLocalizeParams = {{"ALLY_NICKNAME", RemoveRichText(presenter)}},
                                         .OkButtonLocalizeKey = "Monetization/Title/Composite_offer/Gift_ClaimButton"});
}

}
