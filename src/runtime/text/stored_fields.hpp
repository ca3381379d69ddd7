// The fields of a record as files, databases and messages see them.
#pragma once

#include "runtime/scene/describe.hpp"

#include <string>

namespace rt {

// Calls use(field, name, rule) for every stored field, in order.
template<class Use> void ForStoredFields(const Record& record, Use use) {
    static const FieldRule none{};
    for (const Field& field : record.fields) {
        const FieldRule* found = record.RuleFor(field.name);
        const FieldRule& rule = found ? *found : none;
        if (!rule.skip)
            use(field, rule.storedAs ? rule.storedAs : field.name, rule);
    }
}

const Field* FindStoredField(const Record& record, std::string_view name);

// Whether a text or list holds nothing; a record, whether all its fields are empty or 0.
bool IsEmpty(const Kind& kind, void* value);

std::string FormatDouble(double value); // the shortest text that reads back as the same number

} // namespace rt
