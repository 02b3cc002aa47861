/*
 * Checks that a message is read back from each form the parser accepts, that unreadable input
 * leaves one short log line, and that EncryptionUtils gives back what it was given. Parse tries
 * plain binary before the text forms, while ParseText begins with base64. The encryption cases
 * compare round trips only, so no encrypted text is fixed here.
 */
#include "state/files/ProtobufMessageSerialization.h"
#include "core/files/EncryptionUtils.h"
#include "engine/LogRecorder.h"
#include "messages/UserInfo.h"
#include <gtest/gtest.h>
#include <openssl/evp.h>

namespace velmora {

using state::social::UserInfo;

static std::string Base64(const std::string& bytes) {
    // Three bytes become four characters; the 5 makes room for a padded last group and the zero
    // that EVP_EncodeBlock writes at the end. Four bytes get 9 places, 8 characters and the zero,
    // which resize cuts off.
    std::string text(bytes.size() / 3 * 4 + 5, '\0');
    auto* from = reinterpret_cast<const unsigned char*>(bytes.data());
    text.resize(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), from, int(bytes.size())));
    return text;
}

TEST(Messages, AreReadInWhateverFormTheyCome) {
    UserInfo user;
    user.displayName = "Žofie 🏨";
    std::string binary = user.ToBinary(), json = user.ToJson();
    // The last form has a line break and a space inside the base64, which must not stop it from
    // being read.
    for (const std::string& bytes : {binary, json, Base64(binary), Base64(json), Base64(json).insert(8, "\r\n ")}) {
        auto read = UniversalProtobufMessageParser::Parse<UserInfo>(bytes);
        ASSERT_TRUE(read) << bytes;
        EXPECT_EQ(*read, user);
        // Plain binary is left out because ReadText never tries its input as such.
        if (bytes != binary) EXPECT_EQ(UniversalProtobufMessageParser::ParseText<UserInfo>(bytes)->displayName, user.displayName);
    }
    // This is sound JSON with an unknown field: ReadJson catches only BadJson, so BadMessage
    // reaches the caller.
    EXPECT_THROW(UniversalProtobufMessageParser::Parse<UserInfo>(R"({"noSuchField":1})"), BadMessage);
}

TEST(Messages, ThatMakeNoSenseLeaveAShortLineInTheLog) {
    LogRecorder log;
    EXPECT_FALSE(UniversalProtobufMessageParser::Parse<UserInfo>("My password is " + std::string(100'000, 'x')));
    EXPECT_EQ(log.errors, 1);
    EXPECT_LT(log.text.size(), 150u);
    // 15 characters of words and 100000 of x: the full size is logged, though only the first 40
    // characters are.
    EXPECT_NE(log.text.find("100015"), log.text.npos);
}

TEST(EncryptionUtils, GivesBackWhatItHid) {
    for (std::int32_t key : {INT32_MIN, -1, 0, 1, 77, INT32_MAX}) {
        for (std::string text : {"", "{\"PersistVersion\":1}", "Žofie 🏨"}) {
            std::u16string hidden = EncryptionUtils::Encrypt(text, key);
            EXPECT_EQ(EncryptionUtils::Decrypt(hidden, key), text);
            EXPECT_EQ(EncryptionUtils::Decrypt(EncryptionUtils::Encrypt(text, key, false), key, false), text);
            // Both calls must agree on the last argument, or another text comes out; an empty text
            // has nothing to differ in.
            if (!text.empty()) EXPECT_NE(EncryptionUtils::Decrypt(hidden, key, false), text);
        }
        for (std::int32_t number : {INT32_MIN, 0, 5, INT32_MAX}) {
            std::int32_t storedKey;
            // The call also fills storedKey, and the stored number can be read only with that key,
            // not with the one the ObscuredInt was made with.
            std::int32_t stored = EncryptionUtils::GetExtraKeyEncryptedData(ObscuredInt(number, key), storedKey);
            EXPECT_EQ(EncryptionUtils::Decrypt(stored, storedKey), number);
        }
    }
}

}
