/*
 * Converts loosely typed arguments and looks up described members by name. CallByName ties both
 * together: it finds the method in the record of the target's type, and the stored caller converts
 * the argument to what the method takes. Conversions do not report failure; what cannot be read
 * becomes false, zero or empty text.
 */
#include "runtime/scene/describe.hpp"

#include "runtime/scene/component.hpp"
#include "runtime/text/format.hpp"

#include <algorithm>
#include <cmath>
#include <limits>

namespace rt {

namespace {

// Joins several lambdas into one visitor. A lambda naming the exact type is preferred to one
// taking auto, which therefore serves as the remainder.
template<class... F> struct Cases : F... { using F::operator()...; };
template<class... F> Cases(F...) -> Cases<F...>;

// Casting a number outside int's range is undefined, so it is clamped first: 3e9 gives 2147483647
// and -2.7 gives -2. The limits are compared as double because float cannot hold 2147483647.
int Whole(double value) {
    constexpr std::numeric_limits<int> range;
    if (std::isnan(value))
        return 0;
    return static_cast<int>(std::clamp<double>(value, range.min(), range.max())); // towards zero
}

} // namespace

bool ToBool(const Argument& argument) {
    // Text other than the two spellings of true counts by its number: "0.5" is true, while "0" and
    // words that are no number are false.
    return std::visit(
        Cases{[](std::monostate) { return false; },
              [](const std::string& text) { return text == "true" || text == "True" || ToFloat(text) != 0; },
              [](auto number) { return number != 0; }},
        argument);
}

int ToInt(const Argument& argument) {
    // Text is tried as an int first, since going through float would turn 16777217 into 16777216.
    return std::visit(
        Cases{[](std::monostate) { return 0; }, [](float number) { return Whole(number); },
              [](const std::string& text) { return ParseInt(text).value_or(Whole(ToFloat(text))); },
              [](auto number) { return static_cast<int>(number); }},
        argument);
}

float ToFloat(const Argument& argument) {
    return std::visit(Cases{[](std::monostate) { return 0.f; },
                            [](const std::string& text) { return ParseFloat(text).value_or(0.f); },
                            [](auto number) { return static_cast<float>(number); }},
                      argument);
}

std::string ToText(const Argument& argument) {
    return std::visit(Cases{[](std::monostate) { return std::string(); },
                            [](bool value) { return std::string(value ? "true" : "false"); },
                            [](int number) { return std::to_string(number); },
                            [](float number) { return FormatFloat(number); },
                            [](const std::string& text) { return text; }},
                      argument);
}

const Field* Record::FindField(std::string_view wanted) const {
    // The pointer leads into the record's own vector and is good only while that record lives and
    // its list is unchanged.
    auto found = std::ranges::find(fields, wanted, &Field::name);
    return found == fields.end() ? nullptr : &*found;
}

const Method* Record::FindMethod(std::string_view wanted) const {
    auto found = std::ranges::find(methods, wanted, &Method::name);
    return found == methods.end() ? nullptr : &*found;
}

const FieldRule* Record::RuleFor(std::string_view field) const {
    auto found = std::ranges::find(rules, field, &FieldRule::field);
    return found == rules.end() ? nullptr : &*found;
}

bool CallByName(Component& target, std::string_view name, const Argument& argument) {
    // The caller casts its void pointer back to the concrete type, so type.self must supply the
    // address, not the Component's own.
    const ComponentType& type = target.Type();
    const Method* method = type.record.FindMethod(name);
    if (method)
        method->call(type.self(target), argument);
    return method != nullptr;
}

} // namespace rt
