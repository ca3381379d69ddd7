/*
 * Finds fields by stored name and decides which values count as empty, so that writers can leave
 * them out. IsEmpty and IsZero call each other: a record is empty when all its fields are zero,
 * and a nested record is judged the same way. A bare number is never empty to IsEmpty, even at 0.
 */
#include "runtime/text/stored_fields.hpp"

#include "runtime/text/number_parts.hpp"

#include <fmt/core.h>

#include <algorithm>
#include <cstdint>

namespace rt {

namespace {

bool IsZero(const Kind& kind, void* value) {
    switch (kind.of) {
    case Kind::Of::Bool:
        return !*static_cast<bool*>(value);
    case Kind::Of::Int:
        return *static_cast<std::int32_t*>(value) == 0;
    case Kind::Of::Long:
        return *static_cast<std::int64_t*>(value) == 0;
    case Kind::Of::Float:
        return *static_cast<float*>(value) == 0;
    case Kind::Of::Double:
        return *static_cast<double*>(value) == 0;
    case Kind::Of::Enum:
        return kind.getEnum(value) == 0;
    case Kind::Of::Reference:
        return true; // references are not stored
    default:
        break;
    }
    // Every part must be 0, so a Rotation of 0, 0, 0, 1 is not zero and keeps its record from
    // being empty.
    if (auto parts = PartsOf(kind, value))
        return std::all_of(parts->values, parts->values + parts->names.size(),
                           [](float v) { return v == 0; });
    return IsEmpty(kind, value);
}

} // namespace

const Field* FindStoredField(const Record& record, std::string_view name) {
    if (record.rules.empty())
        return record.FindField(name);
    // ForStoredFields can't be stopped early, so the check of found keeps the first match. Skipped
    // fields are never seen here.
    const Field* found = nullptr;
    ForStoredFields(record, [&](const Field& field, const char* stored, const FieldRule&) {
        if (!found && stored == name)
            found = &field;
    });
    return found;
}

bool IsEmpty(const Kind& kind, void* value) {
    switch (kind.of) {
    case Kind::Of::Text:
        return static_cast<std::string*>(value)->empty();
    case Kind::Of::Asset:
        return kind.assetName(value).empty();
    case Kind::Of::List:
        return kind.size(value) == 0;
    case Kind::Of::Record:
        return std::ranges::all_of(kind.record()->fields,
                                   [&](const Field& field) { return IsZero(field.kind(), field.at(value)); });
    default:
        return false;
    }
}

std::string FormatDouble(double value) {
    return fmt::format("{}", value);
}

} // namespace rt
