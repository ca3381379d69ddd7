/*
 * Moves the bytes of requests on one worker thread that drives a single curl multi handle.
 * StartTransfer queues a request under a mutex and wakes the worker, which gives it a curl handle
 * and turns its loop until the transfer ends or is aborted. Curl's callbacks write straight into
 * the request's state; FillAnswer then turns curl's result and the HTTP status into the Answer,
 * and Finish takes the request over. A request that DropAborted removes gets no Finish.
 */
#include "runtime/services/transfer.hpp"

#include <curl/curl.h>

#include <map>
#include <mutex>
#include <thread>
#include <vector>

namespace rt::Http {

namespace {

using State = Request::State;
using RequestPointer = std::shared_ptr<State>;

constexpr long kConnectSeconds = 15;
std::atomic<long> patience = 30; // seconds without a byte
std::atomic<std::size_t> largestFile = std::size_t(256) << 20;

// Curl takes any return value other than the size it passed as a failure, so 0 ends the transfer
// with an error.
std::size_t OnBody(char* bytes, std::size_t, std::size_t size, void* user) {
    State& request = *static_cast<State*>(user);
    if (request.what == State::What::Download)
        return (request.received += size) <= largestFile && request.part.Write(bytes, size) ? size : 0;
    if (request.what == State::What::Head) // a file's "headers" come here
        return size;
    // Exactly limits.bytes still passes: with a limit of 100 and 90 held, 10 more fit and 11 end
    // the transfer.
    if (request.answer.body.size() + size > request.limits.bytes)
        return 0;
    request.answer.body.append(bytes, size);
    return size;
}

int OnProgress(void* user, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
    State& request = *static_cast<State*>(user);
    // Curl gives a total of 0 while the length is unknown; progress then stays as it was.
    if (total > 0)
        request.progress = static_cast<float>(static_cast<double>(now) / static_cast<double>(total));
    return request.aborted;
}

CURL* Prepare(State& request) {
    CURL* curl = curl_easy_init();
    curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, request.isFile ? "file" : "http,https");
    // Keeps a web server from redirecting a request to a local file.
    curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, request.what == State::What::Post ? 0L : 1L);
    curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 10L);
    curl_easy_setopt(curl, CURLOPT_NOBODY, request.what == State::What::Head ? 1L : 0L);
    if (request.what == State::What::Post) {
        static curl_slist* const json = curl_slist_append(nullptr, "Content-Type: application/json");
        curl_easy_setopt(curl, CURLOPT_HTTPHEADER, json);
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        // Curl keeps this pointer and copies nothing, so body must stay unchanged until the handle
        // is closed.
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.c_str());
    }
    // Curl may otherwise use signals for its timeouts, which act on the whole process and not just
    // on this thread.
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
    // A download may take as long as it needs (0 is no limit); only the low-speed rule below ends
    // a stalled one.
    curl_easy_setopt(curl, CURLOPT_TIMEOUT,
                     request.what == State::What::Download ? 0L : request.limits.seconds);
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_LIMIT, 1L);
    // Read once per handle: a new patience counts for transfers prepared later, not for those
    // under way.
    curl_easy_setopt(curl, CURLOPT_LOW_SPEED_TIME, patience.load());
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, OnBody);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, &request);
    curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, OnProgress);
    curl_easy_setopt(curl, CURLOPT_XFERINFODATA, &request);
    return curl;
}

void FillAnswer(CURL* curl, CURLcode result, State& request) {
    Answer& answer = request.answer;
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    answer.status = static_cast<int>(status);
    curl_off_t length = -1;
    curl_easy_getinfo(curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    if (length >= 0)
        answer.length = static_cast<std::uint64_t>(length);

    if (result != CURLE_OK) {
        answer.error = curl_easy_strerror(result);
    } else if (status >= (request.what == State::What::Post ? 300 : 400)) {
        // Redirects of a Post aren't followed, so a 302 is its final answer and counts as an
        // error; for the other kinds errors begin at 400.
        answer.result = Answer::Result::HttpError;
        answer.error = "HTTP status " + std::to_string(status);
    } else if (request.what == State::What::Download && !request.part.Complete()) {
        answer.error = "the disk refuses the file";
    } else {
        answer.result = Answer::Result::Ok;
    }
}

class Worker {
public:
    Worker() : thread_([this] { Run(); }) {}
    // The thread must have ended before the handles are closed, as it uses them without a lock.
    // What still runs or waits is dropped without an answer.
    ~Worker() {
        stop_ = true;
        Wake();
        thread_.join();
        for (auto& [curl, request] : running_)
            Close(curl);
        curl_multi_cleanup(multi_);
    }
    void Add(RequestPointer request) {
        {
            std::lock_guard lock(mutex_);
            incoming_.push_back(std::move(request));
        }
        Wake();
    }
    // A wakeup sent before the worker polls isn't lost: the next poll returns at once.
    void Wake() { curl_multi_wakeup(multi_); }

private:
    void Run() {
        while (!stop_) {
            TakeIncoming();
            int count = 0;
            curl_multi_perform(multi_, &count);
            // Must come before FinishDone: removing a handle also removes its pending message, so
            // an aborted transfer isn't reported as a failed one.
            DropAborted();
            FinishDone();
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
    }
    void TakeIncoming() {
        std::vector<RequestPointer> incoming;
        {
            std::lock_guard lock(mutex_);
            incoming.swap(incoming_);
        }
        // Works on the swapped-out list, so Add never waits for the lock while handles are
        // prepared.
        for (RequestPointer& request : incoming) {
            CURL* curl = Prepare(*request);
            curl_multi_add_handle(multi_, curl);
            running_.emplace(curl, std::move(request));
        }
    }
    void DropAborted() {
        std::erase_if(running_, [&](auto& entry) {
            if (!entry.second->aborted)
                return false;
            Close(entry.first);
            entry.second->part.Discard();
            return true;
        });
    }
    void FinishDone() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
            CURL* curl = message->easy_handle;
            const auto found = running_.find(curl);
            RequestPointer request = std::move(found->second);
            running_.erase(found);
            // The message is valid only until its handle is removed, so its result is read before
            // Close.
            FillAnswer(curl, message->data.result, *request);
            Close(curl);
            Finish(std::move(request));
        }
    }
    void Close(CURL* curl) {
        curl_multi_remove_handle(multi_, curl);
        curl_easy_cleanup(curl);
    }

    CURLM* multi_ = curl_multi_init();
    std::mutex mutex_;
    std::vector<RequestPointer> incoming_;
    std::map<CURL*, RequestPointer> running_;
    std::atomic<bool> stop_ = false;
    std::thread thread_; // last: it uses all of the above
};

// The first call starts the thread; it is joined when the program's statics are destroyed.
Worker& Get() {
    static Worker worker;
    return worker;
}

} // namespace

void StartTransfer(RequestPointer request) {
    Get().Add(std::move(request));
}

void WakeTransfers() {
    Get().Wake();
}

void SetPatience(long seconds) {
    patience = seconds;
}
void SetLargestFile(std::size_t bytes) {
    largestFile = bytes;
}

} // namespace rt::Http
