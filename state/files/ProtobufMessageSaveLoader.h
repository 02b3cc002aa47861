#pragma once
#include "core/files/FileCapture.h"
#include "engine/Log.h"
#include "engine/object/Inject.h"
#include "engine/task/Background.h"
#include "state/files/ProtobufMessageSerialization.h"

namespace velmora {

/// Writes one message to a file and reads it back. The disk never holds up the main thread.
class ProtobufMessageSaveLoader : public Object {
public:
    bool IsSavingStateInProgress() const { return savesInProgress > 0; }

    /// Saves the message as it is now. False when it did not reach the disk.
    Task<bool> SaveAsync(const std::string& path, const Message& message) {
        return Write(FileCapture(path), serializer.Serialize(message));
    }

    /// Nothing when nothing is saved, or when the file cannot be read: it is then kept aside.
    template <class T> Task<Shared<T>> LoadAsync(std::string path) {
        co_return co_await InBackground([file = FileCapture(path)]() mutable {
            Shared<T> message;
            std::optional<std::string> bytes = file.Read();
            if (bytes && bytes->empty()) return message;
            Log::Guarded([&] {
                if (bytes) message = UniversalProtobufMessageParser::Parse<T>(*bytes);
            });
            if (!message) file.KeepAside();
            return message;
        });
    }

private:
    Task<bool> Write(FileCapture file, std::string bytes);

    const IProtobufMessageSerializer& serializer = Inject();
    int savesInProgress = 0;
};

}
