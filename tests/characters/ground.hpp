#pragma once

// A flat square to walk on, its middle at the world's.
void MakeGround(float side);
