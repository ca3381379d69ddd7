/*
 * Collects a download in a file named after the target plus ".part", which takes the target's name
 * only through Keep. Open locks and empties it, Complete forces its bytes to disk, and Discard
 * removes what wasn't kept and closes the stream. An empty part_ means there is nothing to remove.
 */
#include "runtime/services/transfer.hpp"

#include "runtime/storage/files.hpp"

#include <fcntl.h>
#include <filesystem>
#include <sys/file.h>
#include <unistd.h>

namespace rt::Http {

bool PartFile::Open(std::string target) {
    target_ = std::move(target);
    std::error_code ignored; // the opening tells
    if (const auto parent = std::filesystem::path(target_).parent_path(); !parent.empty())
        std::filesystem::create_directories(parent, ignored);
    const std::string part = target_ + ".part";
    // O_TRUNC is left out on purpose: the file is emptied only once the lock is held, or it would
    // wipe what another process is writing.
    const int fd = open(part.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    if (fd < 0)
        return false;
    // The lock goes with the process, so what a killed game left behind is free to be written anew.
    if (flock(fd, LOCK_EX | LOCK_NB) != 0 || ftruncate(fd, 0) != 0) {
        close(fd);
        return false;
    }
    part_ = part;
    file_ = fdopen(fd, "wb");
    return file_ != nullptr;
}

bool PartFile::Complete() {
    return std::fflush(file_) == 0 && fsync(fileno(file_)) == 0;
}

bool PartFile::Keep() {
    {
        // The inner block frees the mutex before Discard, whose Unlink locks it again.
        std::lock_guard lock(mutex_);
        if (!Files::Move(part_, target_))
            return false;
        part_.clear();
    }
    Discard();
    return true;
}

void PartFile::Unlink() {
    std::lock_guard lock(mutex_);
    if (!part_.empty())
        unlink(part_.c_str());
    part_.clear();
}

void PartFile::Discard() {
    Unlink();
    if (file_)
        std::fclose(file_);
    file_ = nullptr;
}

} // namespace rt::Http
