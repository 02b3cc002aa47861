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
    template <class T> static Shared<T> Parse(std::string_view bytes) { return As<T>(ReadBytes(bytes, Make<T>)); }
    template <class T> static Shared<T> ParseText(std::string_view text) { return As<T>(ReadText(text, Make<T>)); }

private:
    using MakeMessage = Message* (*)();
    template <class T> static Message* Make() { return new T; }
    template <class T> static Shared<T> As(AnyRecord read) { return read ? Shared<T>(static_cast<T&>(*read.Get())) : nullptr; }
    static AnyRecord ReadBytes(std::string_view bytes, MakeMessage make);
    static AnyRecord ReadText(std::string_view text, MakeMessage make);
};

}
