/*
 * Runs HTTP requests on one worker thread with curl's multi interface, while the caller waits in a
 * coroutine. Send wraps the request in a Transfer that it shares with the worker, then looks once
 * a frame whether it is done. The worker begins each new transfer, lets curl call Receive and
 * Measure, and passes it to Close when it is finished, late or unwanted. Close has End settle the
 * response before isDone is set; only then does Send take the response. In the other direction,
 * isUnwanted tells the worker that nobody waits any more.
 */
#include "engine/net/Http.h"
#include "engine/file/Digest.h"
#include "engine/file/File.h"
#include "engine/task/Background.h"
#include <atomic>
#include <chrono>
#include <curl/curl.h>
#include <ifaddrs.h>
#include <map>
#include <mutex>
#include <net/if.h>
#include <thread>

namespace velmora {

namespace {

using Time = std::chrono::steady_clock;

/// One request on its way. The worker's thread has it until isDone is set.
class Transfer {
public:
    explicit Transfer(HttpRequest r) : request(std::move(r)) {}
    ~Transfer() {
        curl_slist_free_all(headers);
        curl_easy_cleanup(curl);
    }

    bool Begin();
    bool IsLate();
    void End(CURLcode result);

    HttpRequest request;
    HttpResponse response;
    std::atomic<float> progress{0};
    std::atomic<bool> isDone{false}, isUnwanted{false};
    CURL* curl = nullptr;

private:
    static std::size_t Receive(char* bytes, std::size_t, std::size_t count, void* transfer);
    static int Measure(void* transfer, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t);
    bool AddHeader(const std::string& name, const std::string& value);
    void Fail(HttpFailure failure, std::string error);

    curl_slist* headers = nullptr;
    std::unique_ptr<FileWriter> file;
    // lastSign moves only when bytes of the body arrive; IsLate measures silence from it.
    Time::time_point begin, lastSign;
    std::uint64_t received = 0;
    bool hasAnswer = false;
};

HttpFailure FailureOf(CURLcode result) {
    switch (result) {
        case CURLE_COULDNT_RESOLVE_PROXY:
        case CURLE_COULDNT_RESOLVE_HOST:
        case CURLE_COULDNT_CONNECT: return HttpFailure::NotConnected;
        // Curl's own limit, which Begin sets for connecting. The limits in IsLate name their
        // failure themselves.
        case CURLE_OPERATION_TIMEDOUT: return HttpFailure::NoAnswer;
        case CURLE_SSL_CONNECT_ERROR:
        case CURLE_PEER_FAILED_VERIFICATION:
        case CURLE_SSL_CERTPROBLEM:
        case CURLE_SSL_CACERT_BADFILE: return HttpFailure::NotTrusted;
        case CURLE_PARTIAL_FILE:
        case CURLE_GOT_NOTHING:
        case CURLE_SEND_ERROR:
        case CURLE_RECV_ERROR: return HttpFailure::ConnectionLost;
        default: return HttpFailure::Other;
    }
}

std::chrono::milliseconds ToTime(double seconds) { return std::chrono::milliseconds(long(seconds * 1000)); }

bool Transfer::Begin() {
    curl = curl_easy_init();
    for (const auto& [name, value] : request.headers)
        if (!AddHeader(name, value)) return Fail(HttpFailure::Other, "a header has a line break: " + name), false;
    if (request.body) {
        AddHeader("Content-Type", request.contentType);
        AddHeader("Expect", "");   // or large bodies wait a second for leave
        // The size is given because a body may hold zero bytes. Curl doesn't copy the body; it
        // stays valid because the request lives in the transfer.
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body->size()));
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body->data());
        // On a connection of before, curl sends it again when that is cut: it would be done twice.
        curl_easy_setopt(curl, CURLOPT_FRESH_CONNECT, 1L);
        curl_easy_setopt(curl, CURLOPT_FORBID_REUSE, 1L);
    }
    curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers);
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
    // Empty means every encoding that curl can unpack. Receive gets the bytes unpacked, so
    // mostBytes limits the unpacked size.
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
    // Curl must not use signals for its time limits when it runs beside other threads.
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);   // nobody who closes the game waits for a name to be found
    // Connecting may not outlast the wait for an answer: with 5 and 3 seconds the limit is 3000
    // ms.
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT_MS, long(std::min(request.connectTimeout, request.answerTimeout) * 1000));
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Receive);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, &Measure);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, this);
    begin = lastSign = Time::now();
    return true;
}

