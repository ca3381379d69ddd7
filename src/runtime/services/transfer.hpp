// The thread that moves the bytes of all requests.
#pragma once

#include "runtime/services/http.hpp"

#include <atomic>
#include <cstdio>
#include <mutex>

namespace rt::Http {

// A file that has its name only once it is complete.
class PartFile {
public:
    ~PartFile() { Discard(); }
    // Fails, with the reason in errno, also while another download to the same file runs.
    bool Open(std::string target);
    bool Write(const char* bytes, std::size_t size) { return std::fwrite(bytes, 1, size, file_) == size; }
    bool Complete(); // all bytes are on the disk
    bool Keep();     // takes its name
    void Discard();
    void Unlink(); // from any thread: the file is gone at once, its writer may go on for a moment

private:
    std::mutex mutex_; // guards part_
    std::string target_, part_;
    std::FILE* file_ = nullptr;
};

struct Request::State {
    enum class What { Head, Get, Post, Download } what{};
    std::string url, body; // the latter is posted
    bool isFile = false;   // a file:// address, already checked
    Callback callback;
    Limits limits;

    std::atomic<bool> aborted = false;
    std::atomic<float> progress = 0;
    bool done = false; // the game's thread alone reads and sets it
    Answer answer;     // the worker's until it hands over the request
    PartFile part;
    std::size_t received = 0; // of it
};

// The answer is delivered at the start of a later frame.
void Finish(std::shared_ptr<Request::State> request);

void StartTransfer(std::shared_ptr<Request::State> request);
void WakeTransfers(); // an abort is to be seen
void SetPatience(long seconds);
void SetLargestFile(std::size_t bytes); // a download ends there: not every server tells a length

} // namespace rt::Http
