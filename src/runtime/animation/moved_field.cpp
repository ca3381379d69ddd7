/*
 * Resolves a clip's path once to a place on an object, then writes curve values there as often as
 * asked. The constructor finds the object, the component and the chain of fields, and leaves
 * place_ at None when a part is missing. Write needs no text after that: it follows the stored
 * references, reads the curve and blends toward its value. Both references are asked again at each
 * write, so a target that has gone makes the write do nothing.
 */
#include "runtime/animation/moved_field.hpp"

#include "runtime/text/log.hpp"

#include <cmath>

namespace rt {

static std::string_view TakePart(std::string_view& path) {
    const auto dot = path.find('.');
    std::string_view part = path.substr(0, dot);
    path.remove_prefix(dot == path.npos ? path.size() : dot + 1);
    return part;
}

MovedField::MovedField(Object& root, const std::string& path) {
    // Splits at the last colon: "Lid:transform.euler" gives the object path "Lid" and the field
    // "transform.euler". No colon, or nothing before it, means the root itself.
    const auto colon = path.rfind(':');
    const std::string_view whole = path, below = colon == path.npos ? "" : whole.substr(0, colon);
    const std::string_view field = colon == path.npos ? whole : whole.substr(colon + 1);
    object_ = below.empty() ? &root : root.FindPath(below);
    if (object_) {
        if (field == "transform.position")
            place_ = Place::Position;
        else if (field == "transform.euler")
            place_ = Place::Euler;
        else if (field == "transform.scale")
            place_ = Place::Scale;
        else if (field == "active")
            place_ = Place::Active;
        else if (FindField(field))
            place_ = Place::Field;
    }
    if (place_ == Place::None)
        Log::Warning("{}: a clip moves {}, which isn't there or is no number", root.Name(), path);
}

// Walks "Light.intensity" part by part: Light picks the component, intensity a field of its
// record, and a further part must lie in a record which that field holds. A failure may leave
// component_ or way_ partly filled; they aren't used then, as place_ stays None and Write turns
// back.
bool MovedField::FindField(std::string_view path) {
    const std::string_view type = TakePart(path);
    for (Component* c : object_->Components())
        if (type == c->Type().record.name)
            component_ = c;
    if (!component_)
        return false;
    const Record* record = &component_->Type().record;
    while (record && !path.empty()) {
        const Field* field = record->FindField(TakePart(path));
        if (!field)
            return false;
        way_.push_back(field);
        record = field->kind().of == Kind::Of::Record ? field->kind().record() : nullptr;
    }
    // Text left over means that the path went on past a field that is no record; an empty way
    // means that it named only a component.
    if (way_.empty() || !path.empty())
        return false;
    switch (way_.back()->kind().of) {
    case Kind::Of::Bool:
    case Kind::Of::Int:
    case Kind::Of::Float:
    case Kind::Of::Double:
    case Kind::Of::Vector2:
    case Kind::Of::Vector3:
    case Kind::Of::Rotation:
    case Kind::Of::Colour:
        return true;
    default:
        return false;
    }
}

static void WriteField(const Kind& kind, void* field, const KeyCurve::Value& v, float share) {
    // From 10 toward 20 with a share of 0.25 gives 12.5. It starts from what the field holds now,
    // so a second write goes on from the first one's result.
    auto toward = [&](auto* number, float value) {
        using T = std::remove_reference_t<decltype(*number)>;
        *number += static_cast<T>((value - static_cast<float>(*number)) * share);
    };
    switch (kind.of) {
    case Kind::Of::Bool:
        *static_cast<bool*>(field) = v[0] > 0.5f;
        break;
    case Kind::Of::Int:
        *static_cast<int*>(field) = static_cast<int>(std::lround(v[0]));
        break;
    case Kind::Of::Float:
        toward(static_cast<float*>(field), v[0]);
        break;
    case Kind::Of::Double:
        toward(static_cast<double*>(field), v[0]);
        break;
    case Kind::Of::Vector2:
        *static_cast<Vec2*>(field) = glm::mix(*static_cast<Vec2*>(field), Vec2(v[0], v[1]), share);
        break;
    case Kind::Of::Vector3:
        *static_cast<Vec3*>(field) = glm::mix(*static_cast<Vec3*>(field), Vec3(v[0], v[1], v[2]), share);
        break;
    case Kind::Of::Rotation:
        *static_cast<Quat*>(field) =
            glm::slerp(*static_cast<Quat*>(field), FromEuler({v[0], v[1], v[2]}), share);
        break;
    case Kind::Of::Colour: {
        auto& colour = *static_cast<Colour*>(field);
        toward(&colour.r, v[0]);
        toward(&colour.g, v[1]);
        toward(&colour.b, v[2]);
        toward(&colour.a, v[3]);
        break;
    }
    default:
        break;
    }
}

void MovedField::Write(const KeyCurve& curve, float time, float share) {
    Object* object = object_.Get();
    if (!object || place_ == Place::None || share <= 0)
        return;
    if (place_ == Place::Active) {
        object->SetActive(curve.Step(time)[0] > 0.5f);
        return;
    }
    if (place_ == Place::Field) {
        Component* component = component_.Get();
        if (!component)
            return;
        // The pointer begins at the component's own data and goes one record deeper with each
        // field, ending at the value itself.
        void* at = component->Type().self(*component);
        for (const Field* field : way_)
            at = field->at(at);
        const Kind& kind = way_.back()->kind();
        // Bool and Int are read with Step and set outright, whatever the share; the other kinds
        // are read with At and blended.
        const bool whole = kind.of == Kind::Of::Bool || kind.of == Kind::Of::Int;
        WriteField(kind, at, whole ? curve.Step(time) : curve.At(time), share);
        return;
    }
    const auto v = curve.At(time);
    const Vec3 value{v[0], v[1], v[2]};
    Transform& t = object->transform;
    if (place_ == Place::Position)
        t.SetLocalPosition(glm::mix(t.LocalPosition(), value, share));
    else if (place_ == Place::Scale)
        t.SetLocalScale(glm::mix(t.LocalScale(), value, share));
    else
        t.SetLocalRotation(share >= 1 ? FromEuler(value)
                                      : glm::slerp(t.LocalRotation(), FromEuler(value), share));
}

} // namespace rt
