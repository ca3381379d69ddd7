// content/controllers/NAME.json:
//   parameters  "Speed": 0.0, "Weapon": 0, "Moving": false, "Attack": "trigger": kind and first value
//   states      the first is where it begins. Each has
//     clip        name of a clip, or
//     mix         {"idle": 0, "walk": 1.5, "run": 4}: clips mixed by the parameter named in "by"
//     speed       of playing; a number, or the name of a parameter
//     tag
//     locked      true: transitions of "any" don't lead out of it
//     to          transitions: {"state": "Run", "when": "Moving, Weapon = 2, Speed > 0.1, !Sneaking",
//                 "exit": 1, "blend": 0.2}: exit 1 is the end of the clip, blend is in seconds
//   any         transitions out of every state; they come first
//   layers      further layers above the first, each with states, any, and "bones": ["Spine"]: these with all
//   that
//               hang on them. A state without a clip leaves the bones to the layers below.
// Or, for one that only moves in its own way: {"like": "zombie", "clips": {"Walk": "butcher_walk"}}, by
// state.
#include "runtime/animation/animation.hpp"
#include "runtime/animation/asset_json.hpp"
#include "runtime/animation/controller.hpp"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace rt {

using Condition = Controller::Condition;
using Transition = Controller::Transition;
using State = Controller::State;
using Layer = Controller::Layer;

// The index returned is what conditions, `mixBy` and `speedBy` keep, and what a Machine uses for
// its own list of values, so the order of `parameters` must not change once states are read. With
// duplicate names the first wins; -1 means there is none.
int Controller::FindParameter(std::string_view parameter) const {
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].name == parameter)
            return static_cast<int>(i);
    return -1;
}

// For names that must exist. A misspelt one stops the loading here instead of being stored as -1,
// which `mixBy` and `speedBy` take to mean "not set".
static int ParameterOf(const Controller& controller, std::string_view name) {
    const int found = controller.FindParameter(name);
    if (found < 0)
        throw std::runtime_error("no parameter is named \"" + std::string(name) + "\"");
    return found;
}

// Takes off spaces only, so a tab stays part of the name. The result is a view into the caller's
// text and lives no longer than that.
static std::string_view Trim(std::string_view text) {
    while (!text.empty() && text.front() == ' ')
        text.remove_prefix(1);
    while (!text.empty() && text.back() == ' ')
        text.remove_suffix(1);
    return text;
}

// "Moving", "!Moving", "Weapon = 2", "Weapon != 2", "Speed > 0.1", "Speed < 0.1"
static Condition ReadCondition(std::string_view text, const Controller& controller) {
    text = Trim(text);
    // The first sign after the opening character splits the text. In "Weapon != 2" that is the
    // '=', and the name part still ends with the '!' that is taken off below. "Speed >= 2" splits
    // at '>' and is refused, since "= 2" is no number.
    const auto sign = text.find_first_of("=<>", 1);
    if (sign == text.npos) {
        // Without a sign the value is compared with 0: "Moving" becomes Differs 0 and "!Moving"
        // becomes Equal 0. `no` also counts the characters to skip, 1 or 0.
        const bool no = text.starts_with('!');
        return {ParameterOf(controller, Trim(text.substr(no))),
                no ? Condition::Test::Equal : Condition::Test::Differs, 0};
    }
    Condition condition;
    std::string_view name = text.substr(0, sign);
    condition.test = text[sign] == '<'   ? Condition::Test::Less
                     : text[sign] == '>' ? Condition::Test::More
                                         : Condition::Test::Equal;
    if (name.ends_with('!')) {
        name.remove_suffix(1);
        condition.test = Condition::Test::Differs;
    }
    const std::string value(Trim(text.substr(sign + 1)));
    // `used` has to cover the whole text, so "2x" is refused although stof gets a 2 out of it.
    // When stof throws, for no number or one out of range, the same error follows.
    std::size_t used = 0;
    try {
        condition.value = std::stof(value, &used);
    } catch (const std::exception&) {
        used = 0;
    }
    if (value.empty() || used != value.size())
        throw std::runtime_error("\"" + std::string(text) + "\": no number to compare with");
    condition.parameter = ParameterOf(controller, Trim(name));
    return condition;
}

