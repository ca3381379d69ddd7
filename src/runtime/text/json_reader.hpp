// Puts JSON values into described fields. Include it in .cpp files only: it pulls in the JSON library.
#pragma once

#include "runtime/scene/describe.hpp"
#include "runtime/text/json_tree.hpp"

namespace rt {

class JsonReader {
public:
    virtual ~JsonReader() = default;
    void ReadValue(const Json& json, const Kind& kind, void* value);
    void ReadRecord(const Json& json, const Record& record, void* owner);

protected:
    // The value at `place_` is left as it was.
    virtual void Wrong(const std::string& reason) = 0;
    virtual void UnknownMember(const std::string&, const Json&) {}
    virtual void ReadReference(const Json&, const Kind&, RefBase&) {}
    virtual void CheckAsset(const Kind&, const std::string&) {}
    virtual void CheckRecord(const Record&, void*) {} // once read

    // Lengthens `place_` while it lives.
    class Inside {
    public:
        Inside(JsonReader& reader, std::string_view member);
        Inside(JsonReader& reader, std::size_t index);
        ~Inside() { place_.resize(length_); }
        Inside(const Inside&) = delete;
        Inside& operator=(const Inside&) = delete;

    private:
        std::string& place_;
        std::size_t length_;
    };
    std::string place_;          // "items[2].count"
    bool takesAnyAsText_ = true; // a number or "true" without quotes too

private:
    void ReadList(const Json& json, const Kind& kind, void* value);
    void ReadParts(const Json& json, const Kind& kind, void* value);
    void ReadWhole(const Json& json, const Kind& kind, void* value);
    void ReadEnum(const Json& json, const Kind& kind, void* value);
    int depth_ = 0;
};

} // namespace rt
