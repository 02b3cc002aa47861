/*
 * Writes bytes to a file in the background and counts the write as in progress until its coroutine
 * ends, whether with a result or an exception.
 */
#include "state/files/ProtobufMessageSaveLoader.h"

namespace velmora {

Task<bool> ProtobufMessageSaveLoader::Write(FileCapture file, std::string bytes) {
    struct InProgress {
        int& count;
        explicit InProgress(int& count) : count(++count) {}
        ~InProgress() { --count; }
    } inProgress(savesInProgress);

    co_return co_await InBackground([file = std::move(file), bytes = std::move(bytes)]() mutable { return file.Write(bytes); });
}

}
