// Where the program finds what came with it.
#pragma once

#include <string>

namespace app {

// The content folder: beside the program, or one up, as in a working tree.
std::string ContentFolder();

} // namespace app
