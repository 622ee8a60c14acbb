/*
 * Makes the impulse response of each reverb band away from the message thread and hands it to the
 * module's state. A changed setting or sample rate fills the band's latest request and wakes the
 * worker, and makeRequested turns the request into a result. sendAhead can send that result on
 * early; queueDrained puts it into the state. The generation of a band tells whether a result is
 * still wanted. `requesting` guards requests and results, `making` the makers; where both are
 * held, `making` is locked first.
 */
#include "resources/ImpulseResponseLoader.h"

#include "core/FileTime.h"
#include "core/ServiceProvider.h"
#include "definitions/FixedTexts.h"
#include "dsp/convolution/SegmentedImpulseResponse.h"
#include "modrixstates/ReverbModrixState.h"
#include "resources/ImpulseResponseMaker.h"
#include "resources/TremloxFilePathProvider.h"
#include "statemodel/StateModelUpdateFactory.h"

namespace
{
using Kind = ImpulseResponseSource::Kind;

ImpulseResponseSource findSource (const TremloxFilePathProvider& files, const juce::String& id)
{
    // Generated ids have no file, so neither path nor time is given; all but the standard hall
    // mean that there is no response.
    if (files.isGenerated (id))
        return { id == standardHallFile ? Kind::StandardHall : Kind::None };

    const auto file = files.getFile (id);
    return { files.isUserFile (id) ? Kind::UserFile : Kind::FactoryFile, file,
             lastWriteMilliseconds (file) };
}
} // namespace

// What the loader keeps for one band. A request waits in `latest` and comes back inside the
// result, so that its generation can be compared with the band's when the result is used.
struct ImpulseResponseLoader::Band
{
    struct Request
    {
        ImpulseResponseSettings settings;
        int generation = 0;
        bool isLoad = false;
    };

    struct Result
    {
        Request request;
        std::shared_ptr<SegmentedImpulseResponseStereo> response;
    };

    explicit Band (ReverbModrixBandState& bandState) : state (bandState) {}

    ReverbModrixBandState& state; // the message side's alone

    // Counts loads, files and sample rates: what was asked for before the last one is dropped
    std::atomic<int> generation { 0 };

    // Guarded by `requesting`
    Request latest;
    // While this is set, another request merely replaces `latest`: several quick changes cost one
    // calculation.
    bool isRequested = false;
    std::shared_ptr<const Result> result; // until it is in the state

    ImpulseResponseMaker maker; // guarded by `making`
};

ImpulseResponseLoader::ImpulseResponseLoader (ServiceProvider& services,
                                              ReverbModrixState& messageState,
                                              TaskQueue& messageQueue,
                                              const TremloxFilePathProvider& provider)
    : reverb (messageState),
      files (provider),
      worker (services, "ThreadedValueProvider")
{
    for (auto& state : reverb.bands)
    {
        // On the heap, because the listener keeps a reference to the band while the vector may
        // still grow.
        auto& band = *bands.emplace_back (std::make_unique<Band> (state));

        // Of a load the module hears last, when all its settings have their values
        auto& listener = *listeners.emplace_back (std::make_unique<StateListener> (
            reverb, [this, &band] (StateUpdateContext context, StateModel& changed) {
                if (const auto isLoad = context.zone == Zone::Load; ! isLoad || &changed == &reverb)
                    follow (band, isLoad);
            }));

        for (auto* setting : std::initializer_list<StateModel*> {
                 &state.impulseResponseFile, &state.stretchFactor, &state.decayTime,
                 &state.gatedMode, &reverb.normalizeUserImpulseResponses })
            setting->addListener (listener);
    }

    services.getService<AudioMath> (ServiceDomain::Base)->addSamplerateListener (*this);
    messageQueue.listeners.addListener (*this);
}

ImpulseResponseLoader::~ImpulseResponseLoader() = default;

void ImpulseResponseLoader::follow (Band& band, bool isLoad)
{
    auto& state = band.state;

    if (isLoad)
    {
        // Work that is under way for the settings before the load is outdated from here on, even
        // if the load brings the same file.
        ++band.generation;
        state.impulseResponse.setValue (nullptr, { Zone::Load });
    }

    const auto source = findSource (files, state.impulseResponseFile.get());

    const std::lock_guard hold (requesting);
    const auto old = band.latest.settings;
    // The sample rate is no part of the state: it is carried over from the last request, where
    // sampleRateChanged has put it.
    const ImpulseResponseSettings settings { source,
                                             old.sampleRate,
                                             state.stretchFactor.value,
                                             state.decayTime.value,
                                             state.gatedMode.value,
                                             reverb.normalizeUserImpulseResponses.value };

    // A load goes on even with equal settings, since the response has just been cleared.
    if (! isLoad && settings == old)
        return;
    // A new stretch factor or decay time leaves the count alone, so a response made for the
    // previous value can still be used until the next is ready. At generation 4, two such changes
    // give two valid results; another file makes it 5, and a result of 4 is dropped. A load with
    // another file counts twice, which does no harm, as only equality matters.
    if (! (source == old.source))
        ++band.generation;

    band.latest = { settings, band.generation, isLoad };

    // From one source to none a request is still needed, for its result replaces the old response.
    // From none to none there is nothing to do.
    if (source.kind != Kind::None || old.source.kind != Kind::None)
        request (band);
}

