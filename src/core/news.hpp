// What the game tells the player while he plays. Whoever has news says it here; the HUD, if there is one,
// shows it.
//
//   News::Urgent(Locale::TextOr("EventShowMessage/Message_Spotte", "I'm spotted!"));
#pragma once

#include "runtime/scene/signal.hpp"

#include <cstdint>
#include <string>

namespace game {

struct News {
    static inline rt::Signal<const std::string&> Urgent; // in large, in place of others that wait
    // In large, each in its turn, also after urgent ones: what happened while he was away.
    static inline rt::Signal<const std::string&> Meanwhile;
    static inline rt::Signal<const std::string&> Settled; // he has done what such a text asked for
    static inline rt::Signal<const std::string&> Chat;    // briefly, if nothing else is told; once a minute
    static inline rt::Signal<const std::string&, std::uint32_t> Gained; // a thing's name and how many
};

} // namespace game
