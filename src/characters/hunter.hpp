#pragma once

namespace game {

// Who may be after the hero; the hero counts all that are.
class Hunter {
public:
    Hunter() = default;
    ~Hunter() { Count(false); }
    Hunter(const Hunter&) = delete;
    Hunter& operator=(const Hunter&) = delete;
    void Count(bool hunts);
    bool Hunts() const { return counted_; }

private:
    bool counted_ = false;
};

} // namespace game
