/*
 * Copies the language codes out of SDL's list, in its order; no list from SDL gives no codes.
 */
#include "runtime/text/device_language.hpp"

#include <SDL.h>

namespace rt {

std::vector<std::string> DeviceLanguages() {
    std::vector<std::string> codes;
    SDL_Locale* locales = SDL_GetPreferredLocales();
    for (const SDL_Locale* one = locales; one && one->language; ++one)
        codes.emplace_back(one->language);
    SDL_free(locales);
    return codes;
}

} // namespace rt