bool Transfer::AddHeader(const std::string& name, const std::string& value) {
    if ((name + value).find_first_of("\r\n") != std::string::npos) return false;
    // Curl takes a name with a bare colon as an order to leave that header out, so a header with
    // an empty value isn't sent.
    headers = curl_slist_append(headers, (name + (value.empty() ? ":" : ": ") + value).c_str());
    return true;
}

std::size_t Transfer::Receive(char* bytes, std::size_t, std::size_t count, void* transfer) {
    auto& self = *static_cast<Transfer*>(transfer);
    self.hasAnswer = true;
    self.lastSign = Time::now();
    // Returning another number than count makes curl stop with a write error. Fail has already
    // named the real reason, and End can't replace it.
    if ((self.received += count) > self.request.mostBytes) return self.Fail(HttpFailure::TooLarge, "the answer is too large"), 0;
    long status = 0;
    curl_easy_getinfo(self.curl, CURLINFO_RESPONSE_CODE, &status);
    // An error page goes into the body even when a file was asked for, so it never lands in that
    // file.
    if (self.request.file.empty() || status >= 300) return self.response.body.append(bytes, count), count;
    if (!self.file) self.file = std::make_unique<FileWriter>(self.request.file);
    return self.file->Write({bytes, count}) ? count : 0;
}

int Transfer::Measure(void* transfer, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
    auto& self = *static_cast<Transfer*>(transfer);
    // An answer that doesn't tell its length leaves the progress at 0 until Send reports 1 on
    // success.
    if (total > 0) self.progress = float(double(now) / double(total));
    return self.isUnwanted;
}

bool Transfer::IsLate() {
    // A wholeTimeout of 0 or less means no limit for the whole.
    if (request.wholeTimeout > 0 && Time::now() - begin >= ToTime(request.wholeTimeout))
        return Fail(HttpFailure::Silence, "The operation has timed out."), true;
    // With an answerTimeout of 10 and a silenceTimeout of 30, bytes that first arrive at 8 seconds
    // move the limit to 38, and later bytes move it on.
    if (Time::now() - lastSign < ToTime(hasAnswer ? request.silenceTimeout : request.answerTimeout)) return false;
    if (hasAnswer) Fail(HttpFailure::Silence, "The operation has timed out.");
    else Fail(HttpFailure::NoAnswer, "The request timed out");
    return true;
}

void Transfer::Fail(HttpFailure failure, std::string error) {
    // The first failure stays, as it is the closest to the cause; those that follow are mostly
    // curl's report of the stop.
    if (response.failure != HttpFailure::None) return;
    response.failure = failure;
    response.error = std::move(error);
}

void Transfer::End(CURLcode result) {
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    response.status = int(status);
    // Asked before the result, because a failed write reaches curl only as a general write error.
    if (file && file->IsDiskFull()) Fail(HttpFailure::DiskFull, "the disk is full");
    else if (result != CURLE_OK) Fail(FailureOf(result), curl_easy_strerror(result));
    if (!request.file.empty() && response.IsSuccess()) {
        if (!file) file = std::make_unique<FileWriter>(request.file);   // an empty answer is a file too
        if (!file->Finish()) Fail(file->IsDiskFull() ? HttpFailure::DiskFull : HttpFailure::Other, "cannot write " + request.file);
    }
    file.reset();
}

}

/// The thread on which all transfers run side by side.
class Http::Worker {
public:
    Worker() : multi(curl_multi_init()), thread([this] { Run(); }) {}
    ~Worker() {
        // Set before the wakeup, or the thread could go back to sleep for up to ten seconds while
        // join waits.
        isEnding = true;
        curl_multi_wakeup(multi);
        thread.join();
        curl_multi_cleanup(multi);
    }
    void Add(std::shared_ptr<Transfer> transfer) {
        // Paired with Closed in Close, which each added transfer reaches, even when it can't begin
        // or the worker ends.
        Background::Opened();
        {
            std::lock_guard guard(lock);
            added.push_back(std::move(transfer));
        }
        curl_multi_wakeup(multi);
    }

private:
    void Run();
    void TakeAdded();
    void TakeFinished();
    void DropLate();
    void Close(const std::shared_ptr<Transfer>& transfer, CURLcode result);

    CURLM* multi;
    std::mutex lock;
    std::vector<std::shared_ptr<Transfer>> added;
    // Only the worker's thread touches this map, so it needs no lock; `added` is what crosses
    // between threads.
    std::map<CURL*, std::shared_ptr<Transfer>> running;
    std::atomic<bool> isEnding{false};
    // Declared last, so that all the members Run uses exist before the thread starts.
    std::thread thread;
};

