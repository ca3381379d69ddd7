#include "runtime/services/social.hpp"

#include "runtime/services/answers.hpp"

namespace rt::Social {

namespace {

bool up = false;
unsigned run = 0; // a reset makes the answer of an earlier start void

} // namespace

void Start() {
    DeliverNextFrame([mine = run] { up = up || mine == run; });
}

bool Initialised() {
    return up;
}

void Reset() {
    up = false;
    ++run;
}

} // namespace rt::Social
