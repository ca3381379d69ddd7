// Short films that the player may watch for a reward. Without a provider there are none.
#pragma once

#include <functional>
#include <memory>

namespace rt {

enum class VideoResult { Failed, Skipped, Finished };

class Videos {
public:
    virtual ~Videos() = default;
    virtual bool Ready() const = 0; // to show one now
    // Tells the result once it is over; nothing when the scene ends meanwhile.
    virtual void Show(std::function<void(VideoResult)> result) = 0;

    static Videos* Service(); // none unless replaced
    static void Replace(std::unique_ptr<Videos> service);
};

} // namespace rt
