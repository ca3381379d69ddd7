/*
 * Plays one clip at a time, with an optional blend from the pose last worked out and a queue of
 * clips to follow. Play, CrossFade and Queue only set up the Track, which is made on first need;
 * Advance does the moving. It steps from event to event within a frame, so handlers run in order
 * with the clock at their event, then samples the clip and writes pose and fields. A handler may
 * begin another clip, so the track is read again after events.
 */
#include "runtime/animation/animation_system.hpp"
#include "runtime/animation/puppet.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <deque>
#include <map>

namespace rt {

REGISTER_COMPONENT(ClipPlayer)

struct ClipPlayer::Track {
    const Clip* clip = nullptr;
    // entered holds from Begin until the first step, so that events at the starting moment are
    // raised once.
    bool running = false, entered = false;
    double rounds = 0;
    std::map<std::string, float, std::less<>> speeds;
    std::deque<const Clip*> queue;
    Puppet puppet;
    // seen is already mixed, so a fade that breaks into another starts from the mixture.
    Pose seen, from;
    float blended = 1, blendSeconds = 0;

    float Speed(const Clip& c) const {
        auto found = speeds.find(c.name);
        return found == speeds.end() ? 1 : found->second;
    }
    void Begin(const Clip& c, float blend) {
        clip = &c;
        running = entered = true;
        // A clip with negative speed starts at its end. A later SetSpeed doesn't move the place.
        rounds = Speed(c) < 0 ? 1 : 0;
        from = seen;
        blended = blend > 0 ? 0 : 1;
        blendSeconds = blend;
    }
};

ClipPlayer::~ClipPlayer() = default;

ClipPlayer::Track& ClipPlayer::Now() const {
    if (!track_)
        track_ = std::make_shared<Track>();
    return *track_;
}

static const Clip* Find(const std::vector<Asset<Clip>>& clips, std::string_view name) {
    for (const auto& clip : clips)
        if (clip.name == name)
            return clip.Get();
    return nullptr;
}

void ClipPlayer::OnEnable() {
    World::Current().Use<AnimationSystem>().Add(*this);
}
void ClipPlayer::OnDisable() {
    World::Current().Use<AnimationSystem>().Remove(*this);
}
void ClipPlayer::OnStart() {
    // A clip started before OnStart isn't begun again.
    if (playOnStart && !Playing())
        Play();
}

void ClipPlayer::Play() {
    Play("");
}
void ClipPlayer::Play(std::string_view clip) {
    if (!clip.empty())
        CrossFade(clip, 0);
    else if (!clips.empty())
        CrossFade(clips.front().name, 0);
}
void ClipPlayer::CrossFade(std::string_view name, float seconds) {
    const Clip* clip = Find(clips, name);
    if (!clip)
        return Log::Warning("{}: has no clip \"{}\" to play", object ? object->Name() : "", name);
    Now().queue.clear();
    Now().Begin(*clip, seconds);
}
void ClipPlayer::Queue(std::string_view name) {
    const Clip* clip = Find(clips, name);
    if (!clip)
        return Log::Warning("{}: has no clip \"{}\" to play", object ? object->Name() : "", name);
    // Once something is queued, Advance lets even a looping clip end at the close of its round.
    if (Now().running)
        Now().queue.push_back(clip);
    else
        Now().Begin(*clip, 0);
}
void ClipPlayer::Stop() {
    // The place and the pose stay, as later calls of Advance do nothing while running is off.
    Now().running = false;
    Now().queue.clear();
}
bool ClipPlayer::Playing() const {
    return track_ && track_->running;
}
bool ClipPlayer::Playing(std::string_view clip) const {
    return Playing() && track_->clip->name == clip;
}
bool ClipPlayer::Has(std::string_view clip) const {
    return Find(clips, clip) != nullptr;
}
const std::string& ClipPlayer::Current() const {
    static const std::string none;
    return track_ && track_->clip ? track_->clip->name : none;
}
float ClipPlayer::Length(std::string_view name) const {
    const Clip* clip = Find(clips, name);
    return clip ? clip->length : 0;
}
void ClipPlayer::SetSpeed(std::string_view clip, float speed) {
    Now().speeds[std::string(clip)] = speed;
}

void ClipPlayer::Advance(float seconds) {
    if (!Playing())
        return;
    const auto track = track_; // a handler may take this component away
    const Ref<Component> self = this;
    double left = static_cast<double>(seconds);
    float share = track->blended;
    while (track->running && left > 0) {
        const Clip& clip = *track->clip;
        // Rounds a second: a 2 second clip at speed 1 gives 0.5. At speed 0 the clip holds its
        // place, but the pose is still written below.
        const double rate = static_cast<double>(track->Speed(clip) / clip.length);
        if (rate == 0)
            break;
        const double from = track->rounds;
        const double whole = from + rate * left;
        double to = whole;
        const bool ends = !clip.loop || !track->queue.empty();
        // Forwards from 0 the end is 1, from 2.4 it is 3. Backwards from 1 it is 0, from -0.4 it
        // is -1.
        const double end = rate > 0 ? std::max(1.0, std::ceil(from)) : std::min(0.0, std::floor(from));
        if (ends && (rate > 0 ? to > end : to < end))
            to = end;
        const double until = clip.NextEvents(from, to, track->entered);
        const bool entered = std::exchange(track->entered, false);
        track->rounds = until;
        // Time not used up goes on: from 0.9 at rate 2 with 0.1 seconds left, an end at 1 takes
        // 0.05 and leaves 0.05 for the next clip.
        left =
            until == whole ? 0 : left - (until - from) / rate; // a rest too small to move the clock is none
        bool stays = true;
        if (until != from || entered)
            clip.EachEventAt(until, rate < 0, until == from,
                             [&](const ClipEvent& event) { stays = stays && RaiseEvent(self, event); });
        // Once RaiseEvent gives false, no further event is raised and object isn't touched again.
        if (!stays)
            return;
        // entered shows that a handler began the same clip anew, which the pointer alone can't
        // tell.
        if (track->clip != &clip || track->entered || !ends || track->rounds != end)
            continue; // goes on, or a handler began something else
        track->running = false;
        if (!track->queue.empty()) {
            track->puppet.Look(*object);
            track->puppet.WriteFields(*object, clip, end, 1); // where it ends, it stays
            const Clip& next = *track->queue.front();
            track->queue.pop_front();
            track->Begin(next, 0);
        }
    }
    // blendSeconds is above 0 here, as Begin sets blended to 0 only then. With 0.1 of 0.4 seconds,
    // blended grows by 0.25.
    if (track->blended < 1)
        track->blended = std::min(1.0f, track->blended + seconds / track->blendSeconds);
    share = track->blended >= 1 ? 1 : (track->blended - share) / (1 - share);

    track->puppet.Look(*object);
    track->clip->Sample(track->rounds, track->seen);
    if (track->blended < 1)
        track->seen = Blend(track->from, track->seen, track->blended);
    if (track->puppet.HasBones() && !track->clip->frames.empty())
        track->puppet.WritePose(track->seen);
    track->puppet.WriteFields(*object, *track->clip, track->rounds, share);
}

} // namespace rt
