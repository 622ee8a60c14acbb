#pragma once

struct AllPorts;
struct AudioMath;
struct InputMonitoringProcessor;
struct OscilloscopeProcessor;
struct PluginState;
struct SharedObjects;

/** What the audio side of an instance offers its modules. All of it outlives them. */
struct ModrixContext
{
    PluginState& state;
    const AudioMath& audioMath; // stands at the start of the sub-block
    AllPorts& ports;
    SharedObjects& sharedObjects;
    InputMonitoringProcessor& monitoring;
    OscilloscopeProcessor& oscilloscope;
};
