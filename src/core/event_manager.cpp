/*
 * Keeps lists of listeners by event name in one manager, which the static calls find for
 * themselves. Starting and triggering look for it when none is remembered, while stopping uses
 * only the remembered one. The listeners of a name are called in the order in which they were
 * added.
 */
#include "core/event_manager.hpp"

#include "core/game_manager.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(EventManager)

EventManager* EventManager::instance() {
    // The manager is remembered after the first search. The hub's own is taken when there is a
    // hub, else the first in the scene.
    if (!eventManager) {
        eventManager = GameManager::Instance ? GameManager::Instance->object->Get<EventManager>()
                                             : FindFirst<EventManager>();
        if (!eventManager)
            Log::Error("There needs to be one active EventManger script on a GameObject in your scene.");
    }
    return eventManager.Get();
}

void EventManager::OnStart() {
    // A second manager takes its whole object with it, so one that shares its object with the
    // GameManager is spared.
    if (eventManager && eventManager != this && !object->Get<GameManager>())
        Destroy(object);
}

void EventManager::StartListening(const std::string& eventName, const Listener& listener) {
    EventManager* manager = instance();
    if (!manager)
        return;
    auto& listeners = manager->eventDictionary[eventName];
    std::erase_if(listeners, [](const Listener& one) { return one.Gone(); }); // with their scene
    // Nothing checks for duplicates: a listener added twice is called twice and needs two stops.
    listeners.push_back(listener);
}

void EventManager::StopListening(const std::string& eventName, const Listener& listener) {
    if (!eventManager)
        return;
    const auto found = eventManager->eventDictionary.find(eventName);
    if (found != eventManager->eventDictionary.end())
        RemoveLast(found->second, listener);
}

void EventManager::TriggerEvent(const std::string& eventName) {
    EventManager* manager = instance();
    if (!manager)
        return;
    const auto found = manager->eventDictionary.find(eventName);
    if (found == manager->eventDictionary.end())
        return;
    const auto listeners = found->second; // they may come and go while they are called
    for (const Listener& listener : listeners)
        listener.Call();
}

} // namespace game
