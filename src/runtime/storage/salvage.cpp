#include "runtime/storage/salvage.hpp"

#include "runtime/storage/files.hpp"

#include <bit>
#include <cmath>
#include <cstdint>
#include <limits>
#include <map>
#include <optional>
#include <stdexcept>
#include <string_view>

// See "Database File Format" in the documentation of SQLite. The records lie in an index tree; its pages are
// read one by one, since the way from one to the next may be what is lost. Emptied pages hold no old records:
// the store has them overwritten.
namespace rt {

namespace {

constexpr std::size_t kPage = 4096; // as the store makes them
constexpr std::size_t kMostLocal = (kPage - 12) * 64 / 255 - 23, kLeastLocal = (kPage - 12) * 32 / 255 - 23;
constexpr unsigned char kLeaf = 10, kInner = 2;

// Throws at the end of its bytes.
class Bytes {
public:
    explicit Bytes(std::string_view bytes) : bytes_(bytes) {}
    std::string_view Take(std::size_t count) {
        if (count > bytes_.size())
            throw std::out_of_range("cut off");
        const std::string_view taken = bytes_.substr(0, count);
        bytes_.remove_prefix(count);
        return taken;
    }
    std::uint64_t Number(std::size_t size) { // the highest byte first
        std::uint64_t value = 0;
        for (const char byte : Take(size))
            value = value << 8 | static_cast<unsigned char>(byte);
        return value;
    }
    std::uint64_t Packed() { // seven bits a byte
        std::uint64_t value = 0;
        for (int i = 0; i < 8; ++i) {
            const std::uint64_t byte = Number(1);
            value = value << 7 | (byte & 127);
            if (byte < 128)
                return value;
        }
        return value << 8 | Number(1);
    }
    std::size_t Left() const { return bytes_.size(); }

private:
    std::string_view bytes_;
};

using Pages = std::map<std::uint64_t, std::string_view>;

// A game that was killed leaves its last transactions in the log.
void AddLog(std::string_view log, Pages& pages) {
    if (log.size() < 32)
        return;
    const std::string_view salt = log.substr(16, 8);
    Pages transaction;
    for (Bytes left(log.substr(32)); left.Left() >= 24 + kPage;) {
        const std::uint64_t page = left.Number(4);
        const bool last = left.Number(4) != 0;
        if (left.Take(8) != salt)
            return; // of an earlier use of the file
        left.Take(8);
        transaction.insert_or_assign(page, left.Take(kPage));
        if (!last)
            continue;
        for (const auto& [number, bytes] : transaction)
            pages.insert_or_assign(number, bytes);
        transaction.clear();
    }
}

// Over whole pairs of words, each page going on from the one before.
struct LogSum {
    std::uint32_t first = 0, second = 0;

    void Add(std::string_view bytes) {
        for (Bytes left(bytes); left.Left() >= 8;) {
            first += Word(left) + second;
            second += Word(left) + first;
        }
    }
    bool Is(Bytes stored) const { return stored.Number(4) == first && stored.Number(4) == second; }

private:
    static std::uint32_t Word(Bytes& from) { // the lowest byte first, unlike all else in the file
        return __builtin_bswap32(static_cast<std::uint32_t>(from.Number(4)));
    }
};

std::string Payload(Bytes cell, const Pages& pages) {
    const std::uint64_t size = cell.Packed();
    if (size > pages.size() * kPage)
        throw std::out_of_range("longer than the file");
    std::size_t local = size;
    if (size > kMostLocal) {
        local = kLeastLocal + (size - kLeastLocal) % (kPage - 4);
        if (local > kMostLocal)
            local = kLeastLocal;
    }
    std::string payload(cell.Take(local));
    for (std::uint64_t next = payload.size() < size ? cell.Number(4) : 0; payload.size() < size;) {
        Bytes page(pages.at(next));
        next = page.Number(4);
        payload += page.Take(std::min(kPage - 4, size - payload.size()));
    }
    return payload;
}

StoredValue Value(std::uint64_t type, Bytes& from) {
    constexpr std::size_t sizes[] = {0, 1, 2, 3, 4, 6, 8};
    if (type == 0)
        return std::numeric_limits<float>::quiet_NaN();
    if (type < 7) {
        const std::size_t unused = 64 - sizes[type] * 8;
        return static_cast<int>(static_cast<std::int64_t>(from.Number(sizes[type]) << unused) >> unused);
    }
    if (type == 7)
        return static_cast<float>(std::bit_cast<double>(from.Number(8)));
    if (type < 12)
        return static_cast<int>(type - 8);
    return std::string(from.Take((type - 12) / 2));
}

std::optional<std::pair<std::string, StoredValue>> RecordAt(Bytes cell, const Pages& pages) {
    try {
        const std::string payload = Payload(cell, pages);
        Bytes header(payload), values(payload);
        values.Take(header.Packed());
        const std::uint64_t keyType = header.Packed(), valueType = header.Packed();
        if (keyType < 13 || keyType % 2 == 0)
            return {};
        std::string key = std::get<std::string>(Value(keyType, values));
        return std::pair{std::move(key), Value(valueType, values)};
    } catch (const std::out_of_range&) {
        return {};
    }
}

} // namespace

std::vector<std::pair<std::string, StoredValue>> Salvage(const std::string& path) {
    const std::string file = Files::Read(path).value_or(""), log = Files::Read(path + "-wal").value_or("");
    Pages pages;
    for (std::size_t at = 0; at + kPage <= file.size(); at += kPage)
        pages.emplace(at / kPage + 1, std::string_view(file).substr(at, kPage));
    AddLog(log, pages);

    std::vector<std::pair<std::string, StoredValue>> records;
    for (const auto& [number, page] : pages) {
        const auto kind = static_cast<unsigned char>(page[0]);
        if (kind != kLeaf && kind != kInner)
            continue;
        const std::size_t headerSize = kind == kInner ? 12 : 8;
        Bytes places(page.substr(headerSize));
        for (std::uint64_t count = Bytes(page.substr(3)).Number(2); count > 0 && places.Left() > 1; --count) {
            const std::size_t cell = places.Number(2) + (kind == kInner ? 4 : 0);
            if (cell >= headerSize && cell < kPage)
                if (auto record = RecordAt(Bytes(page.substr(cell)), pages))
                    records.push_back(std::move(*record));
        }
    }
    return records;
}

bool LogIsCutShort(std::string_view log) {
    constexpr std::size_t header = 32, frame = 24 + kPage;
    if (log.size() < header + frame)
        return false;
    const std::string_view salt = log.substr(16, 8);
    LogSum sum;
    sum.Add(log.substr(0, 24));
    if (!sum.Is(Bytes(log.substr(24))))
        return true; // then nothing of it counts
    bool damaged = false;
    for (std::size_t at = header; at + frame <= log.size(); at += frame) {
        if (log.substr(at + 8, 8) != salt) {
            damaged = true; // or of an earlier use of the file: then nothing follows
            continue;
        }
        const bool ends = Bytes(log.substr(at + 4)).Number(4) != 0;
        if (damaged && ends)
            return true;
        sum.Add(log.substr(at, 8));
        sum.Add(log.substr(at + 24, kPage));
        damaged = damaged || !sum.Is(Bytes(log.substr(at + 16))); // the last may be half written: a kill
    }
    return false;
}

} // namespace rt
