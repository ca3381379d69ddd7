// A map of what is around: a second camera above the player, drawn into a corner of the screen.
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/screens/style_manager.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/render.hpp"

#include <cmath>

namespace game::rpg {
using namespace rt;

// Hangs a copy of the template camera over the watched object. One update may pass with no
// movement: the call that finds a target only stores it, and the copy moves from the next call on.
class MiniMaper : public Component {
public:
    Ref<Object> MiniMapCamera; // the template of the map's camera
    Ref<Camera> GameCamera;
    Ref<Object> minimaper, Target;
    bool lookingForPlayerManager = true;
    bool LockRotation = true; // north stays above

    void OnLateUpdate() override {
        if (!minimaper && !MiniMapCamera)
            return;
        // The copy is made once and kept, so the template is needed only until then, and its
        // rotation gives the map its tilt.
        if (!minimaper)
            minimaper = Instantiate(*MiniMapCamera, object->transform.Position(),
                                    MiniMapCamera->transform.Rotation());
        if (!GameCamera)
            GameCamera = Camera::Main();
        if (!Target) {
            Target = FindWatched(lookingForPlayerManager);
            return;
        }
        minimaper->transform.SetPosition(Target->transform.Position());
        if (LockRotation || !GameCamera)
            return;
        // The heading runs from the game camera to the target. From (0, 0, 0) to (3, 0, 3) atan2
        // gives 45 degrees. Only the y angle is replaced, so the tilt taken from the template
        // stays.
        const Vec3 way = Target->transform.Position() - GameCamera->object->transform.Position();
        const Vec3 turn = minimaper->transform.Euler();
        minimaper->transform.SetEuler({turn.x, glm::degrees(std::atan2(way.x, way.z)), turn.z});
    }
    DESCRIBE(MiniMaper, (Component), MiniMapCamera, GameCamera, lookingForPlayerManager, LockRotation)
};
REGISTER_COMPONENT(MiniMaper)

struct MapSize { // pixels from the upper left corner
    float left = 10, top = 10, width = 200, height = 200;
    DESCRIBE(MapSize, (), left, top, width, height)
};

// Keeps the map's size in pixels, whatever the screen's is.
class MiniMapScaler : public Component {
public:
    Ref<Camera> MiniMapCamera;
    MapSize Size;
    InterfaceSkin Skin;

    void OnStart() override {
        if (Skin.fontSize <= 0)
            Skin = SkinOfScene();
    }
    void OnUpdate() override {
        if (!MiniMapCamera)
            return;
        constexpr float left = 10;
        const Vec2 screen(Width(), Height());
        // Size.top counts down from the upper edge, the camera's area counts up from the lower
        // one, hence the subtraction. On a 1920 by 1080 screen the default size gives a lower edge
        // of 1080 - 210 = 870, so the area runs from 0.806 to 0.991 in height. It is worked out
        // each frame, so a resized window keeps the map's size in pixels.
        const Vec2 corner(left, screen.y - (Size.top + Size.height));
        MiniMapCamera->areaMin = corner / screen;
        MiniMapCamera->areaMax = (corner + Vec2(Size.width, Size.height)) / screen;
    }
    DESCRIBE(MiniMapScaler, (Component), MiniMapCamera, Size, Skin)
};
REGISTER_COMPONENT(MiniMapScaler)

// A mark on the map over its object.
class MiniMapPoint : public Component {
public:
    Vec3 Scale{1};
    Colour colour;

    void OnStart() override {
        constexpr int mapLayer = 8;
        Object& mark = Create("Map mark", object);
        // Placed relative to its object, the mark moves along with it; the 90 degrees about x lay
        // it flat, to be seen from above.
        mark.transform.SetLocal({0, 10, 0}, FromEuler({90, 0, 0}), Vec3(1));
        mark.layer = mapLayer;
        auto& picture = mark.Add<SpriteRenderer>();
        picture.sprite = "bar";
        picture.tint = colour;
        picture.shadows = false;
    }
    DESCRIBE(MiniMapPoint, (Component), Scale, colour)
};
REGISTER_COMPONENT(MiniMapPoint)

} // namespace game::rpg
