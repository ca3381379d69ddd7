#include "runtime/render/render.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

// The land of the map: pictures side by side, which `game --land` draws.
class MapLand : public Component {
public:
    std::string pictures = "map"; // a folder of content/sprites with ROW_COLUMN, from the lower left corner
    int columns = 1, rows = 1;
    Vec2 size{100}; // of one, in units of the map

    void OnCreate() override {
        const Vec2 corner = Vec2(columns - 1, rows - 1) * size * -0.5f;
        for (int row = 0; row < rows; ++row)
            for (int column = 0; column < columns; ++column) {
                Object& tile = Create(fmt::format("{}_{}", row, column), object);
                tile.transform.SetLocal(Vec3(corner + Vec2(column, row) * size, 0), Quat(1, 0, 0, 0),
                                        Vec3(1));
                auto& picture = tile.Add<SpriteRenderer>();
                picture.size = size;
                picture.sprite = pictures + "/" + tile.Name();
            }
    }
    DESCRIBE(MapLand, (Component), pictures, columns, rows, size)
};
REGISTER_COMPONENT(MapLand)

} // namespace game
