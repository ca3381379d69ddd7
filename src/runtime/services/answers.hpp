// Brings answers of services to the game: queued from any thread, delivered at the start of a frame.
#pragma once

#include <functional>

namespace rt {

void DeliverNextFrame(std::function<void()> answer, float afterSeconds = 0);
void DeliverAnswers(float unscaledDelta); // the world calls it
void DropAnswers();

} // namespace rt
