// Requests to the content server. Answers come at the start of a later frame, never inside the call.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace rt::Http {

struct Answer {
    enum class Result { Ok, NetworkError, HttpError } result = Result::NetworkError;
    int status = 0; // 0 for files
    std::string body, error;
    std::optional<std::uint64_t> length; // Content-Length
    bool Ok() const { return result == Result::Ok; }
};

class Request {
public:
    bool Done() const;
    float Progress() const; // 0 to 1; 0 while the length is not known
    const Answer& Result() const;
    void Abort(); // no answer comes; a file begun is removed

    struct State;
    explicit Request(std::shared_ptr<State> state) : state_(std::move(state)) {}
    Request() = default;

private:
    std::shared_ptr<State> state_;
};
using Callback = std::function<void(const Answer&)>;

// http and https; file only for addresses below TrustFiles, never after a redirect.
Request Head(std::string url, Callback done = {});
struct Limits {
    long seconds = 60; // in all: a server may send a byte now and then for ever
    std::size_t bytes = std::size_t(64) << 20;
};
Request Get(std::string url, Callback done = {}, Limits limits = {});
Request Post(std::string url, std::string json, Callback done = {}); // never follows to another address
Request Download(std::string url, std::string toFile,
                 Callback done = {});         // the file is there only when complete
std::string Escape(const std::string& value); // for a query
void TrustFiles(std::string addressPrefix);

} // namespace rt::Http
