/*
 * Turns the decibels set for named parameters into the factor a group of sounds is played with.
 * One table, shared by the whole program, holds the settings, and GroupVolume reads it afresh at
 * each call.
 */
#include "runtime/audio/mixer.hpp"

#include "runtime/text/log.hpp"

#include <array>
#include <cmath>

namespace rt {

namespace {

struct Parameter {
    std::string_view name, group;
    float trim = 0; // decibels that bring the group to its place in the mix when nothing is turned down
    float decibels = 0;
};
std::array<Parameter, 3> parameters{
    {{"VolumeMaster", "master"}, {"VolumeSound", "sound", -3}, {"VolumeMusic", "music", 6}}};

// The trim does not count toward the limit of -80, which gives silence. At 0 decibels, "sound"
// yields 10^(-3/20), about 0.71, and "music" about 2, so a factor can exceed 1.
float Loudness(const Parameter& p) {
    return p.decibels <= -80 ? 0 : std::pow(10.f, (p.decibels + p.trim) / 20);
}

} // namespace

void Mixer::SetDecibels(std::string_view parameter, float decibels) {
    for (Parameter& p : parameters)
        if (p.name == parameter) {
            p.decibels = decibels;
            return;
        }
    Log::Error("the mixer has no parameter {}", parameter);
}

float Mixer::Decibels(std::string_view parameter) {
    for (const Parameter& p : parameters)
        if (p.name == parameter)
            return p.decibels;
    Log::Error("the mixer has no parameter {}", parameter);
    return 0;
}

float GroupVolume(std::string_view group) {
    if (group.empty())
        group = "sound";
    // The master has to stay first in the table; a group unknown here gets its factor alone.
    const float master = Loudness(parameters[0]);
    for (std::size_t i = 1; i < parameters.size(); ++i)
        if (parameters[i].group == group)
            return master * Loudness(parameters[i]);
    return master;
}

} // namespace rt
