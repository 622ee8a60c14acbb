/*
 * Runs a plug-in from the command line: the options are read, the plug-in is loaded and given its
 * state and parameters, and a Player then feeds it with sound. Playing happens either offline on a
 * second thread, with measurements and files as the result, or live through the sound device with
 * the editor open. In both cases the main thread keeps the message loop going, which plug-ins and
 * their windows depend on. Failures travel as exceptions up to main(), which prints them and
 * returns 1.
 */
#include "Failure.h"
#include "Player.h"
#include "Sound.h"
#include <future>
#include <iostream>
#include <juce_audio_devices/juce_audio_devices.h>

#if JUCE_WINDOWS
#include <windows.h>
#else
#include <X11/Xlib.h>
#endif

namespace
{
// Also serves as the error message for a command line that readOptions() refuses.
const char* const usage = R"(Plays sound through a VST3 or VST 2 plug-in as a DAW does.

host PLUGIN [OPTION...]
  --in=FILE           the sound; otherwise a beat of two seconds
  --out=FILE          writes what the plug-in makes of it to a WAV file
  --seconds=N         how much to play; otherwise the whole sound
  --rate=N            sample rate (48000)
  --block=N or N-M    samples in each block (512); N-M: random sizes from N to M
  --tempo=N           beats per minute (120)
  --notes=N,N,...     MIDI notes, one on each beat in turn
  --sidechain         plays the sound to the sidechain too
  --load=FILE         restores a saved state first
  --preset=FILE       the same for what the plug-in itself has stored, as the files in factory/store
  --set=NAME=VALUE    sets a parameter, 0 to 1; as often as you like
  --save=FILE         saves the state at the end
  --parameters        lists all parameters at the end
  --picture=FILE      has the editor open and writes its picture to a PNG file at the end
  --live              opens the editor and plays to the sound device until its window is closed
)";

// An empty string means that the option was not given, and zero seconds stand for the whole sound.
struct Options
{
    juce::String plugin, inFile, outFile, loadFile, presetFile, saveFile, picture;
    juce::StringArray settings;
    juce::Array<int> notes;
    double sampleRate = 48000, tempo = 120, seconds = 0;
    int minBlock = 512, maxBlock = 512;
    bool sidechain = false, listParameters = false, live = false;
};

// Takes a copy of the arguments, because each option is removed as it is read. What remains at the
// end must be the plug-in alone, so a misspelt option is noticed as one argument too many.
Options readOptions (juce::ArgumentList args)
{
    // Text that is no number counts as 0, which the check at the end refuses for the rate and the
    // tempo.
    const auto number = [&] (const char* name, double otherwise) {
        const auto given = args.removeValueForOption (name);
        return given.isEmpty() ? otherwise : given.getDoubleValue();
    };

    Options options;
    options.inFile = args.removeValueForOption ("--in");
    options.outFile = args.removeValueForOption ("--out");
    options.loadFile = args.removeValueForOption ("--load");
    options.presetFile = args.removeValueForOption ("--preset");
    options.saveFile = args.removeValueForOption ("--save");
    options.picture = args.removeValueForOption ("--picture");
    options.sampleRate = number ("--rate", options.sampleRate);
    options.tempo = number ("--tempo", options.tempo);
    options.seconds = number ("--seconds", options.seconds);

    // Each round removes one setting, which ends the loop and keeps the order in which they were
    // given.
    while (args.containsOption ("--set"))
        options.settings.add (args.removeValueForOption ("--set"));

    const auto notes = args.removeValueForOption ("--notes");

    for (const auto& note : juce::StringArray::fromTokens (notes, ",", {}))
        options.notes.add (note.getIntValue());

    if (const auto sizes = args.removeValueForOption ("--block"); sizes.isNotEmpty())
    {
        options.minBlock = sizes.getIntValue();
        // Without a dash this is the whole text again: "512" gives 512 for both limits, "64-256"
        // gives 64 and 256.
        options.maxBlock = sizes.fromLastOccurrenceOf ("-", false, false).getIntValue();
    }

    options.sidechain = args.removeOptionIfFound ("--sidechain");
    options.listParameters = args.removeOptionIfFound ("--parameters");
    options.live = args.removeOptionIfFound ("--live");

    if (args.size() != 1 || args[0].isOption() || options.sampleRate < 1 || options.tempo < 1 ||
        options.minBlock < 1 || options.maxBlock < options.minBlock)
        fail (usage);

    options.plugin = args[0].text;
    return options;
}

