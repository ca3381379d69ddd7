#pragma once

namespace rt {
class Object;
}

// The hub with its bus of events, in a world that stands.
rt::Object& MakeHub();
