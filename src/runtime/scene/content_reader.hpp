// Builds the objects of one scene or template file. First all objects and components are made, then fields
// are filled, so that a reference finds its target wherever it stands in the file. A fault is noted and
// reading goes on.
#pragma once

#include "runtime/scene/object.hpp"
#include "runtime/scene/placing.hpp"
#include "runtime/text/json_reader.hpp"

#include <set>

namespace rt {

class ContentReader : public JsonReader {
public:
    // Thorough reading also asks whether every named asset is there.
    ContentReader(std::string file, bool thorough) : file_(std::move(file)), thorough_(thorough) {}

    // Makes the objects where a FillScope says, below `above` if given. Throws, naming the place, when the
    // file is missing or no JSON.
    void BuildScene(Object* above);
    Object& BuildTemplate(std::string name);
    void FillFields();
    void ReadFile(const Record& record, void* value); // one that holds no objects; throws as well

    const std::vector<std::string>& Faults() const { return faults_; }

private:
    struct Fill { // fields to be read once everything stands
        Object* object;
        Component* component;    // none: `target` says which
        std::string_view target; // "Hat:MeshRenderer.mesh"
        const Json* value;
        bool silent;
    };

    void Parse();
    void ReadObjects(const Json& list, Object* parent);
    void ReadObject(const Json& entry, Object* parent);
    void ReadGroup(const Json& entry, Object* parent, std::vector<Taken>& taken);
    Object& Make(const std::string& source, const std::string& name, Object* parent);
    void Furnish(Object& object, const Json& entry, const Spot* spot);
    bool ReadPlace(Object& object, const std::string& name, const Json& value);
    void ReadComponents(Object& object, const Json& components);
    void ReadSettings(Object& object, const Json& settings);
    void ReadChoices(Object& object, const Json& choices, Dice dice);

    void FillTarget(std::string_view target, const Json& value);
    Entity* Find(std::string_view path, const Kind& kind) const;
    Object* FindObject(std::string_view path) const;

    void Wrong(const std::string& reason) override;
    void UnknownMember(const std::string& name, const Json& value) override;
    void ReadReference(const Json& json, const Kind& kind, RefBase& reference) override;
    void CheckAsset(const Kind& kind, const std::string& name) override;
    void CheckRecord(const Record& record, void* value) override;
    std::string Where(const Object& object) const;

    std::string file_;
    bool thorough_;
    Json json_;
    Object* above_ = nullptr;
    bool isTemplate_ = false; // paths start at its one root, not above
    std::vector<Object*> roots_;
    std::vector<Fill> fills_;
    std::vector<Object*> onGround_; // put there at the end: only then is it known which ground the scene has
    std::set<std::pair<Object*, std::string>> copyNames_;
    std::vector<std::string> faults_;

    // What is being read, for messages.
    Object* object_ = nullptr;
    Component* component_ = nullptr;
    bool silent_ = false; // the second copy of a group need not repeat the first one's faults
    bool group_ = false;  // its entry also holds fields for the copies
    int depth_ = 0;
};

} // namespace rt
