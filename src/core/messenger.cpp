/*
 * Keeps the table from message names to listeners that the Messenger templates work on. Each
 * operation looks up its name through Find, which first drops listeners whose component has gone,
 * and then compares signatures, so that one name carries one set of argument types. A broadcast
 * gets a copy of the list from ListenersFor and makes the calls itself. Misuse is reported by
 * exceptions.
 */
#include "core/messenger.hpp"

#include <boost/core/demangle.hpp>
#include <fmt/format.h>

#include <unordered_map>

namespace game::MessengerInternal {

namespace {

// Since no list stays empty, the functions below may look at the first listener of an entry they
// have found without asking.
std::unordered_map<std::string, std::vector<Listener>> eventTable; // no empty entries

// Listeners whose component has gone count no more.
auto Find(const std::string& eventType) {
    const auto found = eventTable.find(eventType);
    // The second test matters only after something was removed. If the last listener went, the
    // entry goes as well and the name counts as unknown; otherwise the list has at least one live
    // listener.
    if (found != eventTable.end() && std::erase_if(found->second, [](auto& l) { return l.Gone(); }) &&
        found->second.empty()) {
        eventTable.erase(found);
        return eventTable.end();
    }
    return found;
}

std::string NameOf(const std::type_info& signature) {
    return boost::core::demangle(signature.name());
}

} // namespace

void AddListener(const std::string& eventType, const Listener& listener) {
    const auto found = Find(eventType);
    // The new entry is empty for a moment, but the check below can't throw for an empty list, so
    // it is sure to be filled at the end.
    auto& listeners = found == eventTable.end() ? eventTable[eventType] : found->second;
    if (!listeners.empty() && listeners[0].Signature() != listener.Signature())
        throw ListenerException(
            fmt::format("Attempting to add listener with inconsistent signature for event type {0}. Current "
                        "listeners have type {1} and listener being added has type {2}",
                        eventType, NameOf(listeners[0].Signature()), NameOf(listener.Signature())));
    // Equal listeners are not filtered out: one that is added twice is called twice and has to be
    // removed twice.
    listeners.push_back(listener);
}

// Strict about the name and the signature, lenient about the listener: an unknown name throws,
// also when its last listeners have just been dropped as gone, but a listener that isn't in an
// existing list is passed over in silence.
void RemoveListener(const std::string& eventType, const Listener& listener) {
    const auto found = Find(eventType);
    if (found == eventTable.end())
        throw ListenerException(fmt::format(
            "Attempting to remove listener for type {0} but Messenger doesn't know about this event type.",
            eventType));
    auto& listeners = found->second;
    if (listeners[0].Signature() != listener.Signature())
        throw ListenerException(
            fmt::format("Attempting to remove listener with inconsistent signature for event type {0}. "
                        "Current listeners have type {1} and listener being removed has type {2}",
                        eventType, NameOf(listeners[0].Signature()), NameOf(listener.Signature())));
    RemoveLast(listeners, listener);
    if (listeners.empty())
        eventTable.erase(found);
}

// With no listener left, the mode decides: REQUIRE_LISTENER, the default of Broadcast, throws, and
// DONT_REQUIRE_LISTENER gives an empty list, so that nothing is called.
std::vector<Listener> ListenersFor(const std::string& eventType, const std::type_info& signature,
                                   MessengerMode mode) {
    const auto found = Find(eventType);
    if (found == eventTable.end()) {
        if (mode == REQUIRE_LISTENER)
            throw BroadcastException(
                fmt::format("Broadcasting message {0} but no listener found.", eventType));
        return {};
    }
    // Listener::Call casts its function pointer back to the broadcaster's argument types without a
    // check of its own. A Messenger<int> broadcast to listeners without arguments must therefore
    // stop here, before the first call.
    if (found->second[0].Signature() != signature)
        throw BroadcastException(
            fmt::format("Broadcasting message {0} but listeners have a different signature than the "
                        "broadcaster.",
                        eventType));
    return found->second;
}

} // namespace game::MessengerInternal