juce::File fileAt (const juce::String& path)
{
    // An absolute path is kept as it is; only a relative one starts from the working directory.
    return juce::File::getCurrentWorkingDirectory().getChildFile (path);
}

void write (const juce::File& file, const juce::MemoryBlock& data)
{
    if (! file.replaceWithData (data.getData(), data.getSize()))
        fail ("Cannot write " + file.getFullPathName());
}

std::unique_ptr<juce::AudioPluginInstance> load (juce::File file, double rate, int maxBlock)
{
#if JUCE_WINDOWS
    // For a bundle Name.vst3 this leads to Name.vst3/Contents/x86_64-win/Name.vst3.
    if (file.isDirectory()) // JUCE wants the library inside the bundle
        file = file.getChildFile ("Contents/x86_64-win").getChildFile (file.getFileName());
#endif
    juce::AudioPluginFormatManager formats;
    formats.addDefaultFormats();
    juce::OwnedArray<juce::PluginDescription> found;

    // Asks only the formats that could fit this file. If it holds several plug-ins, the first one
    // found is used.
    for (auto* format : formats.getFormats())
        if (format->fileMightContainThisPluginType (file.getFullPathName()))
            format->findAllTypesForFile (found, file.getFullPathName());

    if (found.isEmpty())
        fail ("No plug-in in " + file.getFullPathName());

    juce::String error;
    auto plugin = formats.createPluginInstance (*found[0], rate, maxBlock, error);

    if (plugin == nullptr)
        fail (error);

    return plugin;
}

/** Wine tells nobody when to paint: the editor and its menus would stay black. */
void paintUnderWine()
{
#if JUCE_WINDOWS
    // Goes through all top-level windows of the calling thread, since menus have windows of their
    // own beside the editor's. It therefore has to be called on the thread that created them.
    // Returning TRUE lets the enumeration continue.
    const auto paint = [] (HWND window, LPARAM) -> BOOL {
        RedrawWindow (window, nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN | RDW_UPDATENOW);
        return TRUE;
    };

    // Only Wine's ntdll exports this function, so nothing is forced to repaint on Windows itself.
    if (GetProcAddress (GetModuleHandleA ("ntdll"), "wine_get_version") != nullptr)
        EnumThreadWindows (GetCurrentThreadId(), paint, 0);
#endif
}

/** Holds the plug-in's editor, whose size it follows; without one, a list of the parameters. */
struct EditorWindow : juce::Component
{
    EditorWindow (juce::AudioProcessor& plugin, int style)
        : editor (plugin.hasEditor() ? plugin.createEditorIfNeeded()
                                     : new juce::GenericAudioProcessorEditor (plugin))
    {
        // A plug-in can announce an editor and still fail to create one.
        if (editor == nullptr)
            fail ("The plug-in has no editor");
        if (juce::Desktop::getInstance().isHeadless())
            fail ("There is no display for the editor");

        setName (plugin.getName());
        setOpaque (true);
        addAndMakeVisible (*editor);
        setSize (editor->getWidth(), editor->getHeight());
        addToDesktop (style);
        setVisible (true);
    }

    // Lets the window follow when the plug-in resizes its editor. The editor's size is not touched
    // here, so the two cannot chase each other.
    void childBoundsChanged (juce::Component* child) override
    {
        setSize (child->getWidth(), child->getHeight());
    }

    // Only leaves a note for the loop in playLive(), which then takes down the sound and the
    // window in the right order.
    void userTriedToCloseWindow() override { closed = true; }

    // Photographs the native window instead of painting the component, because a hosted editor
    // usually draws into a native window of its own that JUCE's painting does not reach.
    juce::Image takePicture()
    {
        paintUnderWine();
        return juce::createSnapshotOfNativeWindow (getPeer()->getNativeHandle());
    }

