/*
 * Tests the address before it chooses who opens it, so webPageOpener too gets only http and https
 * addresses; others are dropped without a log.
 */
#include "runtime/services/web_page.hpp"

#include "runtime/text/log.hpp"

#include <SDL2/SDL_error.h>
#include <SDL2/SDL_misc.h>

namespace rt {

void OpenWebPage(const std::string& address) {
    if (!address.starts_with("https://") && !address.starts_with("http://"))
        return;
    if (webPageOpener)
        webPageOpener(address);
    else if (SDL_OpenURL(address.c_str()) != 0)
        Log::Warning("{} can't be shown: {}", address, SDL_GetError());
}

} // namespace rt
