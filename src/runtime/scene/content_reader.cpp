/*
 * Turns the JSON of one scene or template into standing objects, leaving their component fields
 * for a later pass. BuildScene and BuildTemplate parse first, then descend: a list yields entries,
 * an entry is made by Make and dressed by Furnish, and Furnish goes back to the list reader for
 * children. What must wait is queued in fills_ and onGround_. The queue points into json_, so
 * json_ must not change until the fills are done. Most faults go to Wrong and reading continues;
 * only a file that cannot be used at all throws.
 */
#include "runtime/scene/content_reader.hpp"

#include "runtime/scene/content.hpp"
#include "runtime/scene/lifecycle.hpp"
#include "runtime/scene/template_shelf.hpp"
#include "runtime/storage/files.hpp"

namespace rt {

namespace {

constexpr int kDeepest = 100;

std::string LeafOf(const std::string& path) {
    // Without a slash find_last_of gives npos, and npos + 1 wraps to 0, so the whole path is kept;
    // "props/lamp" gives "lamp".
    return path.substr(path.find_last_of("/\\") + 1);
}

// A member that is absent and one that is no text both read as empty, so callers need only test
// for empty.
std::string TextAt(const Json& entry, const char* member) {
    auto found = entry.find(member);
    return found != entry.end() && found->is_string() ? found->get<std::string>() : std::string();
}

} // namespace

void ContentReader::Parse() {
    auto text = Content::Read(file_);
    if (!text)
        throw std::runtime_error(file_ + ": no such file");
    try {
        json_ = ParseJson(*text);
    } catch (const Json::parse_error& e) {
        std::string reason = e.what(); // "[...] parse error at line 5, column 3: ..."
        throw std::runtime_error(file_ + ": " + reason.substr(reason.find("] ") + 2));
    }
    if (!json_.is_object())
        throw std::runtime_error(file_ + ": not a record in braces");
}

void ContentReader::BuildScene(Object* above) {
    Parse();
    above_ = above;
    for (const auto& [name, value] : json_.items()) {
        Inside inside(*this, name);
        name == "objects" ? ReadObjects(value, above) : Wrong("no such field");
    }
}

Object& ContentReader::BuildTemplate(std::string name) {
    Parse();
    isTemplate_ = true;
    // With no parent, and above_ still null, Make also records this object in roots_.
    Object& root = Make(TextAt(json_, "template"), name, nullptr);
    Furnish(root, json_, nullptr);
    return root;
}

void ContentReader::ReadObjects(const Json& list, Object* parent) {
    if (!list.is_array())
        return Wrong("not a list in brackets");
    // Lists nest through Furnish, which calls back here. depth_ starts at 0, so 100 lists within
    // each other are read and the 101st is refused, before the count is raised.
    if (depth_ >= kDeepest)
        return Wrong("nested too deeply");
    ++depth_;
    // Shared by the groups of this one list, so that a later group is placed with knowledge of
    // earlier copies; a nested list starts with none.
    std::vector<Taken> taken;
    for (std::size_t i = 0; i < list.size(); ++i) {
        // Until the entry has an object of its own, faults are put down to the parent. Reading the
        // previous entry moved object_, hence the reset each time.
        object_ = parent;
        Inside inside(*this, i);
        if (!list[i].is_object())
            Wrong("not an object in braces");
        else if (list[i].contains("scatter") || list[i].contains("row") || list[i].contains("ring"))
            ReadGroup(list[i], parent, taken);
        else
            ReadObject(list[i], parent);
    }
    --depth_;
}

void ContentReader::ReadObject(const Json& entry, Object* parent) {
    const std::string source = TextAt(entry, "template"), name = TextAt(entry, "name");
    if (source.empty() && name.empty())
        return Wrong("needs a name or a template");
    const std::string place = std::exchange(place_, {}); // from here on the object says where
    // An entry with only "template": "props/lamp" is named "lamp".
    Furnish(Make(source, name.empty() ? LeafOf(source) : name, parent), entry, nullptr);
    place_ = place;
}

void ContentReader::ReadGroup(const Json& entry, Object* parent, std::vector<Taken>& taken) {
    Group group;
    group_ = true;
    ReadRecord(entry, RecordOf<Group>(), &group);
    group_ = false;
    std::string fault;
    // A fault does not end the group: whatever spots came back are still made below.
    const std::vector<Spot> spots = PlaceGroup(group, taken, fault);
    if (!fault.empty())
        Wrong(fault);
    // Numbered copies must have names of their own below one parent, across all its groups. The
    // first clash is reported and ends the check, so a group of fifty does not complain fifty
    // times; the copies are made all the same.
    for (const Spot& spot : spots)
        if (group.numbered && !copyNames_.emplace(parent, spot.name).second) {
            Wrong(spot.name + " is also a copy of another group; give this one a \"name\"");
            break;
        }
    const std::string place = std::exchange(place_, {});
    // Saved rather than assumed false: a group inside a later copy of another group is already
    // silent and must stay so afterwards.
    const bool silent = silent_;
    for (const Spot& spot : spots) {
        // Added only after this group's spots were chosen, so it affects later groups alone. A
        // spacing of 4 is entered as 2.
        taken.push_back({spot.position, group.spacing / 2});
        Furnish(Make(spot.source, spot.name, parent), entry, &spot);
        silent_ = true;
    }
    silent_ = silent;
    place_ = place;
}

// Always gives an object, even when the template cannot be had: a new one then takes its place, so
// the entry's fields and children still have somewhere to go.
Object& ContentReader::Make(const std::string& source, const std::string& name, Object* parent) {
    Scene& scene = parent ? parent->InScene() : Lifecycle::SceneForNew();
    const Object* original =
        source.empty() ? nullptr : World::Current().Use<TemplateShelf>().FindWhole(source);
    object_ = original ? &Lifecycle::CopyTree(*original, parent, scene)
                       : &Lifecycle::NewObject(name, parent, scene);
    // The copy was made without being told the name; a new object got it when it was made.
    if (original)
        object_->SetName(name);
    if (parent == above_)
        roots_.push_back(object_);
    // Reported only now, when object_ is already the new object and the message can refer to it.
    if (!source.empty() && !original)
        Wrong((TemplateExists(source) ? "damaged, or holds itself: template " : "no template ") + source);
    return *object_;
}

// Applies an entry to an object that already stands. Fields may come in any sequence; the group's
// placement and the children wait until all of them are read. `spot` is given only for copies of a
// group.
void ContentReader::Furnish(Object& object, const Json& entry, const Spot* spot) {
    static const Record& groupFields = RecordOf<Group>();
    const Json* children = nullptr;
    bool onGround = false;
    for (const auto& [name, value] : entry.items()) {
        // Names and templates were used up by Make, and the group's own fields by ReadGroup; they
        // must not be reported as unknown here.
        if (name == "name" || name == "template" || (spot && groupFields.FindField(name)))
            continue;
        // Set anew for each field, because "set" may have furnished an object below and left
        // object_ there.
        object_ = &object;
        Inside inside(*this, name);
        if (name == "components")
            ReadComponents(object, value);
        else if (name == "set")
            ReadSettings(object, value);
        else if (name == "vary" && spot && value.is_object())
            ReadChoices(object, value, spot->dice);
        else if (name == "children")
            children = &value;
        else if (name == "onGround")
            ReadValue(value, KindOf<bool>(), &onGround);
        else if (!ReadPlace(object, name, value))
            Wrong("no such field");
    }
    Transform& transform = object.transform;
    // Must follow the loop, or a "turn" or "scale" in the entry would overwrite it. The spot's
    // position replaces the object's, while yaw and scale are combined with what is there: a spot
    // scale of 2 on a scale of 1.5 gives 3.
    if (spot)
        transform.SetLocal(spot->position, FromYaw(spot->yaw) * transform.LocalRotation(),
                           spot->scale * transform.LocalScale());
    if (onGround)
        onGround_.push_back(&object);
    if (children) {
        object_ = &object;
        Inside inside(*this, "children");
        ReadObjects(*children, &object);
    }
}

bool ContentReader::ReadPlace(Object& object, const std::string& name, const Json& value) {
    Transform& transform = object.transform;
    if (name == "at") {
        Vec3 position = transform.LocalPosition();
        ReadValue(value, KindOf<Vec3>(), &position);
        transform.SetLocalPosition(position);
    } else if (name == "yaw") {
        // Unlike the other fields this does not start from the present value: yaw replaces the
        // whole rotation, including any tilt the template had.
        float yaw = 0;
        ReadValue(value, KindOf<float>(), &yaw);
        transform.SetLocalRotation(FromYaw(yaw));
    } else if (name == "turn") {
        Quat turn = transform.LocalRotation();
        ReadValue(value, KindOf<Quat>(), &turn);
        transform.SetLocalRotation(turn);
    } else if (name == "scale") {
        Vec3 scale = transform.LocalScale();
        if (value.is_number())
            scale = Vec3(value.get<float>());
        else
            ReadValue(value, KindOf<Vec3>(), &scale);
        transform.SetLocalScale(scale);
    } else if (name == "tag") {
        std::string tag = object.Tag();
        ReadValue(value, KindOf<std::string>(), &tag);
        object.SetTag(tag);
    } else if (name == "layer") {
        int layer = object.layer;
        ReadValue(value, KindOf<int>(), &layer);
        // 31 is the last layer accepted; with 32 the object keeps the layer it had.
        layer >= 0 && layer < 32 ? void(object.layer = layer) : Wrong("not from 0 to 31");
    } else if (name == "active") {
        bool active = object.ActiveSelf();
        ReadValue(value, KindOf<bool>(), &active);
        object.SetActive(active);
    } else {
        // Means only that the name is unknown. A bad value is reported above and still counts as
        // handled.
        return false;
    }
    return true;
}

// Those of a template are changed, others are added.
void ContentReader::ReadComponents(Object& object, const Json& components) {
    if (!components.is_object())
        return Wrong("not components in braces");
    for (const auto& [name, value] : components.items()) {
        Inside inside(*this, name);
        const ComponentType* type = ComponentType::Find(name);
        if (!type) {
            Wrong("no such component");
            continue;
        }
        // Values are matched by position with the components of exactly this type. If the template
        // has one and the list holds three, the first value changes it and two components are
        // added; an empty list does nothing. They are gathered before any is added.
        std::vector<Component*> present;
        for (Component* c : object.Components())
            if (&c->Type() == type)
                present.push_back(c);
        const std::size_t count = value.is_array() ? value.size() : 1;
        for (std::size_t i = 0; i < count; ++i) {
            Component& component = i < present.size() ? *present[i] : object.Add(*type);
            // silent_ is stored with the fill, since by the time it is read the member has moved
            // on.
            fills_.push_back({&object, &component, {}, value.is_array() ? &value[i] : &value, silent_});
        }
    }
}

// {"Body/Hat:MeshRenderer.mesh": "cap"} sets a field below the object, {"Body/Hat": {"active": false}}
// changes an object.
void ContentReader::ReadSettings(Object& object, const Json& settings) {
    if (!settings.is_object())
        return Wrong("not settings in braces");
    for (const auto& [target, value] : settings.items()) {
        if (target.find(':') != target.npos) {
            // A target with a colon names a component's field, so it waits with the other fills.
            fills_.push_back({&object, nullptr, target, &value, silent_});
            continue;
        }
        // Finds only what stands by now, such as objects from the template; this entry's own
        // "children" are made after its other fields.
        Object* below = object.FindPath(target);
        object_ = &object;
        Inside inside(*this, target);
        if (below && value.is_object())
            Furnish(*below, value, nullptr);
        else
            Wrong(below ? "not an object in braces" : "no such object");
    }
}

// {"Body:MeshRenderer.tint": ["#AA8866", "#998877"]}: each copy gets one of the values.
void ContentReader::ReadChoices(Object& object, const Json& choices, Dice dice) {
    // Only the chosen value is queued, so the rest of the list is never read for this copy. An
    // empty list is refused first, as there would be nothing to draw.
    for (const auto& [target, values] : choices.items()) {
        Inside inside(*this, target);
        if (!values.is_array() || values.empty())
            Wrong("not values to choose from in brackets");
        else
            fills_.push_back({&object, nullptr, target, &values[dice.Below(values.size())], silent_});
    }
}

} // namespace rt