    // Deleted together with the window, which has to happen while the plug-in still exists.
    std::unique_ptr<juce::AudioProcessorEditor> editor;
    bool closed = false;
};

// One colour throughout counts as empty, and so does an image without pixels, because the loops
// then find no difference. render() relies on the latter to start its first attempt.
bool isEmpty (const juce::Image& picture)
{
    for (int y = 0; y < picture.getHeight(); ++y)
        for (int x = 0; x < picture.getWidth(); ++x)
            if (picture.getPixelAt (x, y) != picture.getPixelAt (0, 0))
                return false;

    return true;
}

// Handles messages for about this long and then returns. It belongs on the message thread, here
// the one that runs main().
void runMessageLoop (int milliseconds)
{
    juce::MessageManager::getInstance()->runDispatchLoopUntil (milliseconds);
}

/** Plays to the sound device; without one in silence, but at the same pace. */
struct SoundDevice : juce::AudioIODeviceCallback, juce::HighResolutionTimer
{
    explicit SoundDevice (Player& source) : player (source)
    {
        juce::AudioDeviceManager::AudioDeviceSetup setup;
        setup.sampleRate = player.sampleRate;
        // No inputs and two outputs. The rate is a wish; audioDeviceAboutToStart() takes over the
        // one the device really has.
        manager.initialise (0, 2, nullptr, true, {}, &setup);

        if (manager.getCurrentAudioDevice() != nullptr)
        {
            manager.addAudioCallback (this);
            return;
        }

        std::cout << "No sound device: the plug-in works in silence" << std::endl;
        // The player has to be prepared before the timer starts, since its first callback already
        // processes a block.
        player.prepare (silentBlock());
        startTimer (10);
    }

    // Both sources of callbacks are stopped before the members go, as either may be running on
    // another thread. The call for the one that was not started has no effect.
    ~SoundDevice() override
    {
        stopTimer();
        manager.removeAudioCallback (this);
    }

    // A hundredth of a second, to match the timer's 10 ms: 480 samples at 48000.
    int silentBlock() const { return int (player.sampleRate / 100); }
    void hiResTimerCallback() override { player.process (silentBlock()); }

    void audioDeviceAboutToStart (juce::AudioIODevice* device) override
    {
        // The rate has to be in place before prepare(), so that the player is prepared for the
        // actual one.
        player.sampleRate = device->getCurrentSampleRate();
        player.prepare (device->getCurrentBufferSizeSamples());
    }

    void audioDeviceStopped() override {}

    void audioDeviceIOCallbackWithContext (const float* const*, int, float* const* outputs,
                                           int channels, int count,
                                           const juce::AudioIODeviceCallbackContext&) override
    {
        const auto& block = player.process (count);

        // The two channels of the player alternate over those of the device: a third output gets
        // the left one again, and a single output gets the left one only.
        for (int channel = 0; channel < channels; ++channel)
            juce::FloatVectorOperations::copy (outputs[channel], block.getReadPointer (channel % 2),
                                               count);
    }

    Player& player;
    juce::AudioDeviceManager manager;
};

// Runs on its own thread during render(). Copying is necessary because process() hands out a
// reference to a block, while the recording needs all of them in a row.
juce::AudioBuffer<float> record (Player& player, int length, int minBlock, int maxBlock)
{
    juce::AudioBuffer<float> recorded (2, length);
    // The fixed seed gives the same sequence of block sizes in each run, so results can be
    // compared.
    juce::Random random (1);

    for (int done = 0; done < length;)
    {
        // With equal limits nextInt (1) yields 0 and the size stays fixed. The last block is cut
        // to what remains, even below the minimum: 96000 samples in blocks of 512 end with one of
        // 256.
        const auto size = minBlock + random.nextInt (maxBlock - minBlock + 1);
        const auto& block = player.process (std::min (size, length - done));

        for (int channel = 0; channel < 2; ++channel)
            recorded.copyFrom (channel, done, block, channel, 0, block.getNumSamples());

        done += block.getNumSamples();
    }

    return recorded;
}