// The layer's states and the controller's parameters must be complete before this runs, because
// targets and conditions are stored as indices into them.
static std::vector<Transition> ReadTransitions(const Json& json, const Layer& layer,
                                               const Controller& controller) {
    std::vector<Transition> transitions;
    for (const Json& entry : json) {
        Transition t;
        const auto target = entry.at("state").get<std::string>();
        auto state =
            std::find_if(layer.states.begin(), layer.states.end(), [&](auto& s) { return s.name == target; });
        if (state == layer.states.end())
            throw std::runtime_error("no state is named \"" + target + "\"");
        t.to = static_cast<int>(state - layer.states.begin());
        t.exit = entry.value("exit", t.exit);
        t.blend = entry.value("blend", t.blend);
        std::string when = entry.value("when", "");
        // Each piece between commas is one condition: "Moving, Weapon = 2" is read as [0, 6) and
        // [7, 18), and ReadCondition trims the space. Without a further comma `end` is the size,
        // which ends the loop.
        for (std::size_t from = 0; from < when.size();) {
            const auto end = std::min(when.find(',', from), when.size());
            t.when.push_back(ReadCondition(std::string_view(when).substr(from, end - from), controller));
            // One trigger among the conditions is enough. Holds then lets the transition restart
            // the state that is already playing.
            t.triggered |= controller.parameters[static_cast<std::size_t>(t.when.back().parameter)].trigger;
            from = end + 1;
        }
        // With neither, it would hold as soon as its state is entered, and that state would never
        // be seen.
        if (t.when.empty() && t.exit < 0)
            throw std::runtime_error("a transition to \"" + target + "\" has neither \"when\" nor \"exit\"");
        transitions.push_back(std::move(t));
    }
    return transitions;
}

// Leaves `transitions` empty, since they may lead to states that aren't read yet; ReadLayer adds
// them.
static State ReadState(const std::string& name, const Json& json, const Controller& controller) {
    State state;
    state.name = name;
    state.tag = json.value("tag", "");
    state.locked = json.value("locked", false);
    auto clip = [](const std::string& clipName) { return LoadAsset(static_cast<Clip*>(nullptr), clipName); };
    if (json.contains("clip"))
        state.clips.push_back({clip(json["clip"].get<std::string>()), 0});
    if (json.contains("mix")) {
        state.mixBy = ParameterOf(controller, json.value("by", ""));
        for (auto& [clipName, value] : json["mix"].items())
            if (const Clip* found = clip(clipName))
                state.clips.push_back({found, value.get<float>()});
        // Mixing needs rising values, whatever order the names come in: "run" 4, "idle" 0, "walk"
        // 1.5 end up as idle, walk, run. Equal values keep their order.
        std::stable_sort(state.clips.begin(), state.clips.end(),
                         [](auto& a, auto& b) { return a.value < b.value; });
    }
    // A clip that couldn't be had leaves no entry behind, so such a state may end up with no clips
    // at all.
    std::erase_if(state.clips, [](auto& c) { return !c.clip; });
    // Fetched as Json first because its type decides: text names a parameter, which SpeedOf then
    // reads instead of `speed`; a number, or 1 if nothing is given, is the speed itself.
    if (const Json speed = json.value("speed", Json(1)); speed.is_string())
        state.speedBy = ParameterOf(controller, speed.get<std::string>());
    else
        state.speed = speed.get<float>();
    return state;
}

