// Makes what players fetch from the content server out of the game's content.
#pragma once

#include <string>

namespace game {

// Writes FOLDER/server, laid out like the content server, and FOLDER/made/version.txt, which changes with the
// scenes. Throws when a scene is missing or the disk refuses.
void PackContent(const std::string& folder);

} // namespace game
