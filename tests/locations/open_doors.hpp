// A place as it is for somebody who has opened all its doors.
#pragma once

#include "locations/doors/bunker_door.hpp"
#include "locations/doors/door_object.hpp"

inline void OpenAllDoors() {
    for (game::DoorObject* door : rt::FindAll<game::DoorObject>())
        door->OpenDoorNoSound();
    for (game::BunkerDoor* door : rt::FindAll<game::BunkerDoor>())
        door->OpenDoor();
}
