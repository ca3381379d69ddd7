// Whether a glass is broken, and which herb stands in it.
#include "locations/bunker_glass_container_controller.hpp"
#include "locations/saved_values.hpp"

namespace game {
using namespace rt;

// Writes a glass container's herb, its broken and empty flags and one position to JSON, and reads
// them back into the BunkerGlassContainerController on the same object. Both directions depend on
// the same key strings, odd spelling included: a key changed on one side is no longer found by the
// other.
class GlassConainerSaver : public SaverLoaderObjectBase {
public:
    bool saveCurrentPosoion = true;

    std::string SavedDataJson() override {
        const auto* glass = object->Get<BunkerGlassContainerController>();
        if (!glass)
            return "";
        ValuesToSave values;
        values.Add("nameChosenPrefab", glass->herbNameChosenPrefab);
        values.Add("brokenState", glass->isBroken);
        values.Add("isEmptyContainer", glass->isEmptyContainer);
        values.Add("herbTag", glass->herbTag);
        // One position goes out, under a key that tells which it is: where the object stands now,
        // or the controller's StartPosition.
        if (saveCurrentPosoion)
            values.Add("CurrPosstion", object->transform.Position());
        else
            values.Add("StartPosstion", glass->StartPosition);
        return values.ToJson();
    }

    void LoadData(const std::string& data) override {
        auto* glass = object->Get<BunkerGlassContainerController>();
        const SavedValues values(data);
        if (!glass || values.Empty())
            return;
        values.Read("nameChosenPrefab", glass->herbNameChosenPrefab);
        values.Read("brokenState", glass->isBroken);
        values.Read("isEmptyContainer", glass->isEmptyContainer);
        values.Read("herbTag", glass->herbTag);
        // Either key ends in StartPosition, and CurrPosstion is tried when StartPosstion can't be
        // read. The object's transform is not moved here.
        if (!values.Read("StartPosstion", glass->StartPosition))
            values.Read("CurrPosstion", glass->StartPosition);
    }
    DESCRIBE(GlassConainerSaver, (SaverLoaderObjectBase), saveCurrentPosoion)
};
REGISTER_COMPONENT(GlassConainerSaver)

} // namespace game
