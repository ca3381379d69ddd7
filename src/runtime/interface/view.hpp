// What is to be seen of all canvases, from back to front. Made afresh whenever needed and never kept: objects
// may go.
#pragma once

#include "runtime/interface/place.hpp"

namespace rt {

class Graphic;
class Panel;

struct ViewItem {
    Object* object;
    const Graphic* graphic; // none for handlers that show nothing
    Place place;
    Area clip; // pixels
    float alpha = 1;
    float light = 1; // below 1 while pressed or disabled
    bool touchable = true;
    bool usable = true; // no group above forbids it

    bool Under(Vec2 pixel) const { return touchable && clip.Contains(pixel) && place.Contains(pixel); }
};

// With AMomentAgo also what stands on panels that have only just been hidden, where it stood. Drawn, what is
// pressed looks smaller; to the finger on its edge it isn't.
enum class Seen { Now, AMomentAgo, Drawn };
std::vector<ViewItem> ViewOfInterface(Seen seen = Seen::Now);

// With what it was open for. A finger may be on its way to close it: the moment lasts a second.
void CloseByItself(Panel& panel);

} // namespace rt
