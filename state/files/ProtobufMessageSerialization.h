#pragma once
#include "engine/message/Message.h"

namespace velmora {

class IProtobufMessageSerializer {
public:
    virtual ~IProtobufMessageSerializer() = default;
    virtual std::string Serialize(const Message& message) const = 0;
};

class BinaryProtobufMessageSerializer : public IProtobufMessageSerializer {
public:
    std::string Serialize(const Message& message) const override { return message.ToBinary(); }
};

class JsonProtobufMessageSerializer : public IProtobufMessageSerializer {
public:
    std::string Serialize(const Message& message) const override { return message.ToJson(); }
};

/// Reads a message in whatever form it comes: binary, JSON, or base64 of either.
/// Gives nothing for what is none of them, and throws for JSON that does not fit the message.
class UniversalProtobufMessageParser {
public:
    template <class T> static Shared<T> Parse(std::string_view bytes) {
        auto message = New<T>();
        return ReadBytes(bytes, *message) ? message : nullptr;
    }
    template <class T> static Shared<T> ParseText(std::string_view text) {
        auto message = New<T>();
        return ReadText(text, *message) ? message : nullptr;
    }

private:
    static bool ReadBytes(std::string_view bytes, Message& message);
    static bool ReadText(std::string_view text, Message& message);
};

}