void ImpulseResponseLoader::sampleRateChanged (double rate)
{
    const std::lock_guard hold (requesting);

    // The rate is kept for bands without a source too, so that a file chosen later is made at the
    // right rate. For the others, results at the old rate become outdated.
    for (auto& band : bands)
        if (auto& settings = band->latest.settings;
            std::exchange (settings.sampleRate, rate) != rate && settings.source.kind != Kind::None)
        {
            band->latest.generation = ++band->generation;
            request (*band);
        }
}

// The caller holds `requesting`, which guards the mark. The worker's function looks for requests
// before it first waits, so one that was made before the thread runs is served.
void ImpulseResponseLoader::request (Band& band)
{
    band.isRequested = true;

    worker.start ([this] {
        while (! worker.threadShouldExit())
        {
            makeRequested();
            worker.wait (-1);
        }
    });
    worker.notify();
}

// Runs on the worker and, through finish, on its caller's thread. `making` is held from taking a
// request until its result is stored, so the two never use a maker at once.
void ImpulseResponseLoader::makeRequested()
{
    for (auto& band : bands)
    {
        const std::lock_guard oneAtATime (making);
        std::unique_lock hold (requesting);

        if (! std::exchange (band->isRequested, false))
            continue;

        // A copy, so that settings can change during the calculation without waiting for it.
        const auto taken = band->latest;
        hold.unlock();

        // Files can be large, and the bands often play the same
        for (const auto& other : bands)
            if (! band->maker.hasLoaded (taken.settings.source) &&
                other->maker.hasLoaded (taken.settings.source))
                band->maker = other->maker;

        // This lets the maker give up once a load, another file or another sample rate has made
        // the request outdated, or when the worker is to end.
        auto response = band->maker.make (taken.settings, [&] {
            return taken.generation != band->generation || worker.threadShouldExit();
        });
        // Stored even if the request is outdated by now: its generation no longer matches, so
        // sendAhead and queueDrained don't use it.
        auto result =
            std::make_shared<const Band::Result> (Band::Result { taken, std::move (response) });

        hold.lock();
        std::swap (band->result, result);
        hold.unlock(); // before one that nobody has taken is freed
    }
}

// Makes what is still requested on the calling thread, and waits for a band that the worker is
// busy with, since that holds `making`. Requests from before the call thus have their results on
// return. True means that some result waits for queueDrained, be it outdated or not.
bool ImpulseResponseLoader::finish()
{
    makeRequested();

    const std::lock_guard hold (requesting);
    return std::any_of (bands.begin(), bands.end(),
                        [] (auto& band) { return band->result != nullptr; });
}

// The results stay where they are: queueDrained still has to put them into the state.
void ImpulseResponseLoader::sendAhead (StateModelUpdateFactory& messageUpdates)
{
    const std::lock_guard noLoad (messageUpdates.lock);
    const std::lock_guard hold (requesting);

    for (auto& band : bands)
    {
        auto& current = band->state.impulseResponse;
        const auto& result = band->result;

        // Where the message side has none, the next load would not take it from the audio side
        if (result != nullptr && result->request.generation == band->generation &&
            current.object != nullptr)
            messageUpdates.sendValue ({ Zone::User }, current, result->response);
    }
}

void ImpulseResponseLoader::queueDrained()
{
    for (auto& band : bands)
    {
        std::unique_lock hold (requesting);
        // A copy of the pointer keeps the result alive without the lock, so `requesting` isn't
        // held while setValue runs.
        const auto result = band->result;
        hold.unlock();

        if (result == nullptr)
            continue;

        if (result->request.generation == band->generation)
            band->state.impulseResponse.setValue (
                result->response, { result->request.isLoad ? Zone::Load : Zone::User });

        hold.lock();

        // A newer result may have been stored meanwhile and must stay for the next call. An
        // outdated one is removed here as well, though it never reached the state.
        if (band->result == result)
            band->result = nullptr;
    }
}
