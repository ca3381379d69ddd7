#pragma once

namespace rt {

// The active scene ends with this frame, or as soon as the next one is ready.
bool SceneChanging();

} // namespace rt
