// Keeps a copy of the whole store in the player's saved games: after every load of a playable scene, and
// whenever CloudSaveController is asked.
#pragma once

#include "core/stored_value.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/services/saved_games.hpp"
#include "start/data_player_perfs.hpp"

namespace game::SaveToCloud {

// The game on this device was damaged, and the player has not seen yet what the cloud holds. Until then no
// copy there is written over.
inline constexpr StoredValue<bool> kDamagedHere{"GameDamagedHere"};

enum class AuthenticateStatus { none, singIn, singOut };
enum class LoadingStatus { none, Ok, Error };
enum class SavingStatus { none, InProcessing, Ok, Error };

// There are two slots, so that one copy is whole at every moment: the main one is made anew by each save.
class GPG_LoadSaveController : public rt::Component {
public:
    static GPG_LoadSaveController& Instance(); // made when first asked for
    static bool Initialization();              // false when it is there already

    static rt::SavedGames& SavedGame() { return rt::SavedGames::Service(); }
    static bool Authenticated() { return SavedGame().SignedIn(); }

    void SingIn(); // singStatus tells the outcome
    void Load();   // loadingStatus and LocalData tell the outcome
    // One save runs at a time; however many are asked for meanwhile, one more follows.
    void Save(bool preSaveToLocal) { StartRoutine(Saving(preSaveToLocal)); }
    SavingStatus GetSavingStatus() const; // of both slots together

    std::optional<DataPlayerPerfs> LocalData; // of the last load
    bool copyIsDamaged = false;               // the last load found a copy, but none that can be read
    AuthenticateStatus singStatus = AuthenticateStatus::none;
    LoadingStatus loadingStatus = LoadingStatus::none;
    SavingStatus saveStatusMain = SavingStatus::none, saveStatusAdded = SavingStatus::none;

    DESCRIBE(GPG_LoadSaveController, (rt::Component))

private:
    using Status = rt::SavedGames::Status;
    using Slot = rt::SavedGames::Slot;

    void OnChangeScence(const std::string& scene);
    rt::Routine Saving(bool preSaveToLocal);
    void SaveAdded();
    void SaveMain();
    void Commit(const Slot& slot, SavingStatus& outcome, const char* which);
    void EndSave(SavingStatus& outcome, SavingStatus result);

    void LoadNext(std::vector<std::string> names, LoadingStatus soFar);

    template<class F> auto WhileHere(F answer); // the service may answer after this has gone

    std::string saveStatePP; // what both slots get
    bool oneMoreSave = false;
};

} // namespace game::SaveToCloud