void setParameter (juce::AudioProcessor& plugin, const juce::String& setting)
{
    // Splits at the last equals sign, so the name itself may contain some. If several parameters
    // share a name, the first one is set.
    const auto name = setting.upToLastOccurrenceOf ("=", false, false);

    for (auto* parameter : plugin.getParameters())
        if (parameter->getName (128) == name)
            return parameter->setValueNotifyingHost (
                setting.fromLastOccurrenceOf ("=", false, false).getFloatValue());

    fail ("No parameter is called \"" + name + "\"");
}

/** Plays offline, with the message loop running beside it as in a DAW, and tells what came out. */
void render (Player& player, const Options& options)
{
    std::unique_ptr<EditorWindow> window;

    // The editor opens before the sound starts, so it is there while the plug-in works. Style 0
    // leaves out the title bar and its buttons.
    if (options.picture.isNotEmpty())
        window = std::make_unique<EditorWindow> (player.plugin, 0);

    // Comes before prepare(), because a plug-in may choose its way of working while it is being
    // prepared.
    player.plugin.setNonRealtime (true);
    player.prepare (options.maxBlock);
    const auto length = options.seconds > 0 ? int (options.seconds * player.sampleRate)
                                            : player.sound.getNumSamples();
    // Until the result is fetched, the player belongs to the other thread. If an exception leaves
    // this function earlier, the destructor of the future still waits for that thread.
    auto recording = std::async (std::launch::async, record, std::ref (player), length,
                                 options.minBlock, options.maxBlock);

    // A wait of zero only asks whether the recording is done; the time passes in the message loop.
    while (recording.wait_for (std::chrono::seconds (0)) != std::future_status::ready)
        runMessageLoop (5);

    // An exception thrown while recording comes out here and goes on to main().
    const auto output = recording.get();
    const auto reported = player.plugin.getLatencySamples();
    const auto latency = measureLatency (player.sound, output, reported + 256);

    // The speed is the length of the sound divided by the time spent in the plug-in: two seconds
    // handled in 0.02 s are 100 times real time. A latency that could not be measured is printed
    // as "none".
    std::cout << "Latency: " << reported << " samples reported, "
              << (latency ? juce::String (*latency) : "none") << " measured\n"
              << "Input:   " << describeLevels (player.sound) << "\n"
              << "Output:  " << describeLevels (output) << "\n"
              << "Speed:   "
              << juce::String (length / player.sampleRate / player.secondsInPlugin, 0)
              << " times real time, slowest block " << juce::String (1000 * player.slowestBlock, 2)
              << " ms\n"
              << "MIDI:    " << player.midiEventsOut << " events out" << std::endl;

    // Written before the checks below, so that a faulty result can still be examined.
    if (options.outFile.isNotEmpty())
        writeSound (fileAt (options.outFile), output, player.sampleRate);

    if (window != nullptr)
    {
        juce::Image picture;

        // Tries for up to ten seconds, twenty times half a second, and stops at the first picture
        // with more than one colour.
        for (int tries = 0; tries < 20 && isEmpty (picture); ++tries)
        {
            runMessageLoop (500); // it paints when it finds the time
            picture = window->takePicture();
        }

        juce::MemoryOutputStream png;
        juce::PNGImageFormat().writeImageToStream (picture, png);
        // The last picture is stored even if it is empty; only then does the program fail.
        write (fileAt (options.picture), png.getMemoryBlock());

        if (isEmpty (picture))
            fail ("The editor shows nothing");
    }

    // Infinite values and NaN in either channel end the program with an error, before run() lists
    // parameters or saves the state.
    for (const auto* samples : { output.getReadPointer (0), output.getReadPointer (1) })
        if (! std::all_of (samples, samples + length, [] (float x) { return std::isfinite (x); }))
            fail ("The output has samples that are no numbers");
}

void playLive (Player& player)
{
    using Style = juce::ComponentPeer::StyleFlags;
    EditorWindow window (player.plugin, Style::windowHasTitleBar | Style::windowHasCloseButton |
                                            Style::windowAppearsOnTaskbar);
    // Created after the window and so destroyed before it: the sound has stopped by the time the
    // editor goes away.
    SoundDevice device (player);

    // Looks at the close button after each 50 ms of messages, which is also the pace of the forced
    // painting under Wine.
    while (! window.closed)
    {
        runMessageLoop (50);
        paintUnderWine();
    }
}

