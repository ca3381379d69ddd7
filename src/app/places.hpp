// Where the program finds what came with it.
#pragma once

#include <string>

namespace app {

// The content folder: beside the program, or one up, as in a working tree.
std::string ContentFolder();

// Makes it known to the runtime, with what the build has added to it. Throws when it is missing.
void MountContent();

// Loads the first scene. A place reached without the menu still has the player and all that is his.
void StartIn(const std::string& scene);

// Says so when a place shows nothing, for want of a camera: once its first frame is over.
bool HasCamera();

} // namespace app
