#pragma once

#include "rpglayer/screens/style_manager.hpp"
#include "runtime/render/capped_frames.hpp"

#include <optional>

namespace game::rpg {

enum class GameStyle { TopDown, ThirdPerson };
BOOST_DESCRIBE_ENUM(GameStyle, TopDown, ThirdPerson)

// How the running game stands. It stays across scenes until the player leaves.
class DBGameManager : public rt::Component {
public:
    static constexpr const char* kCharactersScene = "RpgCharacters"; // where one leaves to

    InterfaceSkin Skin;
    int Score = 0;
    bool IsPlaying = false; // neither paused nor over
    int Page = 0;           // shown while it isn't: 0 the pause, 1 the end
    rt::Ref<rt::Object> cameraMain;
    rt::Ref<rt::Object> PlayCharacter;
    GameStyle GameView = GameStyle::TopDown;
    rt::Ref<rt::Object> GameCamera, GameCameraTopDown; // for a scene without a camera
    int TargetFrameRate = 60;
    bool offlineMode = false;

    void GameEvent(const std::string& message);
    void SaveAndExit();

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(DBGameManager, (rt::Component), PlayCharacter, GameView, GameCamera, GameCameraTopDown,
             TargetFrameRate)

private:
    std::optional<rt::CappedFrames> cap_;
};

} // namespace game::rpg
