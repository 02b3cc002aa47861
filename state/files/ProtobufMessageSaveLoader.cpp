#include "state/files/ProtobufMessageSaveLoader.h"

namespace velmora {

Task<bool> ProtobufMessageSaveLoader::Write(FileCapture file, AnyRecord message) {
    struct InProgress {
        int& count;
        explicit InProgress(int& count) : count(++count) {}
        ~InProgress() { --count; }
    } inProgress(savesInProgress);

    co_return co_await InBackground([file = std::move(file), message = std::move(message), &serializer = serializer]() mutable {
        return file.Write(serializer.Serialize(message.Need()));
    });
}

}