void Http::Worker::Run() {
    while (!isEnding) {
        TakeAdded();
        int count = 0;
        curl_multi_perform(multi, &count);
        TakeFinished();
        DropLate();
        // Returns early on traffic or a wakeup. While transfers run, 50 ms is the longest that a
        // late or unwanted one goes unnoticed here.
        curl_multi_poll(multi, nullptr, 0, running.empty() ? 10000 : 50, nullptr);
    }
    // Takes those added since the last round too; otherwise their isDone would never be set and
    // Send would wait for ever.
    TakeAdded();
    while (!running.empty()) Close(running.begin()->second, CURLE_ABORTED_BY_CALLBACK);
}

void Http::Worker::TakeAdded() {
    std::vector<std::shared_ptr<Transfer>> now;
    {
        std::lock_guard guard(lock);
        // Swapped out, so the lock isn't held while transfers begin.
        now.swap(added);
    }
    for (auto& transfer : now) {
        bool hasBegun = transfer->Begin();
        // Entered even when Begin failed, so that Close handles both cases alike. CURLE_OK then
        // adds no failure to the one Begin has set.
        running[transfer->curl] = transfer;
        if (hasBegun) curl_multi_add_handle(multi, transfer->curl);
        else Close(transfer, CURLE_OK);
    }
}

void Http::Worker::TakeFinished() {
    int left = 0;
    while (CURLMsg* message = curl_multi_info_read(multi, &left))
        if (message->msg == CURLMSG_DONE) Close(running.at(message->easy_handle), message->data.result);
}

void Http::Worker::DropLate() {
    // Collected first, because Close erases from the map that is being walked.
    std::vector<std::shared_ptr<Transfer>> late;
    for (auto& [curl, transfer] : running)
        if (transfer->isUnwanted || transfer->IsLate()) late.push_back(transfer);
    for (auto& transfer : late) Close(transfer, CURLE_ABORTED_BY_CALLBACK);
}

void Http::Worker::Close(const std::shared_ptr<Transfer>& transfer, CURLcode result) {
    // The argument may refer to the map's own entry, which the erase below destroys.
    std::shared_ptr<Transfer> kept = transfer;
    curl_multi_remove_handle(multi, kept->curl);
    running.erase(kept->curl);
    kept->End(result);
    // Must come after End: from here on the other thread may move the response away.
    kept->isDone = true;
    Background::Closed();
}

Http::Http() = default;
Http::~Http() = default;

Task<HttpResponse> Http::Send(HttpRequest request) {
    static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)isReady;
    if (!worker) worker = std::make_unique<Worker>();

    auto onProgress = std::exchange(request.onProgress, {});   // never leaves this thread, nor does what it holds
    // Also runs when the coroutine is destroyed while it waits, which makes the worker drop the
    // transfer. After the normal end the flag has no effect.
    struct Sent {
        std::shared_ptr<Transfer> transfer;
        ~Sent() { transfer->isUnwanted = true; }
    } sent{std::make_shared<Transfer>(std::move(request))};
    Transfer& transfer = *sent.transfer;
    worker->Add(sent.transfer);

    float told = 0;
    while (!transfer.isDone) {
        co_await NextFrame();
        float progress = transfer.progress;
        // Reports only steps of more than a hundredth: after 0.50 the next must be above 0.51.
        if (!onProgress || transfer.isDone || progress <= told + 0.01f) continue;
        onProgress(told = progress);
    }
    if (onProgress && transfer.response.IsSuccess()) onProgress(1);
    co_return std::move(transfer.response);
}

std::string EscapeForAddress(std::string_view text) {
    std::string escaped;
    for (const char c : text) {
        // Goes by bytes, so é gives two escapes. A slash is escaped too: this is for one part of
        // an address, not a whole one.
        const bool isPlain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' || c == '_' || c == '.';
        escaped += isPlain ? std::string(1, c) : "%" + ToHex({&c, 1});
    }
    return escaped;
}

bool HasNetworkLink() {
    ifaddrs* all = nullptr;
    // When the list can't be had, the answer is yes. A true result tells of a running interface
    // with an IP address other than loopback, not that a server can be reached.
    if (getifaddrs(&all) != 0) return true;
    bool isLinked = false;
    for (ifaddrs* each = all; each; each = each->ifa_next)
        if (each->ifa_addr && (each->ifa_addr->sa_family == AF_INET || each->ifa_addr->sa_family == AF_INET6))
            isLinked |= (each->ifa_flags & IFF_RUNNING) && !(each->ifa_flags & IFF_LOOPBACK);
    freeifaddrs(all);
    return isLinked;
}

}
