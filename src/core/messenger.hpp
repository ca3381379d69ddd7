// Named messages with typed arguments, between parts of the game that don't know each other.
//
//   Messenger<>::AddListener<&CoinPanel::Refresh>("UPDATE_COIN_ENERGY", *this);  // in OnEnable
//   Messenger<>::RemoveListener<&CoinPanel::Refresh>("UPDATE_COIN_ENERGY", *this); // in OnDisable
//   Messenger<>::Broadcast("UPDATE_COIN_ENERGY", DONT_REQUIRE_LISTENER);
#pragma once

#include "core/listener.hpp"

#include <stdexcept>
#include <string>
#include <vector>

namespace game {

namespace MapEvents { // the player's gold has changed, for who shows it
inline constexpr const char* UPDATE_COIN_ENERGY = "UPDATE_COIN_ENERGY";
}

enum MessengerMode { DONT_REQUIRE_LISTENER, REQUIRE_LISTENER };

namespace MessengerInternal {

inline constexpr MessengerMode DEFAULT_MODE = REQUIRE_LISTENER;

struct ListenerException : std::runtime_error {
    using runtime_error::runtime_error;
};
struct BroadcastException : std::runtime_error {
    using runtime_error::runtime_error;
};

void AddListener(const std::string& eventType, const Listener& listener);
void RemoveListener(const std::string& eventType, const Listener& listener);
// A copy: listeners may come and go while they are called.
std::vector<Listener> ListenersFor(const std::string& eventType, const std::type_info& signature,
                                   MessengerMode mode);

} // namespace MessengerInternal

// All listeners of one name take the same arguments, T.
template<class... T> struct Messenger {
    template<auto method, class Owner> static void AddListener(const std::string& eventType, Owner& owner) {
        MessengerInternal::AddListener(eventType, Listener::Of<method, T...>(owner));
    }
    template<auto method, class Owner>
    static void RemoveListener(const std::string& eventType, Owner& owner) {
        MessengerInternal::RemoveListener(eventType, Listener::Of<method, T...>(owner));
    }
    static void Broadcast(const std::string& eventType, T... arguments,
                          MessengerMode mode = MessengerInternal::DEFAULT_MODE) {
        for (const Listener& listener : MessengerInternal::ListenersFor(eventType, typeid(void(T...)), mode))
            listener.Call<T...>(arguments...);
    }
};

} // namespace game
