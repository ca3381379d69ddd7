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

constexpr double kMoment = 0.4; // seconds in which a finger still means what it saw before

// Not by a finger on the screen, which may be on its way and mean what it saw before.
void OpenByItself(Panel& panel);
void CloseByItself(Panel& panel);
bool JustOpened(const Object& widget); // on such a panel: hardly anybody means it yet
bool WasAboutToClose(Vec2 pixel); // there stood the button that closes such a panel, two seconds ago at most
bool BackKeyCameLate();           // it was meant for such a panel; pressed again it no longer is
bool TappedAgain();               // the finger that came down last: as a moment ago there, whatever lay there

} // namespace rt
