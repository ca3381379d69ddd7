// Characters and things that move by clips: a state machine in data, and a simple player of single clips.
// Both run to the same frame with or without a window.
#pragma once

#include "runtime/scene/world.hpp"

namespace rt {

// content/clips/NAME.json: length, loop, keyframes of bones or of object fields, events by name with an
// argument.
struct Clip;
// content/controllers/NAME.json: parameters, states with clip, speed and tag, transitions, layers.
struct Controller;
const Clip* LoadAsset(Clip*, const std::string& name);
bool AssetExists(Clip*, const std::string& name);
const Controller* LoadAsset(Controller*, const std::string& name);
bool AssetExists(Controller*, const std::string& name);

class Machine;

// Events call the named method of every component of the animated object. While two states blend, the new one
// is the current one, and only its events are raised: a broken-off blow doesn't land.
class Animator : public Component {
public:
    Asset<Controller> controller;
    float speed = 1;

    void SetBool(std::string_view parameter, bool value);
    void SetInt(std::string_view parameter, int value);
    void SetFloat(std::string_view parameter, float value);
    void SetTrigger(std::string_view parameter); // stays set until a transition uses it, or reset
    void ResetTrigger(std::string_view parameter);
    bool GetBool(std::string_view parameter) const;
    int GetInt(std::string_view parameter) const;
    float GetFloat(std::string_view parameter) const;
    bool Has(std::string_view parameter) const; // declared by the controller

    void Play(std::string_view state, int layer = 0, float normalisedTime = 0); // at once
    const std::string& State(int layer = 0) const;
    bool StateTagIs(std::string_view tag, int layer = 0) const;
    bool InTransition(int layer = 0) const;
    float NormalisedTime(int layer = 0) const; // 1 is the end of the first round
    int PlayingClips(int layer = 0) const;
    float ClipLength(int layer = 0) const;
    void SetController(const std::string& name); // starts anew
    void Rebind();                               // after a change of the model below

    ~Animator() override;
    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(Animator, (Component), controller, speed, SetTrigger, ResetTrigger)

private:
    friend class AnimationSystem;
    Machine* Running() const; // none without a controller
    float* Find(std::string_view parameter) const;
    void Advance(float seconds);
    mutable std::shared_ptr<Machine> machine_;
};

// Plays single clips by name. What has ended stays as it is in its last moment.
class ClipPlayer : public Component {
public:
    std::vector<Asset<Clip>> clips; // the first is the default
    bool playOnStart = false;

    void Play();
    void Play(std::string_view clip); // "" is the default
    void CrossFade(std::string_view clip, float seconds);
    void Queue(std::string_view clip); // after the round now playing
    void Stop();
    bool Playing() const;
    bool Playing(std::string_view clip) const;
    bool Has(std::string_view clip) const;
    const std::string& Current() const;
    float Length(std::string_view clip) const;
    void SetSpeed(std::string_view clip, float speed); // below 0 it plays from its end to its start

    ~ClipPlayer() override;
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    DESCRIBE(ClipPlayer, (Component), clips, playOnStart, (void(std::string_view))Play, Stop)

private:
    friend class AnimationSystem;
    struct Track;
    Track& Now() const;
    void Advance(float seconds);
    mutable std::shared_ptr<Track> track_;
};

} // namespace rt
