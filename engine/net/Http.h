#pragma once
#include "engine/task/Task.h"
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace velmora {

struct HttpRequest {
    std::string url;
    std::vector<std::pair<std::string, std::string>> headers;
    std::optional<std::string> body;   // present: sent with POST
    std::string contentType = "application/json; charset=utf-8";
    std::string file;                        // the answer's body goes there, whole or not at all
    std::function<void(float)> onProgress;   // in steps of more than a hundredth, then 1

    // In seconds.
    double connectTimeout = 10;
    double answerTimeout = 100;    // until the answer begins
    double silenceTimeout = 300;   // between two pieces of it
    double wholeTimeout = 0;       // until all of it is here; 0: no limit

    std::uint64_t mostBytes = std::uint64_t(1) << 28;   // that the answer may have, also when it was packed
};

enum class HttpFailure { None, NotConnected, NotTrusted, NoAnswer, Silence, ConnectionLost, DiskFull, TooLarge, Other };

struct HttpResponse {
    int status = 0;   // 0: no answer came
    std::string body;
    HttpFailure failure = HttpFailure::None;   // of the transfer; a refusal by the server is a status
    std::string error;

    bool IsSuccess() const { return failure == HttpFailure::None && status >= 200 && status < 300; }
};

/// Requests over the network. Every one ends with a response, whatever happens; nothing is thrown.
class Http : public Object {
public:
    Http();
    ~Http() override;

    /// Stopping the task ends the transfer.
    Task<HttpResponse> Send(HttpRequest request);

private:
    class Worker;
    std::unique_ptr<Worker> worker;
};

/// As a part of an address, whatever is in it.
std::string EscapeForAddress(std::string_view text);

/// Whether this device has any way out, as far as it can tell without asking anyone.
bool HasNetworkLink();

}