static Layer ReadLayer(const Json& json, const Controller& controller) {
    Layer layer;
    // No "bones" entry means the whole body, which differs from an empty list: that one sets no
    // bone.
    if (!json.contains("bones"))
        layer.bones.set();
    for (const Json& name : Part(json, "bones")) {
        const int bone = BoneByName(name.get<std::string>());
        if (bone < 0)
            throw std::runtime_error("no bone is named " + WriteJson(name));
        layer.bones.set(static_cast<std::size_t>(bone));
    }
    // Spreads the choice down to everything that hangs on a chosen bone. One pass is enough only
    // as long as a parent has a lower index than its children; bone 0 is left out as the root.
    for (std::size_t i = 1; i < BoneCount; ++i)
        if (layer.bones[static_cast<std::size_t>(Skeleton::parent[i])])
            layer.bones.set(i);

    const Json& states = json.at("states");
    for (auto& [name, state] : states.items())
        layer.states.push_back(ReadState(name, state, controller));
    // Machine::Restart enters state 0 without asking, so each layer needs at least one.
    if (layer.states.empty())
        throw std::runtime_error("a layer has no states");
    // A second pass, now that every state has its index, so transitions may lead forward as well
    // as back. It relies on `items()` giving the same order as in the first pass.
    std::size_t i = 0;
    for (auto& [name, state] : states.items())
        layer.states[i++].transitions = ReadTransitions(Part(state, "to"), layer, controller);
    layer.any = ReadTransitions(Part(json, "any"), layer, controller);
    return layer;
}

// Starts from a copy of the base, so conditions, transitions and their indices stay valid, and
// changes only clips of the lowest layer. The controller keeps its own name.
static void ReadOwnClips(const Json& json, const Controller& base, Controller& controller) {
    controller.parameters = base.parameters;
    controller.layers = base.layers;
    auto& states = controller.layers[0].states;
    for (auto& [name, clip] : Part(json, "clips").items()) {
        const auto state =
            std::find_if(states.begin(), states.end(), [&](auto& s) { return s.name == name; });
        if (state == states.end())
            throw std::runtime_error("clips: no state is named \"" + name + "\"");
        // The one clip replaces all the state had, a mix included. If it can't be had, the base's
        // clips stay.
        if (const Clip* found = LoadAsset(static_cast<Clip*>(nullptr), clip.get<std::string>()))
            state->clips = {{found, 0}};
    }
}

static void ReadController(const Json& json, Controller& controller) {
    if (json.contains("like")) {
        const auto name = json["like"].get<std::string>();
        // A controller that names itself is refused before loading, as it would otherwise ask for
        // itself while still being read.
        const Controller* base =
            name == controller.name ? nullptr : LoadAsset(static_cast<Controller*>(nullptr), name);
        if (!base)
            throw std::runtime_error("like: no controller \"" + name + "\"");
        ReadOwnClips(json, *base, controller);
        return;
    }
    for (auto& [name, value] : Part(json, "parameters").items()) {
        const bool trigger = value.is_string();
        if (trigger ? value != "trigger" : !value.is_number() && !value.is_boolean())
            throw std::runtime_error("parameters/" + name + ": a number, true, false or \"trigger\"");
        // Everything becomes a float: true is 1, false is 0, and a trigger starts at 0, not yet
        // pulled.
        const float start = value.is_boolean() ? static_cast<float>(value.get<bool>())
                            : trigger          ? 0
                                               : value.get<float>();
        controller.parameters.push_back({name, start, trigger});
    }
    // Parameters have to be read by now, since ReadLayer looks them up by name. The main layer
    // goes first because Machine takes layer 0 as the ground on which the others are laid.
    controller.layers.push_back(ReadLayer(json, controller));
    for (const Json& layer : Part(json, "layers"))
        controller.layers.push_back(ReadLayer(layer, controller));
}

// The pointer only selects the overload for this kind of asset; its value isn't used.
const Controller* LoadAsset(Controller*, const std::string& name) {
    return LoadJsonOnce<Controller>("controllers", name, ReadController);
}

bool AssetExists(Controller*, const std::string& name) {
    return Content::Exists("controllers/" + name + ".json");
}

} // namespace rt
