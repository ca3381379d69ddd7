#include "runtime/render/graphics.hpp"
#include "runtime/render/render.hpp"
#include "worldmap/map_camera.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace game {
using namespace rt;

// The land of the map: pictures side by side, which `game --land` draws.
class MapLand : public Component {
public:
    std::string pictures = "map"; // a folder of content/sprites with ROW_COLUMN, from the lower left corner
    int columns = 1, rows = 1;
    Vec2 size{100}; // of one, in units of the map

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;
    DESCRIBE(MapLand, (Component), pictures, columns, rows, size)

private:
    std::vector<Ref<SpriteRenderer>> tiles_;
    std::vector<const Sprite*> ready_; // by tile; none: takes no room
    std::size_t next_ = 0;
};
REGISTER_COMPONENT(MapLand)

void MapLand::OnCreate() {
    const Vec2 corner = Vec2(columns - 1, rows - 1) * size * -0.5f;
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            Object& tile = Create(fmt::format("{}_{}", row, column), object);
            tile.transform.SetLocal(Vec3(corner + Vec2(column, row) * size, 0), Quat(1, 0, 0, 0), Vec3(1));
            auto& picture = tile.Add<SpriteRenderer>();
            picture.size = size;
            picture.sprite = pictures + "/" + tile.Name();
            tiles_.emplace_back(picture);
        }
    ready_.resize(tiles_.size());
}

// One picture a frame is made ready shortly before it comes into view, or a quick finger would have to wait
// for several. Those far away give their room back.
void MapLand::OnUpdate() {
    auto* graphics = World::Current().FindSystem<Graphics>();
    if (!graphics)
        return;
    const Vec2 near = MapSeen() * 0.5f + size * kMapUnit;
    for (std::size_t tried = 0; tried < tiles_.size(); ++tried) {
        const std::size_t number = next_++ % tiles_.size();
        const SpriteRenderer& tile = *tiles_[number];
        const Vec2 place = glm::abs(Vec2(tile.object->transform.Position())) / near;
        const float away = std::max(place.x, place.y);
        if (away < 1) {
            ready_[number] = tile.sprite.Get();
            if (ready_[number])
                graphics->Prepare(*ready_[number]);
            return;
        }
        if (away > 2 && ready_[number])
            graphics->Forget(*std::exchange(ready_[number], nullptr));
    }
}

void MapLand::OnDestroy() {
    if (auto* graphics = World::Current().FindSystem<Graphics>())
        for (const Sprite* picture : ready_)
            if (picture)
                graphics->Forget(*picture);
}

} // namespace game
