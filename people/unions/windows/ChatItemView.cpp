/*
 * Shows one item of the chat in a row that can serve as message, request or gift.
 * ChatContentManager calls Show with the item and, for a gift, its reward; a button press goes
 * back through OnAct with the row itself, and the listener finds out by Id what is meant. The row
 * keeps nothing of the item but its id.
 */
#include "people/unions/windows/ChatItemView.h"
#include "engine/record/Fields.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/RichTextHelper.h"
#include "engine/ui/Text.h"
#include "people/names/Letters.h"
#include "people/unions/UnionChatController.h"
#include "ui/items/SimpleRewardWidget.h"
#include "ui/people/PlayerFace.h"
#include "ui/widgets/Variant.h"

namespace velmora {

template struct Components<ChatItemView>;

static constexpr int longestWord = 17;   // letters that fit into a line, however wide they are

/// Words as they were typed, from the left. One that fills more than a line goes on in the next.
static std::string AsWritten(const std::string& typed) {
    std::u32string text;
    int length = 0;
    // Markup is removed first, so typed tags neither work nor count as letters. Counting starts
    // again at 1 after an inserted space: a word of 40 letters becomes pieces of 17, 17 and 6.
    for (char32_t letter : ToLetters(RemoveRichText(typed))) {
        length = IsSpace(letter) ? 0 : length + 1;
        if (length > longestWord) {
            text += U' ';
            length = 1;
        }
        text += letter;
    }
    return "<align=left>" + ToUtf8(text);
}

void ChatItemView::Describe(Fields& f) {
    f(FIELDS(look, avatars, userNameTexts, timeTexts, messageTexts, headers, cards, requestText, progressText, giftText, likesText, heart,
             donateButton, getButton, donatedMark, completeMark, likes, goods));
}

void ChatItemView::OnCreate() {
    Listen<&ChatItemView::Act>(donateButton->OnClick);
    Listen<&ChatItemView::Act>(getButton->OnClick);
}

void ChatItemView::Show(const ChatItemData& item, const CashData& gift) {
    using enum ChatItemData::Kind;
    id = item.id;
    const std::string name = RemoveRichText(item.userName);
    // Further down only the parts of the item's own kind are filled. Those of the others keep what
    // an earlier item left in them.
    look->Show(item.kind == Request ? "Request" : item.kind == Gift ? "Gift" : item.isPlayer ? "OwnMessage" : "Message");
    for (const Ref<PlayerFace>& avatar : avatars) avatar->ShowPlayer(item.avatar, item.userName, item.isPlayer);
    for (const Ref<Node>& header : headers) header->SetActive(!item.isContinued);
    for (const Ref<Node>& card : cards) {   // what is the player's own stands at the right
        const bool isAtTheRight = card->box.align.x > 0;
        // The order of the children is changed only when the side changes. Doing it at each Show
        // would turn it round again for a row that already stands right.
        if (isAtTheRight != item.isPlayer) card->Children().front()->BringToFront();
        card->box.align.x = item.isPlayer ? 1 : 0;
    }
    for (const Ref<Text>& text : userNameTexts) text->SetText(name);
    for (const Ref<Text>& text : timeTexts) text->SetText(UnionChatController::GetChatTimeString(item.createdUnixSec));
    if (item.kind == Message)
        for (const Ref<Text>& text : messageTexts) text->SetText(AsWritten(item.text));
    if (item.kind == Request) {
        requestText->SetTerm(item.isPlayer ? "Clans/Chat/OwnRequest" : "Clans/Chat/Request");
        progressText->SetText(Format("{0}/{1}", item.helpedCount, item.requestedCount));
        // 2 of 5 lives fill 0.4 of the heart. A request for none counts as full, which also avoids
        // dividing by zero.
        heart->SetFill(item.requestedCount > 0 ? float(item.helpedCount) / float(item.requestedCount) : 1);
        donateButton->SetActive(item.canAct);
        donatedMark->SetActive(item.hasActed);
    }
    if (item.kind == Gift) {
        giftText->SetTerm("Monetization/Title/" + item.text);
        goods->SetReward(gift);
        likesText->SetText(Format("{0}", item.helpedCount));
        getButton->SetActive(item.canAct);
        completeMark->SetActive(item.hasActed);
    }
}

void ChatItemView::AnimateLikes() { Tween::Jump(likes, {0, 0}, 30, 3, 0.9f).Play(); }

Ref<Node> ChatItemView::ActButton() const { return donateButton->IsActive() ? donateButton->node : getButton->node; }

}
