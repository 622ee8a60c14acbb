/*
 * Links host parameters with values of the state, in both directions. From the host, setValue
 * stores the number and posts the parameter unless it waits already; run moves it to pending, and
 * queueDrained writes the latest number to the state once no hold is in force. From the state, a
 * listener calls handleStateChange, which reports new values to the host, within a gesture where
 * one is needed. A change that comes from neither host nor load starts a hold, so that automation
 * doesn't overwrite it at once.
 */
#include "statemodel/DawParameter.h"

static constexpr juce::uint32 holdMilliseconds = 1200;

DawParameterUpdateFactory::DawParameterUpdateFactory (TaskQueue& audioQueue, int numParameters,
                                                      const StateModelUpdateFactory* audioUpdates)
    : queue (audioQueue),
      audioSide (audioUpdates)
{
    // Thanks to isWaiting a parameter is in pending once at most, so room for each is enough.
    pending.reserve (size_t (numParameters));
    queue.listeners.addListener (*this);
}

/** A load reaches this side later than the other. What the host has set in between is newer than
    the load, and if the host sends it again, that counts as no change. */
void DawParameterUpdateFactory::repeatReplacedValues()
{
    if (audioSide == nullptr || audioSide->revision == seenRevision)
        return;

    for (size_t i = 0; i < all.size(); ++i)
        if (setByHost[i] && all[i]->model != nullptr &&
            audioSide->isReplacedSince (all[i]->model->modelId, seenRevision))
            all[i]->repeatHostValue();

    seenRevision = audioSide->revision;
}

void DawParameterUpdateFactory::queueDrained()
{
    // Comes before the check for an empty list, as it may add to pending.
    repeatReplacedValues();

    if (pending.empty())
        return;

    const auto now = juce::Time::getApproximateMillisecondCounter();
    // Those still held move to the front in their order: if only the second of three isn't ready,
    // it becomes the first and pending shrinks to one.
    size_t numKept = 0;

    for (auto* parameter : pending)
    {
        if (isOffline || parameter->isReady (now))
            parameter->apply();
        else
            pending[numKept++] = parameter;
    }

    pending.resize (numKept);
}

DawParameter* DawParameterUpdateFactory::findParameter (const StateModel& bound) const
{
    const auto found = parameters.find (bound.modelId);
    return found == parameters.end() ? nullptr : found->second;
}

DawParameter::DawParameter (const juce::String& parameterName, DawParameterUpdateFactory& factory)
    : name (parameterName),
      updates (factory),
      holdUntil (juce::Time::getApproximateMillisecondCounter()),
      isSetByHost (factory.setByHost.emplace_back (false))
{
    // Goes with the entry that the initialiser adds to setByHost, so that one index serves both
    // lists.
    factory.all.push_back (this);
}

void DawParameter::connectWith (const ParameterQuantification& quantification,
                                ValueAdapter& adapter, const StateModelUpdateFactory* observedTree)
{
    // Stays without a model, so startWaiting refuses and nothing is written for it.
    if (adapter.getAdapterKind() == ValueAdapter::Kind::FileList)
        return;

    model = &adapter.getModel();
    // A model is found by the same id in both trees. The one in the observed tree must exist and
    // be a ValueAdapter too.
    auto* const observedModel =
        observedTree == nullptr ? model : observedTree->findModel (model->modelId);
    written = &adapter;
    observed = &dynamic_cast<ValueAdapter&> (*observedModel);
    observedLock = observedTree == nullptr ? nullptr : &observedTree->lock;

    if (adapter.getAdapterKind() == ValueAdapter::Kind::Stepped)
    {
        numSteps = adapter.getNumSteps();
        steps = &quantification;
    }

    updates.parameters[model->modelId] = this;
    value = defaultValue = getBoundValue();
    listener = std::make_unique<StateListener> (*observedModel,
                                                [this] (StateUpdateContext context, StateModel&) {
                                                    handleStateChange (context, getBoundValue());
                                                });
}

float DawParameter::getBoundValue() const
{
    return steps != nullptr ? steps->toNormalised (observed->getIndex(), numSteps)
                            : observed->getNormalisedValue();
}

void DawParameter::writeTo (ValueAdapter& adapter, StateUpdateContext context) const
{
    if (steps != nullptr)
        adapter.setIndex (steps->toIndex (value, numSteps), context);
    else
        adapter.setNormalisedValue (value, context);
}

