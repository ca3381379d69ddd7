// The social network: so far only whether its library is up. The stand-in comes up in the frame after Start.
#pragma once

namespace rt::Social {

void Start();
bool Initialised();
void Reset();

} // namespace rt::Social
