/*
 * Turns a call for an address into a transfer whose outcome reaches the callback in a later frame.
 * Start builds the shared state, checks the address and passes the state to StartTransfer or, with
 * an error already set, straight to Finish, so a refusal takes the same road as an answer. Finish
 * settles the file, the answer and the flags before it calls back. Handle and delivery share one
 * state by pointer, so a Request may be dropped before its answer comes.
 */
#include "runtime/services/http.hpp"

#include "runtime/services/answers.hpp"
#include "runtime/services/transfer.hpp"
#include "runtime/text/format.hpp"

#include <curl/curl.h>

#include <cerrno>
#include <cstring>
#include <strings.h>
#include <utility>
#include <vector>

namespace rt::Http {

namespace {

std::vector<std::string>& TrustedPrefixes() {
    static std::vector<std::string> prefixes;
    return prefixes;
}

bool HasScheme(const std::string& url, const char* scheme) {
    return strncasecmp(url.c_str(), scheme, std::strlen(scheme)) == 0;
}

// The length is taken from curl because "%00" decodes to a zero byte, and a string built from the
// pointer alone would end there; IsTrusted has to see that byte. A failed decoding gives "".
std::string Decode(const std::string& url) {
    int length = 0;
    char* text = curl_easy_unescape(nullptr, url.c_str(), static_cast<int>(url.size()), &length);
    std::string decoded(text ? text : "", text ? static_cast<std::size_t>(length) : 0);
    curl_free(text);
    return decoded;
}

// Below one of the prefixes, and not out again by "..", however it is written.
bool IsTrusted(const std::string& url) {
    // Query and fragment are cut off before decoding, so an encoded "%3F" stays part of the path
    // instead of ending it.
    std::string path = Decode(url.substr(0, url.find_first_of("?#")));
    path = Replace(path, "\\", "/") + "/";
    if (path.find("/../") != path.npos || path.find('\0') != path.npos)
        return false;
    for (const std::string& prefix : TrustedPrefixes())
        if (path.starts_with(prefix))
            return true;
    return false;
}

Request Start(Request::State::What what, std::string url, Callback callback, std::string toFile = {},
              std::string body = {}, Limits limits = {}) {
    auto request = std::make_shared<Request::State>();
    request->what = what;
    // Only spaces are escaped, so other special characters must come escaped already. It happens
    // before the checks, which thus judge the same text that is stored.
    request->url = Replace(std::move(url), " ", "%20");
    request->isFile = HasScheme(request->url, "file:");
    request->callback = std::move(callback);
    request->body = std::move(body);
    request->limits = limits;

    const bool web = HasScheme(request->url, "http://") || HasScheme(request->url, "https://");
    // The part file is opened only once the address has passed, so a refused download creates
    // nothing on disk. Both failures leave the result at its default, NetworkError.
    if (!web && !(request->isFile && what != Request::State::What::Post && IsTrusted(request->url)))
        request->answer.error = "an address that is not allowed";
    else if (what == Request::State::What::Download && !request->part.Open(toFile))
        request->answer.error = toFile + ": " + std::strerror(errno);

    if (request->answer.error.empty())
        StartTransfer(request);
    else
        Finish(request);
    return Request(request);
}

} // namespace

void Finish(std::shared_ptr<Request::State> request) {
    DeliverNextFrame([request = std::move(request)] {
        // An abort that comes after the transfer ended but before this frame still wins: there is
        // no callback, and done stays false.
        if (request->aborted) {
            request->part.Discard();
            return;
        }
        Answer& answer = request->answer;
        // The file takes its name before done is set and the callback runs, so whoever hears Ok
        // finds it there. A failed move turns the Ok into an error first.
        if (request->what == Request::State::What::Download && answer.Ok() && !request->part.Keep()) {
            answer.result = Answer::Result::NetworkError;
            answer.error = "the file can't take its name";
        }
        request->part.Discard();
        if (answer.Ok())
            request->progress = 1;
        request->done = true;
        // The callback is moved out before the call, so it can't run twice, and what it captured
        // is released afterwards, even a copy of this very Request.
        if (request->callback)
            std::exchange(request->callback, {})(answer);
    });
}

bool Request::Done() const {
    return state_ && state_->done;
}

float Request::Progress() const {
    return state_ ? state_->progress.load() : 0;
}

// Until Done, this is an empty answer whose result is NetworkError, so a false Ok() means a
// failure only once Done() is true.
const Answer& Request::Result() const {
    static const Answer none;
    return Done() ? state_->answer : none;
}

// The exchange lets only the first call through. The part file just loses its name here; its
// stream stays open until Finish discards it, as the transfer may still be using it.
void Request::Abort() {
    if (!state_ || state_->done || state_->aborted.exchange(true))
        return;
    state_->callback = {};
    state_->part.Unlink();
    WakeTransfers();
}

Request Head(std::string url, Callback done) {
    return Start(Request::State::What::Head, std::move(url), std::move(done));
}
Request Get(std::string url, Callback done, Limits limits) {
    return Start(Request::State::What::Get, std::move(url), std::move(done), {}, {}, limits);
}
Request Post(std::string url, std::string json, Callback done) {
    return Start(Request::State::What::Post, std::move(url), std::move(done), {}, std::move(json));
}
Request Download(std::string url, std::string toFile, Callback done) {
    return Start(Request::State::What::Download, std::move(url), std::move(done), std::move(toFile));
}

std::string Escape(const std::string& value) {
    char* text = curl_easy_escape(nullptr, value.c_str(), static_cast<int>(value.size()));
    std::string escaped = text ? text : "";
    curl_free(text);
    return escaped;
}

void TrustFiles(std::string addressPrefix) {
    std::string prefix = Decode(addressPrefix);
    if (!prefix.ends_with('/'))
        prefix += '/'; // "file:///games" is not to open "file:///games-of-others"
    TrustedPrefixes().push_back(std::move(prefix));
}

} // namespace rt::Http
