/*
 * Plays a chat between two members of a union, from a long history to a message that can't be
 * sent. It checks where the list opens, when it follows new messages, and what happens to the text
 * in the input line. The steps build on each other: written counts the messages of both players
 * and must match what Bob's chat holds.
 */
#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollList.h"
#include "people/unions/TestUnion.h"
#include "people/unions/windows/ChatContentManager.h"

namespace velmora {

using UnionChat = UnionOfTwo;

TEST_F(UnionChat, OpensWhereSomebodyNeedsALifeAndLeavesTheReaderWhereHeIs) {
    // Forty messages with a wait of 30 after each make 1200, which brings Ada back to where she
    // started.
    ada.Wait(-40 * 30);   // all that follows was said before Bob looks
    int written = 0;
    // The running number serves as the message's id. A failed ASSERT here leaves the lambda but
    // not the test.
    const auto write = [&](int count, std::string words = "Hello") {
        for (int i = 0; i < count; ++i, ada.Wait(30))
            ASSERT_EQ(ada.Try("union_chat_write", SentUnionChatMessage{std::to_string(++written), words}), RpcStatus::OK);
    };
    const std::string longWord(200, 'W');   // its row is higher than the window
    write(19);
    write(1, longWord);
    ada.Try("union_ask_assist", RequestAssistPayload{});
    ada.Try("union_offer_gift", UnionOfferGiftPayload{"an offer of former years", "1"});
    write(20);

    const auto& messages = bob.game->Get<UnionChatController>().Messages();
    EXPECT_TRUE(bob.WaitUntil([&] { return messages.size() == 40; }) && bob.Wait(bob.unions.UpdateStateAsync()));
    bob.game->Get<WindowManager>().ShowWindow<UnionsMainWindow>("test", UnionsMainWindowTabType::Chat);
    Play(2);
    const Ref<ScrollList> list = stage.Find<ChatContentManager>()->node->Find<ScrollList>();
    // Rows 0 to 18 are short, 19 is the long word, 20 is the request for a life and 21 to 40 are
    // the rest. The gift adds no row.
    EXPECT_EQ(list->Count(), 41);   // nobody could unpack that present
    // The distance between these two starts is the height of the long row.
    EXPECT_GT(list->StartOf(20) - list->StartOf(19), 400);
    const int coins = bob.game->Get<WalletController>().GetItemCount(ItemIds::Coins);
    // Nothing has scrolled the list, so the tap succeeds just when it opened at the request.
    ASSERT_TRUE(TapByName(stage, "donateButton"));
    EXPECT_TRUE(bob.WaitUntil([&] { return ada.State().unionAssists.pendingAssists.size() == 1; }));
    Play(3);
    EXPECT_EQ(bob.game->Get<WalletController>().GetItemCount(ItemIds::Coins), coins + 100);
    // The same request can't be answered twice.
    EXPECT_FALSE(TapByName(stage, "donateButton"));

    // What is new moves only who stands at the end.
    const float read = list->Scrolled();
    const auto hear = [&](std::string words = "Hello") {
        write(1, words);
        EXPECT_TRUE(bob.WaitUntil([&] { return int(messages.size()) == written; }));
        Play(0.1);
    };
    hear();
    EXPECT_EQ(list->Scrolled(), read);
    // From the end the list must follow, even past a row higher than the window.
    list->ScrollTo(list->Count() - 1);
    hear(longWord);
    hear();
    EXPECT_TRUE(list->ItemAt(list->Count() - 1));

    // One writes several in a row.
    const Ref<InputField> line = stage.Find<ChatContentManager>()->node->Find<InputField>();
    Pointer& keys = bob.game->Get<Pointer>();
    ASSERT_TRUE(TapNode(stage, *line->node));
    // The line is tapped once for both messages, so it must stay ready for typing after Enter.
    for (int i = 0; i < 2; ++i) keys.Type(i ? "Good evening" : "Hello"), keys.Enter(), ++written;
    EXPECT_TRUE(bob.WaitUntil([&] { return int(messages.size()) == written; }));

    // What could not be sent stands in the line again.
    door.reset();
    line->Type("Good night");
    ASSERT_TRUE(TapByName(stage, "sendButton"));
    // The line empties at once, before the outcome is known, and gets its text back when the
    // sending fails.
    EXPECT_EQ(line->GetText(), "");
    EXPECT_TRUE(bob.WaitUntil([&] { return line->GetText() == "Good night"; }));
}

}
