#pragma once
#include "engine/object/Component.h"

namespace velmora {

class Button;
class CashData;
class Image;
class PlayerFace;
class SimpleRewardWidget;
class Text;
class Variant;

/// Something in the union's chat: words, somebody who asks for lives, or a present for all.
struct ChatItemData {
    enum class Kind { Message, Request, Gift };

    Kind kind{};
    std::string id;
    std::string userId, userName, avatar;   // whose it is
    std::int64_t createdUnixSec = 0;
    bool isPlayer = false;                     // his own
    bool isContinued = false;                  // he has just written something else
    std::string text;                          // what he wrote, or the offer that brought the gift
    int helpedCount = 0, requestedCount = 0;   // the lives that he got; how many have unpacked the gift
    bool canAct = false, hasActed = false;     // the player may give or unpack, or has done it

    bool operator==(const ChatItemData&) const = default;
};

/// A row of the chat. Its height follows from what it shows.
class ChatItemView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const ChatItemData& item, const CashData& gift);
    /// More have said thanks than the player has seen.
    void AnimateLikes();

    CallbackList<Ref<ChatItemView>> OnAct;   // gives a life, or unpacks
    const std::string& Id() const { return id; }
    Ref<Node> ActButton() const;

protected:
    void OnCreate() override;

private:
    void Act() { OnAct(this); }

    std::string id;
    Ref<Variant> look;
    std::vector<Ref<PlayerFace>> avatars;
    std::vector<Ref<Text>> userNameTexts, timeTexts, messageTexts;
    std::vector<Ref<Node>> headers;   // who it is, and when
    std::vector<Ref<Node>> cards;     // of requests and gifts, each with a face before it
    Ref<Text> requestText, progressText, giftText, likesText;
    Ref<Image> heart;   // fills as lives come
    Ref<Button> donateButton, getButton;
    Ref<Node> donatedMark, completeMark, likes;
    Ref<SimpleRewardWidget> goods;
};

}
