#pragma once
#include "people/unions/windows/ChatItemView.h"
#include "people/unions/windows/UnionsPageContentManagerBase.h"
#include <map>

namespace velmora {

class BattlePassModel;
class GivingOutAwardsController;
class InputField;
class PrettyTimer;
class ResourceFlyingController;
class ScrollList;
class Ticker;
class UnionChatController;
class UnionOfferController;

/// What the members write to each other, with their requests for lives and their presents.
/// It opens where somebody waits for help, else at the end, and follows new words only for who stands there.
class ChatContentManager : public UnionsPageContentManagerBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnLateUpdate() override;
    void UnionStateUpdateHandler() override;

    // The list
    std::vector<ChatItemData> Collect();
    ChatItemData ItemOf(const ChannelMessage& message);
    ChatItemData ItemOf(const AssistRequest& request);
    ChatItemData ItemOf(const OfferGift& gift);
    ChatItemData ItemFrom(const std::string& userId, std::string id, std::int64_t createdUnixSec);
    bool IsPlayerAmong(const std::vector<std::string>& users);
    void Show(std::vector<ChatItemData> fresh);
    void Fill(ChatItemView& row, int index);
    void MeasureRows();
    float HeightOf(const ChatItemData& item);
    bool IsAtEnd() const;
    std::string FindWhoNeedsHelp(const std::vector<ChatItemData>& fresh);

    // The line below it
    void UpdateInput();
    void UpdateRequestStatus();
    void OnTyped() { UpdateInput(); }
    void SendMessageHandler() { SendMessageAsync(); }
    Task<> SendMessageAsync();
    void RequestLifeHandler() { Run(RequestLifeAsync()); }
    Task<> RequestLifeAsync();
    void UnavailableRequestLifeHandler();

    // A row's button
    void OnAct(const Ref<ChatItemView>& row);
    Task<> GiveAssistAsync(std::string requestId, Ref<Node> button);
    Task<> ReceiveGiftAsync(std::string giftId, std::string offerId, std::string presenter);

    std::vector<ChatItemData> items;
    std::map<std::string, float> heights;
    std::string firstLook;   // the item that is shown first, once there is room; empty: done
    bool isPlaced = false;   // since the page was opened
    Ref<ScrollList> list;
    Ref<ChatItemView> item, measure;   // a sample, and one that nobody sees
    Ref<Node> noMessagesPanel;
    Ref<InputField> messageInputField;
    Ref<Button> sendButton, requestLifeButton, unavailableRequestLifeButton;
    Ref<PrettyTimer> cooldownTimer;
    BattlePassModel& season = Inject();
    GivingOutAwardsController& awards = Inject();
    ResourceFlyingController& flying = Inject();
    TimeController& time = Inject();
    UnionChatController& chat = Inject();
    UnionOfferController& offers = Inject();
};

}
