// The developer's window: buttons that bring the game into a state worth a look, and what is to be had for
// nothing. Opened by DeveloperTools.
#pragma once

#include "building/rooms.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class Button;
class Text;
} // namespace rt

namespace game {

class BuildingAssistant;
struct DebItem;

class DebugWndController : public rt::Component {
public:
    rt::Ref<rt::Button> closeBtn, resetGameBtn, resetBuildingsBtn, increaseLevelBtn, someTestBtn,
        zombieWaveBtn, runZombieWave, runRaiderAttackBtn, loadTsaBtn, addTsaBtn, dbTestShow,
        checkRaiderAttackBtn, sendDataToGoogleBtn, loadDataToCollectionBtn, moveCameraToVehicleBtn,
        calculateRoomBranches, calculateRooms, showRoofs, hideRoofs, roomBtn;
    rt::Ref<rt::Text> someDebugText; // what came of the last press
    rt::Ref<rt::Object> invemtoryItemsContainer, furnitureItemsContainer, roomsContainer;
    rt::Ref<rt::Object> itemBtn, furnitureBtn, markRoomBtn; // templates of their buttons

    void DebugLog(const std::string& text);
    void DebugLogError(const std::string& text);

    // --- the player and his things
    void IncreaseLavel();
    void ShowPocketInformation();
    void WriteOffBoxFromPocket();

    // --- the base
    void ResetBuildings();
    void SomeTest();
    void CalculateRoomBranches();
    void CalculateRooms();
    void ShowRoofs();
    void HideRoofs();
    void RoomTest();
    void MoveCameraToVehicle();
    void LoadDataToCollection(); // the base is this one from the next start on
    void LoadEarlyBase();        // or this one
    static void LoadDataToCollectionStatic();

    // --- attacks on it
    void ZombiePassed();
    void RunZombieWave();
    void RunRaiderAttack();
    void CheckRaiderAttack();

    // --- files and servers
    void LoadSA();
    void AddSA();
    void ShowStatistics();
    void SendCollectionToGoogle();

    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(DebugWndController, (rt::Component), closeBtn, resetGameBtn, resetBuildingsBtn, increaseLevelBtn,
             someTestBtn, zombieWaveBtn, runZombieWave, runRaiderAttackBtn, loadTsaBtn, addTsaBtn, dbTestShow,
             checkRaiderAttackBtn, sendDataToGoogleBtn, loadDataToCollectionBtn, moveCameraToVehicleBtn,
             calculateRoomBranches, calculateRooms, showRoofs, hideRoofs, roomBtn, someDebugText,
             invemtoryItemsContainer, furnitureItemsContainer, roomsContainer, itemBtn, furnitureBtn,
             markRoomBtn, MoveCameraToVehicle, LoadEarlyBase, ShowPocketInformation, WriteOffBoxFromPocket,
             DebugLogError)

private:
    void Show(const std::string& text, rt::Colour colour);
    BuildingAssistant* Builder(); // none: says that there is no base here
    static void Empty(rt::Object& container);
    static rt::Button& AddButton(const rt::Object& source, const std::string& name, rt::Object& container);
    void Give(const DebItem& what);
    void FillItems();
    void FillFurniture();
    void FillRooms(const Rooms& rooms);
    void MarkRoomBranch(const Walls& room);
    bool asked_ = false; // whether he means to lose the game
};

} // namespace game
