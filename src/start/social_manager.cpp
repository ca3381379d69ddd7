/*
 * Downloads the picture from the player's profile and publishes Instance only once that picture
 * has become a sprite. Whoever finds Instance set can therefore count on both the name and the
 * picture.
 */
#include "start/social_manager.hpp"

#include "runtime/interface/letters.hpp"
#include "runtime/render/sprite.hpp"
#include "start/config.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SocialManager)

void SocialManager::OnCreate() {
    const Profile profile = Config::PlayerProfile();
    name_ = profile.name;
    if (name_.empty() || profile.picture.empty())
        return;
    KeepAcrossScenes(*object);
    download_ = Http::Get(profile.picture, [this](const Http::Answer& answer) { SavePhoto(answer); });
}

void SocialManager::SavePhoto(const Http::Answer& answer) {
    constexpr const char* name = "profile picture";
    if (answer.Ok() && AddSprite(name, answer.body)) {
        photo_ = name;
        Instance = this;
    }
}

std::string SocialManager::FormatName(const std::string& name) {
    // Compares sizes in bytes: a name of 21 letters is longer than its first 20, so it becomes 17
    // letters and three dots.
    const bool fits = FirstLetters(name, 20).size() == name.size();
    return fits ? name : std::string(FirstLetters(name, 17)) + "...";
}

void SocialManager::ShowPhoto(Image& image, Text& text) const {
    image.sprite = photo_;
    text.SetText(text.text + FormatName(name_));
}

} // namespace game
