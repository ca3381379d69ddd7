// Saved games of the player's account. The stand-in keeps a folder an account; it comes up and signs in by
// itself, and tests can slow it or make it fail.
#pragma once

#include <boost/describe/enum.hpp>

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace rt {

enum class SavedGamesStatus { Ok, NotSignedIn, NetworkError, Timeout, InternalError };
BOOST_DESCRIBE_ENUM(SavedGamesStatus, Ok, NotSignedIn, NetworkError, Timeout, InternalError)

class SavedGames {
public:
    virtual ~SavedGames() = default;
    struct Slot {
        std::string name;
        std::int64_t modified = 0; // seconds since 1970
        std::string description;
    };
    using Status = SavedGamesStatus;

    virtual void SignIn(std::function<void(bool)> done) = 0;
    virtual bool SignedIn() const = 0;
    virtual void List(std::function<void(Status, std::vector<Slot>)> done) = 0;
    virtual void Open(std::string name, std::function<void(Status, Slot)> done) = 0; // made when missing
    virtual void Read(Slot slot, std::function<void(Status, std::string)> done) = 0;
    virtual void Commit(Slot slot, std::string data, std::function<void(Status, Slot)> done) = 0;
    virtual void Remove(Slot slot, std::function<void(Status)> done) = 0;

    static SavedGames& Service(); // the local stand-in unless replaced
    static void Replace(std::unique_ptr<SavedGames> service);
};

// How the stand-in behaves. The program only tells it the folder.
struct LocalSavedGamesFaults {
    std::string folder; // holds all accounts; "": one in the data directory
    std::string account = "player";
    float delay = 0;                              // seconds before each answer
    SavedGamesStatus fail = SavedGamesStatus::Ok; // every call answers with this
    bool signInFails = false;
};
LocalSavedGamesFaults& LocalSavedGames();

} // namespace rt
