/*
 * Links each roof to its index in the controller's RoofList, so that a save can name a roof by
 * number. The trigger looks up its id on start, and when the hero enters it hides the roof,
 * switches off its own box collider and marks itself open. The saver stores the id and that mark;
 * loading turns the id back into a roof and hides it again.
 */
#include "locations/town/roof.hpp"

#include "locations/saved_values.hpp"
#include "runtime/physics/physics.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(SimpleRoofController)
REGISTER_COMPONENT(TaunCity_RoofHide)

Object* SimpleRoofController::GetRoofByID(int id) {
    const auto* all = FindFirst<SimpleRoofController>();
    // A negative id becomes a huge unsigned index, so the size check below rejects it as well: -1
    // gives no roof.
    const auto index = static_cast<std::size_t>(id);
    return all && index < all->RoofList.size() ? all->RoofList[index].Get() : nullptr;
}

int SimpleRoofController::GetRoofID(const Object* roof) {
    const auto* all = FindFirst<SimpleRoofController>();
    if (!all || !roof)
        return -1;
    const auto found = std::ranges::find_if(all->RoofList, [&](const auto& r) { return r.Get() == roof; });
    return found == all->RoofList.end() ? -1 : static_cast<int>(found - all->RoofList.begin());
}

void TaunCity_RoofHide::OnStart() {
    if (RoofID < 0) // else it came back with the place
        RoofID = SimpleRoofController::GetRoofID(Roof.Get());
}

void TaunCity_RoofHide::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() == "Player" && !IsOpen)
        HideRoof();
}

void TaunCity_RoofHide::HideRoof() {
    if (Roof)
        Roof->SetActive(false);
    if (auto* volume = object->Get<BoxCollider>())
        volume->SetEnabled(false);
    IsOpen = true;
}

class SaverLoaderSimpleRoof : public SaverLoaderObjectBase {
public:
    std::string SavedDataJson() override {
        const auto* roof = object->Get<TaunCity_RoofHide>();
        ValuesToSave values;
        values.Add("RoofID", roof->RoofID);
        values.Add("RoofState", roof->IsOpen);
        return values.ToJson();
    }
    void LoadData(const std::string& data) override {
        auto* roof = object->Get<TaunCity_RoofHide>();
        const SavedValues values(data);
        int id = -1;
        if (values.Read("RoofID", id) && id != -1) {
            // The roof must be found before HideRoof runs below, since that hides whatever Roof
            // refers to. The id set here also keeps OnStart from looking it up again.
            roof->Roof = SimpleRoofController::GetRoofByID(id);
            roof->RoofID = id;
        }
        bool hidden = false;
        if (values.Read("RoofState", hidden) && hidden)
            roof->HideRoof();
    }
    DESCRIBE(SaverLoaderSimpleRoof, (SaverLoaderObjectBase))
};
REGISTER_COMPONENT(SaverLoaderSimpleRoof)

} // namespace game
