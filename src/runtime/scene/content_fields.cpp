// The second half of reading a scene or template: fields and references.
#include "runtime/scene/binding.hpp"
#include "runtime/scene/content_reader.hpp"

#include "runtime/scene/content.hpp"
#include "runtime/scene/content_check.hpp"
#include "runtime/scene/template_shelf.hpp"
#include "runtime/text/stored_fields.hpp"

#include <fmt/format.h>

namespace rt {

namespace {

constexpr std::string_view kTemplatePrefix = "template:";

// "" when each number "Min" is at most the "Max" beside it.
std::string LeastAboveMost(const Record& record, void* value) {
    // Gives nothing for fields that are not numbers, so that the comparison below skips them.
    const auto number = [value](const Field& field) -> std::optional<double> {
        const Kind& kind = field.kind();
        if (kind.of == Kind::Of::Float)
            return *static_cast<float*>(field.at(value));
        if (kind.of != Kind::Of::Int)
            return {};
        return kind.isSigned ? double(*static_cast<std::int32_t*>(field.at(value)))
                             : double(*static_cast<std::uint32_t*>(field.at(value)));
    };
    for (const Field& least : record.fields)
        for (const auto& [min, max] : {std::pair{"Min", "Max"}, std::pair{"min", "max"}}) {
            std::string name = least.name;
            const std::size_t at = name.find(min);
            // "woodMin" looks for "woodMax". A name that only happens to hold the letters, as
            // "minutes", becomes "maxutes", finds no field and passes. Equal numbers pass too.
            const Field* most = at == name.npos ? nullptr : record.FindField(name.replace(at, 3, max));
            if (most && number(least) && number(*most) && *number(least) > *number(*most))
                return fmt::format("{} is above {}", least.name, most->name);
        }
    return "";
}

Component* FindComponent(const Object& object, std::string_view type) {
    // The name must be that of the exact type, not of a base; of several alike, the first counts.
    for (Component* c : object.Components())
        if (c->Type().record.name == type)
            return c;
    return nullptr;
}

} // namespace

// Runs once all objects are made, so a reference may point at one that stands later in the file.
// The members set for each fill tell the nested readers where they are, and Wrong what to name and
// whether to keep quiet.
void ContentReader::FillFields() {
    for (const Fill& fill : fills_) {
        object_ = fill.object;
        component_ = fill.component;
        silent_ = fill.silent;
        place_.clear();
        if (component_)
            ReadRecord(*fill.value, component_->Type().record, component_->Type().self(*component_));
        else
            FillTarget(fill.target, *fill.value);
    }
    // Faults found later must not carry the last component's name or be swallowed by its silence.
    component_ = nullptr;
    silent_ = false;
    if (!groundHeight)
        return;
    for (Object* object : onGround_) {
        // Comes after the fields. An object at height 2 over ground at 5 ends at 7; running this
        // twice would lift it twice.
        const Vec3 position = object->transform.Position();
        object->transform.SetPosition(position + groundHeight(position.x, position.z) * kUp);
    }
}

// "Body/Hat:MeshRenderer.mesh", from the object the setting stands at.
void ContentReader::FillTarget(std::string_view target, const Json& value) {
    const std::size_t colon = target.find(':');
    // Searched from the colon on, so dots in object names do no harm. In the example the colon is
    // at 8 and the point at 21, which leaves 12 letters for the type. Without a point the count is
    // huge, and substr stops at the end.
    const std::size_t point = target.find('.', colon);
    Object* owner = object_->FindPath(target.substr(0, colon));
    component_ = owner ? FindComponent(*owner, target.substr(colon + 1, point - colon - 1)) : nullptr;
    if (!component_) {
        Inside inside(*this, target);
        return Wrong(owner ? "no such component" : "no such object");
    }
    object_ = owner;
    const Record* record = &component_->Type().record;
    void* place = component_->Type().self(*component_);
    if (point == target.npos)
        return ReadRecord(value, *record, place);
    std::string_view rest = target.substr(point + 1);
    // Walks one name at a time, moving `place` into the nested record. Only the last name is read
    // as a value. A name below something that is no record finds no field in the next round.
    for (;;) {
        const std::size_t next = rest.find('.');
        const Field* field = record ? FindStoredField(*record, rest.substr(0, next)) : nullptr;
        if (!field) {
            Inside inside(*this, target.substr(point + 1));
            // Whether a component is enabled is no described field, so it ends up here and goes
            // through SetEnabled, which runs the callbacks.
            return rest == "enabled" && value.is_boolean() ? component_->SetEnabled(value.get<bool>())
                                                           : Wrong("no such field");
        }
        const Kind& kind = field->kind();
        place = field->at(place);
        if (next == rest.npos) {
            Inside inside(*this, target.substr(point + 1));
            return ReadValue(value, kind, place);
        }
        record = kind.of == Kind::Of::Record ? kind.record() : nullptr;
        rest.remove_prefix(next + 1);
    }
}

// Paths start at the scene's roots or the template's root; "." is the object that holds the field.
Object* ContentReader::FindObject(std::string_view path) const {
    if (path == "." || path.starts_with("./"))
        return object_->FindPath(path.substr(std::min<std::size_t>(path.size(), 2)));
    // Paths in a template leave out the root's name; paths in a scene begin with it.
    if (isTemplate_)
        return roots_.front()->FindPath(path);
    const std::size_t slash = path.find('/');
    for (Object* root : roots_)
        if (root->Name() == path.substr(0, slash))
            if (Object* found = slash == path.npos ? root : root->FindPath(path.substr(slash + 1)))
                return found;
    return nullptr;
}

Entity* ContentReader::Find(std::string_view path, const Kind& kind) const {
    const bool inTemplate = path.starts_with(kTemplatePrefix);
    // The prefix has a colon of its own and must go first, or that would be taken for the one
    // before the component. "template:Fire:Light" leaves "Fire" and "Light".
    if (inTemplate)
        path.remove_prefix(kTemplatePrefix.size());
    const std::size_t colon = path.find(':');
    Object* owner = inTemplate ? World::Current().Use<TemplateShelf>().Find(path.substr(0, colon))
                               : FindObject(path.substr(0, colon));
    if (!owner)
        return nullptr;
    // Without a component in the path, the kind picks what fits from the object. One that is named
    // must still be of the accepted kind.
    Entity* found = colon == path.npos ? kind.pick(*owner) : FindComponent(*owner, path.substr(colon + 1));
    return found && kind.accepts(*found) ? found : nullptr;
}

void ContentReader::ReadReference(const Json& json, const Kind& kind, RefBase& reference) {
    // An explicit null clears the reference, while a path that leads nowhere is reported and
    // leaves it as it was.
    if (json.is_null())
        return reference.Point(nullptr);
    if (!json.is_string())
        return Wrong("not a path");
    const auto& path = json.get_ref<const std::string&>();
    Entity* found = Find(path, kind);
    found ? reference.Point(found) : Wrong("nothing fitting at " + path);
}

void ContentReader::UnknownMember(const std::string& name, const Json& value) {
    if (group_)
        return; // Furnish looks at it for each copy
    // `place_` equals the name only at the top of the component, so an "enabled" inside a nested
    // record does not switch it.
    if (name == "enabled" && place_ == name && component_ && value.is_boolean())
        component_->SetEnabled(value.get<bool>());
    else
        Wrong("no such field");
}

void ContentReader::CheckAsset(const Kind& kind, const std::string& name) {
    // An empty name asks for no asset and passes. Ordinary loading skips this look at the files.
    if (thorough_ && !name.empty() && !kind.assetExists(name))
        Wrong("no content named " + name);
}

void ContentReader::ReadFile(const Record& record, void* value) {
    Parse();
    ReadRecord(json_, record, value);
}

void ContentReader::CheckRecord(const Record& record, void* value) {
    if (thorough_) {
        std::vector<std::string> faults{LeastAboveMost(record, value)};
        // Rules are found by the record's address, so they belong to exactly this type.
        const auto [first, last] = RecordRules::All().equal_range(&record);
        for (auto rule = first; rule != last; ++rule)
            faults.push_back(rule->second(value));
        std::erase(faults, "");
        for (const std::string& fault : faults)
            Wrong(fault);
    }
    if (&record != &RecordOf<Binding>())
        return;
    // Checked in ordinary loading too. A binding without a target passes here, and Invoke logs it
    // when it is called.
    const auto& binding = *static_cast<Binding*>(value);
    if (binding.target && !binding.target->Type().record.FindMethod(binding.method))
        Wrong(fmt::format("{} has no method {}", binding.target->Type().record.name, binding.method));
}

// Puts the place together from its parts: "Fire/Flame", then ":Light", then ".radios". Parts that
// are not known are left out.
void ContentReader::Wrong(const std::string& reason) {
    if (silent_)
        return;
    std::string where = object_ && object_ != above_ ? Where(*object_) : "";
    if (component_)
        where += std::string(":") + component_->Type().record.name;
    if (!place_.empty())
        where += (where.empty() || place_.starts_with(':') ? "" : ".") + place_;
    faults_.push_back(file_ + ": " + where + (where.empty() ? "" : ": ") + reason);
}

std::string ContentReader::Where(const Object& object) const {
    // Climbs to the top but leaves out `above_`, which is no part of the file's own paths.
    const Object* parent = object.Parent();
    return parent && parent != above_ ? Where(*parent) + "/" + object.Name() : object.Name();
}

} // namespace rt
