// One description a type. DESCRIBE lists a type's fields and callable methods once; scene files, templates,
// saved records, database tables and error messages all read that list.
//
//   struct Lamp : Component {
//       float radius = 5;
//       Ref<Light> light;
//       void SwitchOn();
//       DESCRIBE(Lamp, (Component), radius, light, SwitchOn)
//   };
//   REGISTER_COMPONENT(Lamp) // in lamp.cpp: now scene files may name it
//
// Plain records use the same macro with an empty base list: DESCRIBE(Stack, (), item, count).
#pragma once

#include "runtime/scene/kind.hpp"

#include <boost/describe.hpp>

#include <string_view>
#include <variant>

// The packaged list macro ends at 52 entries; this one takes 340, four in a pass. Each pass reads the whole
// description anew, in every file that includes it.
#define RT_PARENS ()
#define RT_X(...) RT_X3(RT_X3(RT_X3(RT_X3(__VA_ARGS__))))
#define RT_X3(...) RT_X2(RT_X2(RT_X2(RT_X2(__VA_ARGS__))))
#define RT_X2(...) RT_X1(RT_X1(RT_X1(RT_X1(__VA_ARGS__))))
#define RT_X1(...) __VA_ARGS__
#define RT_EACH(F, x, ...) __VA_OPT__(RT_X(RT_STEP(F, x, __VA_ARGS__)))
#define RT_STEP(F, x, a, ...) F(x, a) __VA_OPT__(RT_STEP2(F, x, __VA_ARGS__))
#define RT_STEP2(F, x, a, ...) F(x, a) __VA_OPT__(RT_STEP3(F, x, __VA_ARGS__))
#define RT_STEP3(F, x, a, ...) F(x, a) __VA_OPT__(RT_STEP4(F, x, __VA_ARGS__))
#define RT_STEP4(F, x, a, ...) F(x, a) __VA_OPT__(RT_AGAIN RT_PARENS(F, x, __VA_ARGS__))
#define RT_AGAIN() RT_STEP
#undef BOOST_DESCRIBE_PP_FOR_EACH
#define BOOST_DESCRIBE_PP_FOR_EACH RT_EACH

#define DESCRIBE(Type, Bases, ...) BOOST_DESCRIBE_CLASS(Type, Bases, (), (), (__VA_ARGS__))

namespace rt {

class Component;
class Routine;
void StartReturnedRoutine(Component& owner, Routine routine);

// What a clip, button, message or delayed call may hand to a method; converted to what the method takes.
using Argument = std::variant<std::monostate, bool, int, float, std::string>;
bool ToBool(const Argument&);
int ToInt(const Argument&);
float ToFloat(const Argument&);
std::string ToText(const Argument&);

struct Field {
    const char* name;
    const Kind& (*kind)(); // asked for late: a record may hold a list of itself
    void* (*at)(void* owner);
};
struct Method {
    const char* name;
    void (*call)(void* owner, const Argument&);
};

// How a stored form departs from a field's own name; set beside the record in its .cpp:
//   static std::span<const FieldRule> FieldRules();
struct FieldRule {
    const char* field;
    const char* storedAs = nullptr; // other name in files
    bool omitEmpty = false;         // an empty text, list or record is left out
    bool attribute = false;         // XML: an attribute of the record's element
    bool elementText = false;       // XML: the text inside the record's element
    bool primaryKey = false;        // SQL
    bool skip = false;              // never stored
    const char* itemName = nullptr; // XML: element name of a list's entries
};

struct Record {
    const char* name = "";
    std::vector<Field> fields; // a base's fields first
    std::vector<Method> methods;
    std::span<const FieldRule> rules;

    const Field* FindField(std::string_view name) const;
    const Method* FindMethod(std::string_view name) const;
    const FieldRule* RuleFor(std::string_view field) const;
};

namespace detail {

template<class A> auto ConvertArgument(const Argument& a) {
    using T = std::remove_cvref_t<A>;
    if constexpr (std::is_same_v<T, bool>)
        return ToBool(a);
    else if constexpr (std::is_integral_v<T>)
        return static_cast<T>(ToInt(a));
    else if constexpr (std::is_floating_point_v<T>)
        return ToFloat(a);
    else if constexpr (std::is_enum_v<T>)
        return EnumFrom<T>(ToText(a)).value_or(static_cast<T>(ToInt(a)));
    else
        return ToText(a); // also for a string_view, which lasts as long as the call
}

template<class R, class C, class... A> auto ParametersOf(R (C::*)(A...)) -> std::tuple<A...>;
template<class R, class C, class... A> auto ParametersOf(R (C::*)(A...) const) -> std::tuple<A...>;

template<class T, auto M> void CallMethod(void* owner, const Argument& argument) {
    T& self = *static_cast<T*>(owner);
    using Parameters = decltype(ParametersOf(M));
    static_assert(std::tuple_size_v<Parameters> <= 1, "described methods take one argument at most");
    auto call = [&]() -> decltype(auto) {
        if constexpr (std::tuple_size_v<Parameters> == 0)
            return (self.*M)();
        else
            return (self.*M)(ConvertArgument<std::tuple_element_t<0, Parameters>>(argument));
    };
    if constexpr (std::is_same_v<decltype(call()), Routine>)
        StartReturnedRoutine(self, call());
    else
        call();
}

template<class T> Record MakeRecord(const char* name) {
    using namespace boost::describe;
    Record record;
    record.name = name;
    boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited>>([&](auto d) {
        using D = decltype(d);
        using Member = std::remove_reference_t<decltype(std::declval<T&>().*D::pointer)>;
        record.fields.push_back(
            {D::name, &KindOf<Member>, [](void* o) -> void* { return &(static_cast<T*>(o)->*D::pointer); }});
    });
    boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited | mod_function>>([&](auto d) {
        using D = decltype(d);
        record.methods.push_back({D::name, &CallMethod<T, D::pointer>});
    });
    if constexpr (requires { T::FieldRules(); })
        record.rules = T::FieldRules();
    return record;
}

} // namespace detail

template<class T> const Record& RecordOf() {
    static const std::string name(detail::TypeName<T>());
    static const Record record = detail::MakeRecord<T>(name.c_str());
    return record;
}

// Calls a described method by name; false when the type has none of that name.
bool CallByName(Component& target, std::string_view method, const Argument& argument = {});

} // namespace rt