juce::MemoryBlock readState (const juce::String& path)
{
    juce::MemoryBlock state;

    if (! fileAt (path).loadFileAsData (state))
        fail ("Cannot read " + path);

    return state;
}

void restore (juce::AudioProcessor& plugin, const juce::MemoryBlock& state)
{
    plugin.setStateInformation (state.getData(), int (state.getSize()));
}

/** What a host saves is the plug-in's own state, in a wrapping of the format. */
void loadPreset (juce::AudioPluginInstance& plugin, const juce::MemoryBlock& preset)
{
    // Succeeds for VST 2 plug-ins only, which take the data as it is; false stands for a whole
    // bank instead of a single program.
    if (juce::VSTPluginFormat::setChunkData (&plugin, preset.getData(), int (preset.getSize()),
                                             false))
        return;

    juce::XmlElement wrapping ("VST3PluginState");
    // JUCE reads this element back with its own variant of Base64, which differs from the common
    // one, so the text has to come from MemoryBlock.
    wrapping.createNewChildElement ("IComponent")->addTextElement (preset.toBase64Encoding());

    juce::MemoryBlock state;
    juce::AudioProcessor::copyXmlToBinary (wrapping, state);
    restore (plugin, state);
}

void run (const Options& options)
{
    // Declared first, so that the plug-in outlives the player, the window and the sound device
    // that refer to it.
    const auto plugin = load (fileAt (options.plugin), options.sampleRate, options.maxBlock);
    const auto description = plugin->getPluginDescription();
    std::cout << description.name << " " << description.version << ", "
              << description.pluginFormatName << std::endl;

    // The buses are settled before the player prepares the plug-in, as their layout cannot change
    // while it is playing.
    if (options.sidechain && ! plugin->enableAllBuses())
        fail ("The plug-in refuses a sidechain");

    // From here on the later step wins: a preset replaces what a state has set, and single
    // parameters change the result of both.
    if (options.loadFile.isNotEmpty())
        restore (*plugin, readState (options.loadFile));
    if (options.presetFile.isNotEmpty())
        loadPreset (*plugin, readState (options.presetFile));

    for (const auto& setting : options.settings)
        setParameter (*plugin, setting);

    Player player (*plugin,
                   options.inFile.isEmpty()
                       ? makeBeat (options.sampleRate)
                       : readSound (fileAt (options.inFile), options.sampleRate),
                   options.sampleRate);
    player.beatsPerMinute = options.tempo;
    player.notes = options.notes;

    if (options.live)
        playLive (player);
    else
        render (player, options);

    // Runs after playing, so the list shows the values as they are at the end, including changes
    // made in the live editor.
    for (const auto* parameter : plugin->getParameters())
    {
        const auto name = parameter->getName (128);

        if (options.listParameters && ! name.startsWith ("MIDI CC ")) // JUCE adds these for MIDI
            std::cout << name << " = " << parameter->getValue() << " ("
                      << parameter->getCurrentValueAsText() << ")\n";
    }

    if (options.saveFile.isNotEmpty())
    {
        juce::MemoryBlock state;
        // The same form that restore() takes, so the file can be given to --load later.
        plugin->getStateInformation (state);
        write (fileAt (options.saveFile), state);
    }
}
} // namespace

int main (int argc, char** argv)
{
#if ! JUCE_WINDOWS
    // Without a window manager the first error would end the program
    XSetErrorHandler ([] (Display*, XErrorEvent*) { return 0; });
#endif
    // Stands outside the try block, so that plug-in, windows and devices are gone before JUCE
    // shuts down, also after an exception.
    const juce::ScopedJuceInitialiser_GUI juceRuns;

    try
    {
        run (readOptions ({ argc, argv }));
        return 0;
    }
    catch (const std::exception& e)
    {
        std::cerr << e.what() << std::endl;
        return 1;
    }
}