void DawParameter::setValue (float newValue)
{
    if (! std::isfinite (newValue))
        return;

    newValue = juce::jlimit (0.0f, 1.0f, newValue);

    if (steps != nullptr) // what lies between the steps would not survive saving
        newValue = steps->toNormalised (steps->toIndex (newValue, numSteps), numSteps);

    if (value.exchange (newValue) == newValue)
        return;

    isSetByHost = true;

    // While it waits, newer values need no post: of 0.2, 0.4 and 0.6 in quick succession, apply
    // writes 0.6.
    if (startWaiting())
        updates.queue.post (*this);
}

void DawParameter::repeatHostValue()
{
    if (startWaiting())
        run();
}

/** False when it waits already, or has nothing to write to. */
bool DawParameter::startWaiting()
{
    // The exchange must stay last: if it were set for a disabled parameter, which isn't posted,
    // apply would never come to clear it.
    return enabled && model != nullptr && ! isWaiting.exchange (true);
}

void DawParameter::run() { updates.pending.push_back (this); }

void DawParameter::apply()
{
    isWaiting = false; // first, so that a value which arrives now is posted again
    if (enabled)
        writeTo (*written, { Zone::Host });
}

bool DawParameter::isReady (juce::uint32 now) const
{
    const auto rest = holdUntil - now; // the clock wraps round: what is long past seems far ahead
    // With holdUntil at 6200, rest is 1200 at 5000, so it waits; at 6200 it is 0, and at 6300 it
    // wraps to 4294967196, so it is ready.
    return rest == 0 || rest > 2 * holdMilliseconds;
}

juce::String DawParameter::getName (int maximumLength) const
{
    return name.substring (0, maximumLength);
}

int DawParameter::getNumSteps() const
{
    return numSteps > 0 ? numSteps : juce::AudioProcessor::getDefaultNumParameterSteps();
}

float DawParameter::getValueForText (const juce::String& text) const
{
    // Reads the normalised value: "0.5" gives 0.5, "7" is limited to 1, and text without a number
    // gives 0.
    return juce::jlimit (0.0f, 1.0f, text.getFloatValue());
}

void DawParameter::handleStateChange (StateUpdateContext context, float normalised)
{
    const auto isLoad = context.zone == Zone::Load;

    if (context.zone == Zone::Host)
    {
        // Mostly its own value comes back, but another one can have been reported meanwhile
        if (! isSetByHost && enabled && normalised != value)
            notifyHost (normalised);
        return;
    }

    // Ends a hold, so that host values get through right after a load.
    if (isLoad)
        holdUntil = juce::Time::getApproximateMillisecondCounter();

    switch (context.kind)
    {
        case UpdateKind::GestureBegins:
            if (! isLoad)
                hold();
            beginGesture();
            break;

        case UpdateKind::GestureEnds:
        case UpdateKind::WaveDragBegins:
            endGesture();
            break;

        case UpdateKind::Value:
        case UpdateKind::AsksForAcknowledgement:
        case UpdateKind::Acknowledgement:
        case UpdateKind::HandOver:
            // The state is now newer than what the host set, so repeatReplacedValues must leave it
            // alone.
            isSetByHost = false;

            if (normalised == value)
                break;

            if (isLoad)
            {
                // A load makes neither gesture nor hold, and a disabled parameter reports it too.
                notifyHost (normalised);
                break;
            }

            if (! enabled)
                break;

            hold();
            // Asked before beginGesture raises the count. A single change gets a gesture of its
            // own, one within a drag doesn't.
            const auto isAlone = gestureCount == 0;

            if (isAlone)
                beginGesture();
            notifyHost (normalised);
            if (isAlone)
                endGesture();
            break;
    }
}

void DawParameter::notifyHost (float newValue)
{
    // Stored first: if the host sends the same number back, setValue finds no change.
    value = newValue;
    tellHost ([this] { sendValueChangedMessageToListeners (value); });
}

void DawParameter::tellHost (std::function<void()> call)
{
    if (observedLock != nullptr)
        observedLock->callUnlocked (std::move (call));
    else
        call();
}

void DawParameter::hold()
{
    holdUntil = juce::Time::getApproximateMillisecondCounter() + holdMilliseconds;
}

void DawParameter::beginGesture()
{
    // Nested gestures are counted, and the host hears only of the outermost.
    if (enabled && gestureCount++ == 0)
        tellHost ([this] { beginChangeGesture(); });
}

void DawParameter::endGesture()
{
    // Also when it was disabled meanwhile: a host that waits for the end ignores what follows
    if (gestureCount > 0 && --gestureCount == 0)
        tellHost ([this] { endChangeGesture(); });
}
