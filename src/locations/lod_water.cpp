// What grows in and around water, drawn more simply from farther away.
#include "locations/change_water_quality.hpp"

#include <algorithm>

namespace game {
using namespace rt;

class LODwater : public Component { // beside a ChangeWaterQuality
public:
    std::vector<Ref<Object>> models; // the nearest first
    std::vector<int> dist;           // metres; each is shown up to there, the last one farther away too
    Ref<Object> cam;
    int numModel = 0; // that is shown
    float camDist = 0;

    void OnStart() override {
        for (std::size_t i = 0; i < models.size(); ++i)
            if (models[i])
                models[i]->SetActive(int(i) == numModel);
    }

    void OnUpdate() override {
        if (!cam)
            if (const Camera* main = Camera::Main())
                cam = main->object;
        if (!cam || dist.empty())
            return;
        camDist = glm::distance(cam->transform.Position(), object->transform.Position());
        const auto beyond = std::ranges::find_if(dist, [this](int limit) { return camDist < float(limit); });
        const int lvl = int(std::min(beyond, dist.end() - 1) - dist.begin());
        if (lvl != numModel)
            SetLOD(lvl);
    }

    void SetLOD(int lvl) {
        const auto* water = object->Get<ChangeWaterQuality>();
        if (!water || !water->showLOD || lvl < 0 || std::size_t(lvl) >= models.size())
            return;
        for (const int model : {numModel, lvl})
            if (const auto& shown = models[std::size_t(model)])
                shown->SetActive(model == lvl);
        numModel = lvl;
    }
    DESCRIBE(LODwater, (Component), models, dist, cam, numModel, camDist, SetLOD)
};
REGISTER_COMPONENT(LODwater)

} // namespace game
